#include "scenarios/faults/CoinPath.h"

namespace {

const RegisteredCoinPath passStep({.name = "PassStep",
                                   .step = "/services/battlepass/collectStagePrizes",
                                   .act = Clicks({"LeftPanel/BattlePassButton", "Step1/Free/Collect"}),
                                   .features = {"battlePass"}});
const RegisteredCoinPath seasonPass({.name = "SeasonPass",
                                     .step = "/api/purchase",
                                     .act = Clicks({"LeftPanel/BattlePassButton", "Heads/Paid/Activate",
                                                    "BattlePassActivatePopup/Buy", "TestStoreDialog/Buy"}),
                                     .features = {"battlePass"}});

}
