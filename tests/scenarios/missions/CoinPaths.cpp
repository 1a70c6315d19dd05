/*
 * Registers three ways in which missions pay out, each as a static object that is constructed when
 * the program starts. Each entry names the server request that counts as its step, the clicks that
 * lead there from the lobby, and a function that first brings the account into the right state.
 * These functions work on the server's world through its own access methods, so the clicks meet a
 * mission that is ready to be claimed or continued.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

void CompleteAMission(server::LocalServer& server)
{
    // A million is far beyond what a daily task asks for, so the first one is complete whatever it
    // is today.
    server.Access([&](server::World& world) {
        world.makesTesters = true;
        world.api.Run("/api/cheatMission", *world.players.Find(app::Driver::playerId),
                      server::Json::Object({{"oId", 1}, {"cPs", 1'000'000}}));
    });
}

// A purchase comes next in the mission that begins with matches. Gems count, too.
void ApproachAPurchase(server::LocalServer& server)
{
    server.Access([&](server::World& world) {
        world.makesTesters = true;
        server::Player& account = *world.players.Find(app::Driver::playerId);
        // The ids are only known from the list, so it is requested first. Setting the second
        // challenge to 0 skips the matches of the first.
        const server::Json missions = world.api.Run("/api/getChallenges", account, server::Json::Object());
        for (const server::Json& mission : missions["msns"])
            if (mission["mTe"].Int() == 4)
                world.api.Run("/api/cheatMission", account,
                              server::Json::Object({{"mId", mission["mId"]}, {"oId", 2}, {"cPs", 0}}));
    });
}

// Writes a finished prize straight into the record, replacing those already there. It is offered
// without a visit to the board, so its path needs a single click.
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
const RegisteredCoinPath
    exchange({.name = "ExchangeForTheMission",
              .step = "/api/imsExchange",
              .act = Clicks({"Buttons/Challenge", "HarvestHome/actionBtn", "GemSwap/Item_1/Button"}),
              .prepare = ApproachAPurchase,
              .features = {"missions"}});
const RegisteredCoinPath missionOfPlayers({.name = "MissionOfPlayers",
                                           .step = "/api/claimMissionPrize",
                                           .act = Clicks({"AdHocMissionClaimPopup/Collect"}),
                                           .prepare = CompleteAMissionOfPlayers,
                                           .features = {"missions"}});

}
