/*
 * Registers two coin paths of the season's road, one for a free prize and one for the bought pass;
 * OnTheRoad builds their acts, which reach the lobby, open the road and click through a list.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

// The news of a mission, which belongs to the road, come first.
auto OnTheRoad(std::vector<std::string> paths)
{
    // The list is turned into clicks once, at registration, and the closure keeps the result.
    return [click = Clicks(std::move(paths))](app::Driver& game, PatientPlayer& player) {
        player.ReachLobby();
        game.Click("LeftPanel/BattlePassButton");
        click(game, player);
    };
}

const RegisteredCoinPath passStep({.name = "PassStep",
                                   .step = "/services/battlepass/collectStagePrizes",
                                   .act = OnTheRoad({"Step1/Free/Collect"}),
                                   .features = {"battlePass"}});
const RegisteredCoinPath seasonPass({.name = "SeasonPass",
                                     .step = "/api/purchase",
                                     .act = OnTheRoad({"Heads/Paid/Activate", "BattlePassActivatePopup/Buy",
                                                       "TestStoreDialog/Buy"}),
                                     .features = {"battlePass"}});

}
