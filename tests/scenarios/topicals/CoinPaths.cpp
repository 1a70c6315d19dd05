/*
 * Registers the harvest chest among the coin paths: two clicks, 61 hours in, with the topicals
 * feature switched on.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

const RegisteredCoinPath harvestChest({.name = "HarvestChest",
                                       .step = "/services/topicalactivity/collectStagePrizes",
                                       .act = Clicks({"Buttons/Topical", "Chest/Collect"}),
                                       .hoursLater = 61,
                                       .features = {"topicals"}});

}
