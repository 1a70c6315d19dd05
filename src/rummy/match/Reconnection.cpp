/*
 * Brings a running match back after a lost connection, a stay in the background or a message that
 * failed. The progress of the match decides whether to ask for the table's state, to log in again
 * or to do nothing. SendReconnectToGameCommand makes the request and starts a timer;
 * HandleReconnection prepares the game for the answer, and SetEndReconnection stops the timer and
 * clears the flags. A request that stays unanswered leads to a new login the first time and to the
 * lobby the next.
 */
#include "rummy/match/Reconnection.h"

#include "cardGames/account/DisconnectedPopup.h"
#include "rummy/comm/RummyCommManager.h"
#include "rummy/comm/RummyCommands.h"
#include "rummy/match/MatchLobby.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/RummyCommandsBuilder.h"
#include "rummy/table/TableViews.h"

#include "common/popups/ToastManager.h"
#include "common/services/BackgroundController.h"

namespace rummy {

namespace {

constexpr double resynchroniseLimit = 10;
constexpr double longestWaitForSnapshot = 20;
constexpr double betweenSeriesOfAttempts = 2;

bool IsInKnockAnimation()
{
    const auto knock = TableViews::Knock();
    return knock && knock->isInKnockAnimation;
}

}

REGISTER_COMPONENT(Reconnection)

void Reconnection::OnCreated()
{
    if (const auto server = GameServerManager::Instance()) {
        server->SocketDisconnectedEvent.Add(this, &Reconnection::HandleDisconnectionEvent);
        server->SocketReconnectedEvent.Add(this, &Reconnection::HandleReconnect);
        server->GetCommandsManager().HandlerFailed.Add(this, &Reconnection::OnMessageFailed);
    }
    if (const auto background = BackgroundController::Instance()) {
        background->OnGoingToBackground.Add(this, &Reconnection::OnGoingToBackGround);
        background->OnBackFromBackground.Add(
            this, [this](bool sessionTimeout, TimeSpan) { OnBackFromBackground(sessionTimeout); });
    }
}

// --- the background

void Reconnection::OnGoingToBackGround()
{
    // Other phases keep their progress, because HandleReconnect chooses its path by it.
    if (Game().progress == MatchProgress::Playing)
        Game().progress = MatchProgress::Away;
}

void Reconnection::OnBackFromBackground(bool sessionTimeout)
{
    if (!IsAtTable())
        return;
    // The knock is shown to its end first. The routine waits for that and then calls this method
    // again, which now passes this check. A session timeout does not wait.
    if (IsInKnockAnimation() && !sessionTimeout && !Game().GameEnded()) {
        WaitForStartRoundCommand();
        return;
    }
    // These messages are older than the state that is about to be requested. After the end of the
    // match no such request follows from here, so they stay queued.
    if (!Game().GameEnded())
        Commands().ClearCommandsQueueOfType(QueueTypes::Game);
    if (sessionTimeout) {
        Log("session timeout. going to lobby.");
        return Search().EndByAbsence();
    }
    if (Game().GameEnded())
        return;
    if (GameServer().connected)
        return ReconnectIfSocketConnected();

    Log("The game is back from the background, without a connection", Module::Comm);
    ConnectAgain();
}

void Reconnection::ConnectAgain()
{
    // A failure is raised as a disconnection that nobody is still working on.
    // HandleDisconnectionEvent then treats it like any other and, at the table, plans the next
    // attempt.
    GameServer().Connect(WhileAlive(this, [this](bool success) {
        if (success)
            ReconnectIfSocketConnected();
        else
            GameServer().SocketDisconnectedEvent.Raise(false);
    }));
}

void Reconnection::LeaveForNewLogin()
{
    // A planned attempt could otherwise find the connection closed below and open it again.
    m_nextAttempt.Stop();
    StopViewsFromListeningToTableEvents();
    // With None, HandleReconnect ignores a connection that comes back during the change to the
    // lobby.
    Game().progress = MatchProgress::None;
    Ending().KeepConnected(); // The login takes the place of any other way from the results.
    Ending().CloseRematch();
    GameServer().Disconnect();
    if (const auto table = MatchTable::Instance())
        table->HideBanner();
    ToastManager::Instance()->RemoveToast(); // It may warn of a time that has run out.
    Scenes().LoadLobbyScene([] { Popups().OnLoginAgain.Raise(); }, true);
}

Routine Reconnection::WaitForStartRoundCommand()
{
    co_await Until([] { return !IsInKnockAnimation(); });
    OnBackFromBackground(false);
}

void Reconnection::ReconnectForRefresh(bool fullRefresh)
{
    // The flag is raised here but not lowered, so a plain refresh does not cut short a full one
    // that is under way. SetEndReconnection lowers it.
    if (fullRefresh)
        isFullReconnect = true;
    OnBackFromBackground(false);
}

void Reconnection::OnMessageFailed(const MMessage& message)
{
    // A failure in one of these asks for the whole state. "C8" is the code of that request itself,
    // so asking again is no answer to it and the reconnect is given up. Other codes are ignored.
    constexpr std::string_view codes[] = {"C2", "C3", "C4", "C5", "C7", "CD"};
    if (message.code == "C8")
        AbandonReconnect();
    else if (std::ranges::count(codes, message.code) > 0)
        Resynchronise();
}

void Reconnection::Resynchronise()
{
    const MatchProgress progress = Game().progress;
    // This call ends at the check for loading below; the routine repeats it once the scene is
    // there.
    if (progress == MatchProgress::Dealing && Scenes().isLoading)
        m_tableWait = ResynchroniseAtTable();
    const bool isNeeded = progress == MatchProgress::Searching || Game().IsMatchOn();
    if (!isNeeded || Scenes().isLoading)
        return;
    const double now = Clock::RealNow();
    // The exchange stores the new time whatever the result, so the span runs from the previous
    // call and not from the first. Calls at 100, 108 and 116 make both the second and the third
    // repeated. The initial -1000 keeps the first from counting as one.
    const bool isRepeated = now - std::exchange(m_resynchronisedAt, now) < resynchroniseLimit;
    // A login finds the running match. It also brings the balance that a missing deal would have told.
    if (!IsAtTable()) {
        Search().EndByLogin();
    } else if (isRepeated || Game().GameEnded()) {
        LeaveForNewLogin();
    } else {
        ReconnectForRefresh(false);
    }
}

// The cards are dealt, and the table is being loaded.
Routine Reconnection::ResynchroniseAtTable()
{
    co_await Until([] { return !Scenes().isLoading; });
    Resynchronise();
}

void Reconnection::SetInFocus(bool unfocusTimeOut)
{
    const auto shuffle = TableViews::Shuffle();
    // Only a deal that is still being animated is refreshed. At other times a change of focus
    // leaves the table alone.
    if (shuffle && shuffle->inDealAnimation && !Game().GameEnded())
        OnBackFromBackground(unfocusTimeOut);
}

// --- asking for the table's state

void Reconnection::ReconnectIfSocketConnected()
{
    if (!Game().GameEnded())
        m_waiting = Waiting::Begin(8);
    HandleReconnect();
}

void Reconnection::HandleReconnect()
{
    // The comparisons below rely on the order of the MatchProgress values. What passes them all
    // lies between Dealing and LastHand and has a table whose state can be asked for.
    const MatchProgress progress = Game().progress;
    if (progress == MatchProgress::None)
        return;
    if (progress <= MatchProgress::Dealing) // The request belonged to the lost connection.
        return Resynchronise();
    if (progress >= MatchProgress::LastHand) {
        if (Game().IsMatchOn()) // The rematch may have begun, and the buy-in is paid.
            SendReconnectToGameCommand();
        else // The seat at the results was lost with the connection.
            GameServer().OnRematchAnswer.Raise(GameController::client, false);
        return;
    }
    Log(Format("Current GameState: {0}", Game().gameState));
    SendReconnectToGameCommand();
    Commands().ClearCommandsQueues();
}

void Reconnection::SendReconnectToGameCommand()
{
    Log("sending reconnect to game " + Models().lastGameID);
    // While this is Fetching, PlayerMoves drops the player's moves, which would refer to an
    // outdated table.
    if (!Game().GameEnded())
        Game().progress = MatchProgress::Fetching;
    GameServer().Send(RummyCommandsBuilder::BuildReconnectCommand());
    m_snapshotCheck = WatchForMissingSnapshot();
}

// SetEndReconnection ends it. A new login asks again, and the lobby follows if that is not answered either.
Routine Reconnection::WatchForMissingSnapshot()
{
    co_await Seconds(longestWaitForSnapshot);
    // Much can change during the wait. If the match has ended or the table was left, no state is
    // needed, and a lost connection has its own handling in HandleDisconnectionEvent.
    if (!Game().IsMatchOn() || !GameServer().connected || !IsAtTable())
        co_return;
    // The first miss finds false, sets the mark and logs in again. The mark outlives that login,
    // so if the next request is not answered either, this finds true and gives up.
    if (std::exchange(m_hasMissedSnapshot, true))
        AbandonReconnect();
    else
        LeaveForNewLogin();
}

// --- applying it

bool Reconnection::AdoptRunningMatch()
{
    RummyModelManager& models = Models();
    // An unknown match leaves the active one and the rules untouched, so the caller can still look
    // for it elsewhere.
    const auto match = models.GetSingleRummyMatch(models.lastTableID);
    if (!match)
        return false;
    models.activeMatch = std::make_shared<RummyActiveMatch>(match);
    Game().UseRulesOf(*match);
    return true;
}

bool Reconnection::HandleReconnection()
{
    if (!AdoptRunningMatch()) {
        LogError("Cannot reconnect, table not found: " + Models().lastTableID);
        return false;
    }
    // Their answers are not expected any more, and a leftover would shift the pairing: with an old
    // Draw in the queue, the answer to a new Discard would be taken for the Draw's.
    Moves().ForgetSentMoves();
    Models().isKnockActive = false;
    Game().SaveLevelProgress();

    const auto rummy51 = TableViews::Rummy51();
    if (rummy51 && Game().gameState <= GameState::Play)
        rummy51->OnReconnection(true);
    if (rummy51 && Game().gameState == GameState::BetweenRounds) {
        rummy51->OnReconnection(false);
        ResetTableBetweenRounds();
    }
    return true;
}

Routine Reconnection::ResetTableBetweenRounds()
{
    const auto rummy51 = TableViews::Rummy51();
    co_await RealSeconds(0.1);
    // Tested after the pause, since the table may have gone in the meantime.
    if (rummy51)
        rummy51->ResetTableBetweenRounds();
}

// The match is over, and its closing message is waiting or on its way.
void Reconnection::HandleEndGameReconnect()
{
    Log("Reconnect - ending match");
    Game().LeaveTutorial();
    HideReconnectNotices();
    Game().progress = MatchProgress::Fetching;
    // The closing message is watched for like a table's state.
    m_snapshotCheck = WatchForMissingSnapshot();
}

void Reconnection::HideReconnectNotices()
{
    if (Popups().IsPopupOfTypeShown<DisconnectedPopup>())
        Popups().HidePopup();
    EndWaiting();
}

void Reconnection::SetEndReconnection()
{
    EndWaiting();
    m_snapshotCheck.Stop();
    isFullReconnect = false;
    m_hasMissedSnapshot = false;
    loggedIn = true;
}

void Reconnection::StopViewsFromListeningToTableEvents()
{
    if (const auto table = MatchTable::Instance())
        table->StopListening();
}

// --- returning to a match from outside its table

void Reconnection::StartReconnectFlow()
{
    // The match comes first, because its game decides which scene is loaded.
    FindRunningMatch([this] {
        Scenes().LoadGameScene(WhileAlive(this, [this] {
            isFullReconnect = true;
            m_waiting = Waiting::Begin(3);
            ClearTableInNextFrame();
            ContinueReconnectFlow();
        }));
    });
}

Routine Reconnection::ClearTableInNextFrame()
{
    co_await NextFrame();
    // If the state has been applied before this frame, SetEndReconnection has lowered the flag.
    // Clearing would then wipe the table that was just rebuilt.
    if (const auto table = MatchTable::Instance(); table && isFullReconnect)
        table->ClearForRefresh();
}

void Reconnection::FindRunningMatch(Action found)
{
    Ending().ForgetResult();
    Game().progress = MatchProgress::Fetching;
    // A match that is already known is used at once, and found runs before this method returns.
    // Otherwise the server is asked, and its answer is cached before the second try at adopting
    // it.
    if (AdoptRunningMatch())
        return found();
    const auto answered = [this, found = std::move(found)](
                              const foundation::Outcome<std::shared_ptr<RummySitAndGoMatch>>& match) {
        if (match)
            Models().cachedSingleMatches[(*match)->id] = *match;
        if (AdoptRunningMatch())
            found();
        else
            AbandonReconnect(Explain(match));
    };
    RummyCommManager::Instance()->SendRequest(
        RummyCommands::GetTableData(Models().lastTableID).Then(this, answered));
}

void Reconnection::ContinueReconnectFlow()
{
    Models().table = nullptr; // It may be one whose deal has not arrived.
    Log("Returning to the running match", Module::Comm);
    Ending().KeepConnected();
    GameServer().Connect(WhileAlive(this, [this](bool success) {
        if (success)
            SendReconnectToGameCommand();
        else
            AbandonReconnect();
    }));
}

const char* Reconnection::Explain(const foundation::Failure& failure)
{
    // A refusal is an answer from the server. Any other failure says nothing about the match, so
    // that message leaves open whether it still runs.
    return failure.IsRefused() ? "Your match could not be found any more." : outOfReach;
}

void Reconnection::AbandonReconnect(const std::string& message)
{
    Game().progress = MatchProgress::None;
    // SetEndReconnection clears the mark, but giving up is not a success. Restoring it means that
    // the next unanswered request leads straight to the lobby.
    const bool hasMissedSnapshot = m_hasMissedSnapshot;
    SetEndReconnection();
    m_hasMissedSnapshot = hasMissedSnapshot; // until one has arrived
    MatchLobby::Instance()->OnReconnectFailed(message);
}

// --- a lost connection

void Reconnection::HandleDisconnectionEvent(bool stillTrying)
{
    if (!IsAtTable()) {
        if (!Search().HasSearchingPopup()) // It has its own time-out.
            Resynchronise();
        return;
    }
    // The match counts as running until the server has ended it, also before a snapshot and after quitting.
    // Its results tell of the lost connection themselves.
    if (!Game().GameEnded())
        ShowDisconnected();
    // Stopping the old attempt first keeps repeated events from piling up attempts. While the
    // connection is still being tried, no new one is planned.
    m_nextAttempt.Stop();
    if (!stillTrying)
        m_nextAttempt = ReconnectLater();
}

void Reconnection::ShowDisconnected()
{
    if (!Popups().IsPopupOfTypeGoingToBeShown<DisconnectedPopup>() && !Popups().IsSessionLost())
        Popups().Show<DisconnectedPopup>(AddMode::ShowAndRemove, {},
                                         Callback<>(this, &Reconnection::LeaveForNewLogin));
}

// The player's time runs on, so the game does not wait for a click.
Routine Reconnection::ReconnectLater()
{
    co_await RealSeconds(betweenSeriesOfAttempts);
    // The player may have left or the connection may have returned during the pause.
    if (IsAtTable() && !GameServer().connected)
        GameServer().TryReconnecting();
}

void Reconnection::ForceReconnect()
{
    GameServer().Disconnect();
    GameServer().TryReconnecting();
}

}
