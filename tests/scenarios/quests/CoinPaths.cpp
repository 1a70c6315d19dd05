/*
 * Registers two ways in which a quest pays coins: a click on a stage's button in the lobby, and a
 * match won with gin that completes a stage. Both entries name the server path that pays, the
 * player's act and a preparation that sets the quest's design and points on the server.
 */
#include "scenarios/faults/CoinPath.h"

namespace {

// Begins a quest, and gives it points and the numbers of the collected stages.
void ChangeQuest(server::LocalServer& server, int design, int points)
{
    // The request comes first because it begins the quest, whose record is then overwritten.
    server.Access([&](server::World& world) {
        server::Player& account = *world.players.Find(app::Driver::playerId);
        world.api.Run("/services/quests/getQuests", account, server::Json::Object());
        account.records["quests"].Set("design", design).Set("points", points);
    });
}

void ReachThreeStages(server::LocalServer& server)
{
    ChangeQuest(server, 0, 130);
}

void ApproachStage(server::LocalServer& server)
{
    // With design 1 the answer to the end of a match pays the stage, hence the other step.
    ChangeQuest(server, 1, 45);
}

const RegisteredCoinPath questStage({.name = "QuestStage",
                                     .step = "/services/quests/collectStagePrizes",
                                     .act = Clicks({"Buttons/Quest", "Stage3/CollectButton"}),
                                     .prepare = ReachThreeStages,
                                     .features = {"quests"}});
const RegisteredCoinPath questStageInMatch({.name = "QuestStageInMatch",
                                            .step = "/services/quests/endGameSingle",
                                            .act = WinWithGin(410),
                                            .prepare = ApproachStage,
                                            .features = {"quests"}});

}
