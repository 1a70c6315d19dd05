/*
 * Registers buying the piggy bank as a coin path: three clicks, one purchase request.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

const RegisteredCoinPath
    piggyBank({.name = "PiggyBank",
               .step = "/api/purchase",
               .act = Clicks({"PiggyHeaderView", "PiggyPopup/Break", "TestStoreDialog/Buy"}),
               .features = {"piggy"}});

}
