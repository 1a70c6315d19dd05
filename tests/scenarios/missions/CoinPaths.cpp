#include "scenarios/faults/CoinPath.h"

namespace {

void CompleteAMission(server::LocalServer& server)
{
    server.Access([&](server::World& world) {
        world.makesTesters = true;
        world.api.Run("/api/cheatMission", *world.players.Find(app::Driver::playerId),
                      server::Json::Object({{"oId", 1}, {"cPs", 1'000'000}}));
    });
}

void CompleteAMissionOfPlayers(server::LocalServer& server)
{
    server.Change(app::Driver::playerId, [](server::Player& account) {
        account.records["missions"].Set(
            "prizes", server::Json::Parse(R"([{"mId": 1, "mTe": 5, "gLt": [{"gTe": "C", "quy": 9000}]}])"));
    });
}

const RegisteredCoinPath
    dailyMission({.name = "DailyMission",
                  .step = "/api/claimChallengePrize",
                  .act = Clicks({"HarvestHome/closeBtn", "Buttons/Missions", "DailyMissionPopup/[Collect]"}),
                  .prepare = CompleteAMission,
                  .features = {"missions"}});
const RegisteredCoinPath missionOfPlayers({.name = "MissionOfPlayers",
                                           .step = "/api/claimMissionPrize",
                                           .act = Clicks({"AdHocMissionClaimPopup/Collect"}),
                                           .prepare = CompleteAMissionOfPlayers,
                                           .features = {"missions"}});

}
