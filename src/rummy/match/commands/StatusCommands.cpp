/*
 * Carries out the server's messages about connection, time bank, chat, quitting and an early win.
 * The commands of the Other queue release it first and then work on the live table, where the one
 * for the time bank compares turn and bank with the server's and has the table fetched again if
 * they differ. The two that end a match save the progress before they hand the end data to
 * Ending(). Disconnects change the login state, the search or the connection, depending on their
 * reason.
 */
#include "rummy/match/commands/StatusCommands.h"

#include "rummy/match/MatchServices.h"
#include "rummy/match/commands/MatchMessages.h"
#include "rummy/table/TableViews.h"

#include "cardGames/endGame/EndGameExtraData.h"
#include "common/comm/MatchCommand.h"
#include "common/services/LoggerController.h"

namespace rummy {

namespace {

const MatchCommand<PlayerStatusCommand> playerStatus("C6");
const MatchCommand<QuitGameCommand> quitGame("C7");
const MatchCommand<RummyChatCommand> chat("CA");
const MatchCommand<AutoWinCommand> autoWin("CD");
const MatchCommand<DisconnectCommand> disconnect("CF");
const MatchCommand<GlobalTimerStatusCommand> globalTimerStatus("CM");
const MatchCommand<ReloginHybridCommand> reloginHybrid("RH");

}

void QuitGameCommand::Execute(const MMessage& message)
{
    constexpr int done = 0;
    constexpr int ignored = 1;

    Log("The server answers the player who has left");
    const int status = message.GetInt(1);
    // Leaves before anything is touched, so a match that is running goes on.
    if (status == ignored)
        return;
    Models().ClearCachedUsersStats();
    // Status 0 is not enough: an answer for match 17 while lastGameID is 18 also ends in the
    // lobby, with the rematch declined and no end of game shown.
    if (status != done || !Models().table || Models().lastGameID != message.GetString(0)) {
        LogWarning("There is no such match to leave: " + message.GetString(0));
        Game().progress = MatchProgress::None;
        Ending().RematchDeclined();
        return Scenes().LoadLobbyScene({}, false);
    }
    if (const auto views = MatchTable::Instance())
        views->Freeze();
    // This lock ends at once, and replaces that of a deal or a move that will not be shown to its end.
    Commands().Lock(QueueTypes::Game);
    Game().LeaveTutorial();
    Models().SaveLastProgress();
    Reconnecting().EndWaiting();
    // Fields 2 and 3 may each be missing; empty end data and a default pair of scores then stand
    // in for them.
    Ending().LeaveTable(message.IsEmpty(2) ? std::make_shared<EndGameExtraData>()
                                           : ReadEndGameData(message, 2),
                        message.IsFullComp(3) ? ReadPointsBySeat(message.GetComp(3)) : ScorePair());
}

void DisconnectCommand::Execute(const MMessage& message)
{
    switch (const auto reason = Reason(message.GetInt(0))) {
    case Reason::ConnectedFromAnotherDevice: {
        GameServer().Disconnect();
        Reconnecting().StopViewsFromListeningToTableEvents();
        Game().progress = MatchProgress::None;
        Reconnecting().loggedIn = false;
        // At the table the popup is handed to the loading of the lobby, elsewhere it opens at
        // once.
        const auto show = [reason] { Popups().ShowForceDisconnectedPopup(reason); };
        return IsAtTable() ? Scenes().LoadLobbyScene(show, true) : show();
    }
    case Reason::SGDFullMaintenance:
        // Only the search is told. The connection and a running match are left as they are.
        Search().underFullMaintenance = true;
        return;
    case Reason::SGDPartialMaintenance:
        Log("A part of the servers is in maintenance. Connecting again", Module::Comm);
        return Reconnecting().ConnectAgain();
    case Reason::SessionTimeOut:
        // Cleared before the throw, so that the login counts as lost although the command ends in
        // an error.
        Reconnecting().loggedIn = false;
        throw Error("only the lobby's servers may end a session, and the game server has");
    default:
        throw Error(Format("the server disconnects for the unknown reason {0}", int(reason)));
    }
}

void ReloginHybridCommand::Execute(const MMessage& message)
{
    // Unlike ConnectedFromAnotherDevice above, this only shows a popup and does not itself
    // disconnect or leave the table.
    if (message.GetInt(0) >= 1)
        Popups().ShowConnectedOnAnotherDevicePopup();
}

void PlayerStatusCommand::Execute(const MMessage& message)
{
    ReleaseOtherQueue("Execute");
    if (const auto player = LiveTable().GetPlayer(LocalSeat(message.GetString(1))))
        player->UpdateState(PlayerState(message.GetInt(2)));
}

void GlobalTimerStatusCommand::Execute(const MMessage& message)
{
    // Released at the start because the checks below return early, and the queue must not stay
    // held on those paths.
    ReleaseOtherQueue("Execute");
    RummyTable& table = LiveTable();
    const int seat = LocalSeat(message.GetString(1));
    // The number of waiting moves decides only how the mismatch is logged; the table is fetched
    // again in both cases, and the time in this message is dropped.
    if (seat != table.currentPlayer) {
        // This message does not wait for the moves before it, which pile up while the program stands still.
        if (Commands().GetNumberOfEnqueuedCommandsInQueue(QueueTypes::Game) > 0)
            Log("the table is a whole turn behind the server; fetching it again");
        else
            LogError("The table shows another turn than the server. Fetching it again");
        return Reconnecting().ReconnectForRefresh(false);
    }
    // Field 3 is the size of the whole bank, field 2 what is left of it. If the sizes differ, the
    // rest is not written.
    if (const int total = ReadSeconds(message, 3); total != table.globalTimerInitialValue) {
        LogError(
            Format("The time bank began at {0} seconds, but the server now reports {1}. The cause lies there",
                   table.globalTimerInitialValue, total));
        LoggerController::Instance()->SendLogDataToServer("GlobalTimerMismatch",
                                                          "The server has changed the time bank");
        return Reconnecting().ReconnectForRefresh(false);
    }
    // The message's age is taken off: 40 seconds in a message that is 3 seconds old become 37. The
    // timers are kept by the server's positions, so the local seat is converted back first.
    table.globalTimers.at(table.LocalToServerPos(seat)) =
        float(ReadSeconds(message, 2) - Commands().MessageAge());
    TableViews::Timers()->RefreshGlobalTimer(seat == GameController::opponent);
}

void RummyChatCommand::Execute(const MMessage& message)
{
    ReleaseOtherQueue("Execute");
    // The second part of field 2 is optional and goes out as an empty string if it is missing.
    if (const auto player = LiveTable().GetPlayer(LocalSeat(message.GetString(1))))
        player->OnChatter.Raise(message.GetString(2, 0),
                                message.IsEmpty(2, 1) ? "" : message.GetString(2, 1));
}

// The lock is passed on to nobody, so it ends with this call.
void AutoWinCommand::Apply(const MMessage& message, QueueLock /*lock*/)
{
    Log("The server ends the match in the player's favour");
    Models().SaveLastProgress();
    Ending().RoundEndAutoWin(ReadEndGameData(message, 1), {});
}

}
