/*
 * Turns two messages of the game server, "CI" and "CE", into events for the rest of the game: an
 * opponent's statistics and the answer to a rematch. Both ways in which the server can end the
 * session lead to ShowInLobby and differ only in the reason shown.
 */
#include "rummy/comm/RummyGameServerManager.h"

#include "rummy/comm/Seats.h"
#include "rummy/models/RummyModelManager.h"

#include "common/comm/MatchCommand.h"
#include "common/comm/ServerNotices.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/data/Json.h"
#include "engine/scene/Members.h"

namespace rummy {

using Scene = BaseAsyncSceneLoader::ActiveScene;

namespace {

// During a game the notice is handed to the lobby's loading as a callback. In another scene,
// during loading or without a loader it is shown at once.
void ShowInLobby(Command::Reason reason)
{
    const auto scenes = BaseAsyncSceneLoader::Instance();
    const auto show = [reason] { ServerNotices::Current().ShowDisconnected(reason); };
    // A scene can't be left while it is loading, but the player must still be told.
    if (scenes && scenes->currentScene == Scene::Game && !scenes->isLoading)
        scenes->LoadLobbyScene(show, true); // The notice leads to a new login.
    else
        show();
}

}

REGISTER_COMPONENT(RummyGameServerManager)

void RummyGameServerManager::RegisterCommands()
{
    GameServerManager::RegisterCommands();
    auto& commands = GetCommandsManager();
    // These handlers unlock their queue at once.
    const auto answer = [&](const std::string& code, auto take) {
        // The handler outlives this function, so it holds a copy of the method pointer. The
        // captured reference leads to the commands manager itself, not to a local object.
        commands.RegisterCommand(code, QueueTypes::Other, [this, &commands, take](const MMessage& message) {
            (this->*take)(message);
            commands.EnableCommandsQueue(QueueTypes::Other, "Execute");
        });
    };
    MatchCommands::Register(commands);
    answer("CI", &RummyGameServerManager::TakeOpponentStats);
    answer("CE", &RummyGameServerManager::TakeRematchAnswer);
}

void RummyGameServerManager::TakeOpponentStats(const MMessage& message)
{
    // These may come with a fraction.
    const auto amount = [&](int field) { return Json(message.GetString(field)).Long(); };
    OpponentStats stats{.status = message.GetInt(1)};
    // The values follow the order of the struct's fields, not of the message: field 6 is the
    // balance and field 5 the text. With another status the remaining fields keep their defaults.
    if (stats.status == 0)
        stats = {0, message.GetInt(2), amount(3), amount(4), amount(6), message.GetString(5)};
    // Failures are raised too, so listeners must look at the status first.
    OnStatsDataArrived.Raise(stats);
}

void RummyGameServerManager::TakeRematchAnswer(const MMessage& message)
{
    // An answer that arrives after the player has left the game, or without a table, is dropped.
    const auto scenes = BaseAsyncSceneLoader::Instance();
    const auto table = RummyModelManager::Instance()->GetTable();
    if (scenes->currentScene != Scene::Game || !table)
        return;
    if (message.GetString(0) != "0") { // The player's request is refused, so nobody will answer it.
        constexpr int client = 0;
        return OnRematchAnswer.Raise(client, false);
    }
    // The letter gives the server's seat, such as 2 for "E", which the table turns into the local
    // one. The refusal above uses a local seat already and needs no such step.
    const auto seat = SeatOf(message.GetString(1));
    OnRematchAnswer.Raise(table->ServerToLocalPos(seat), message.GetInt(2) != 0);
}

void RummyGameServerManager::HandleLoggedOutOrConnectedFromAnotherDevice()
{
    ShowInLobby(Command::Reason::SessionTimeOut);
}

void RummyGameServerManager::HandleLoggedOutOrConnectedFromS2SError()
{
    ShowInLobby(Command::Reason::S2SErrorDisconnected);
}

}
