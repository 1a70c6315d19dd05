// Keeping a match alive across a lost connection, a stay in the background and a restart. Every road ends
// in a request for the table's whole state, and play messages are dropped until it has been applied.
#include "cardGames/account/DisconnectedPopup.h"
#include "rummy/comm/RummyCommManager.h"
#include "rummy/comm/RummyCommands.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/RummyCommandsBuilder.h"
#include "rummy/match/TableViews.h"
#include "rummy/startup/LobbyController.h"

#include "cardGames/table/TableBannerView.h"

namespace rummy {

namespace {

// In seconds. A second attempt within this time is taken as proof that fetching the table does not
// help.
constexpr double resynchroniseLimit = 10;
constexpr double longestSilence = 8; // when a message of the server is due
// Added to longestSilence, so between rounds the server has 15 + 8 = 23 seconds.
constexpr double longestPauseBetweenRounds = 15;
constexpr double longestWaitForSnapshot = 20;

bool IsInKnockAnimation()
{
    const auto animation = TableViews::Animation();
    return animation && animation->IsInKnockAnimation;
}

}

// --- the background

void GameController::OnBackFromBackground(bool sessionTimeout)
{
    if (!IsAtTable())
        return;
    // A knock on screen is allowed to finish, and WaitForStartRoundCommand then calls this method
    // again. A timed-out session or an ended match does not wait for it.
    if (IsInKnockAnimation() && !sessionTimeout && !GameEnded) {
        WaitForStartRoundCommand();
        return;
    }
    // The coming snapshot replaces whatever these messages would have changed. Once the match has
    // ended there will be no snapshot, so its remaining messages are kept.
    if (!GameEnded)
        Commands().ClearCommandsQueueOfType(QueueTypes::Game);
    if (sessionTimeout) {
        Log("session timeout. going to lobby.");
        return LeaveForNewLogin();
    }
    // Tested after the timeout, because an expired session needs a new login even when the match
    // is over.
    if (GameEnded)
        return;
    if (GameServer().m_connected)
        return ReconnectIfSocketConnected();

    Log("OnBackFromBackground", Module::Comm);
    // A failed attempt is passed on as a lost connection, so the player gets the same handling as
    // after any other disconnection.
    GameServer().Connect(WhileAlive(this, [this](bool success) {
        if (success)
            ReconnectIfSocketConnected();
        else
            GameServer().Socket_Disconnected_Event(false);
    }));
}

void GameController::LeaveForNewLogin()
{
    // The views are detached before the match is taken apart, so they do not react to its last
    // changes.
    StopViewsFromListeningToTableEvents();
    GameEnded = true;
    CloseRematch();
    GameServer().Disconnect();
    if (const auto banner = TableBannerView::Instance())
        banner->TurnOff();
    Scenes().LoadLobbyScene([] { LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene(); },
                            true);
}

Routine GameController::WaitForStartRoundCommand()
{
    // Has no limit of its own and relies on the animation coming to an end or its view
    // disappearing.
    co_await Until([] { return !IsInKnockAnimation(); });
    OnBackFromBackground(false);
}

void GameController::ReconnectForRefresh(bool fullRefresh)
{
    // The flag is only raised here. A later partial refresh therefore does not cancel a full one
    // still under way; SetEndReconnection lowers it.
    if (fullRefresh)
        IsFullReconnect = true;
    OnBackFromBackground(false);
}

void GameController::OnMessageFailed(const MMessage& message)
{
    // These failures mean that the client and the server disagree about the match, which a fresh
    // state can settle. C8 gives the reconnect up, and other codes are ignored here.
    constexpr std::string_view codes[] = {"C2", "C3", "C4", "C5", "C7", "CD"};
    if (message.Code == "C8")
        AbandonReconnect("Cannot reconnect to running game");
    else if (std::ranges::count(codes, message.Code) > 0)
        Resynchronise();
}

void GameController::Resynchronise()
{
    // At a table this covers a match without a result and the wait for a next deal; elsewhere it
    // covers only a running search. Anything else has nothing to recover.
    const bool isWatched = IsAtTable() ? !m_result || SearchingForPlayers : IsSearchRunning();
    if (!isWatched || Scenes().isLoading)
        return;
    const double now = Clock::RealNow();
    // The time is stored on every call, so the window moves along. Calls at 100 and 108 seconds
    // count as repeated; calls at 100 and 110 do not, as 10 is not less than 10.
    const bool isRepeated = now - std::exchange(m_resynchronisedAt, now) < resynchroniseLimit;
    // A login finds the running match. It also brings the balance that a missing deal would have told.
    if (!IsAtTable()) {
        LeaveGameServer();
        LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
    } else if (isRepeated || m_result) {
        // Fetching has just been tried, or the old match is over and only its rematch is missing.
        // A new login sorts out both.
        LeaveForNewLogin();
    } else if (GameEnded) {
        // The player has already quit, so the quit is completed instead of returning to the table.
        QuitWithoutAnswer();
    } else {
        ReconnectForRefresh(false);
    }
}

void GameController::ExpectDeal()
{
    m_silenceCheck.Stop();
    // SearchingForPlayers falling is the sign that the deal has arrived.
    m_silenceCheck = WatchForSilence([this] { return !SearchingForPlayers; }, longestSilence);
}

void GameController::ExpectEndOfRound()
{
    const double pause = GameState == GameState::BetweenRounds ? longestPauseBetweenRounds : 0;
    // The phase is copied when the watch starts, so any later change of GameState counts as
    // progress, whichever phase comes next.
    const auto hasGoneOn = [this, phase = GameState] { return GameState != phase || m_result; };
    m_silenceCheck.Stop();
    m_silenceCheck = WatchForSilence(hasGoneOn, pause + longestSilence);
}

// Waits again for as long as game messages are queued, since the expected one may be among them.
// With a limit of 8 seconds and a busy queue, the second look comes after at most 16. Once the
// queue is empty and nothing has moved, the table is fetched.
Routine GameController::WatchForSilence(std::function<bool()> hasGoneOn, double limit)
{
    // The message may also be waiting for an animation. Others may come and go meanwhile.
    do
        co_await Until(hasGoneOn, limit);
    while (!hasGoneOn() && Commands().GetNumberOfEnqueuedCommandsInQueue(QueueTypes::Game) > 0);
    const bool isConnected = GameServer().m_connected; // otherwise the next connection resynchronises
    if (isConnected && !hasGoneOn())
        Resynchronise();
}

bool GameController::CheckDealt()
{
    // A result together with a running search means that the old match is over and the new deal
    // has not come yet, so the table still belongs to the old one.
    const bool isRematchDealt = !m_result || !SearchingForPlayers;
    if (currentTable && currentTable == Models().GetTable() && isRematchDealt)
        return true;
    LogWarning("a message of the match has arrived without its deal");
    // While messages are blocked a snapshot has already been requested, and a second request would
    // only start the wait again.
    if (!GameServer().BlockIncomingPlayCommands)
        Resynchronise();
    return false;
}

void GameController::SetOutOfFocus()
{
    if (currentTable)
        lastInFocusState = currentTable->State();
}

void GameController::SetInFocus(bool unfocusTimeOut)
{
    const auto shuffle = TableViews::Shuffle();
    // Only a deal cut short by the loss of focus needs the table fetched again.
    if (shuffle && shuffle->InDealAnimation && !GameEnded)
        OnBackFromBackground(unfocusTimeOut);
}

// --- asking for the table's state

void GameController::ReconnectIfSocketConnected()
{
    // Holds back drawing and picking up until SetEndReconnection clears it.
    IsInReconnect = true;
    Popups().ShowWaitingIndication(true, 8);
    HandleReconnect();
}

void GameController::HandleReconnect()
{
    if (IsAtTable() && m_isRematchOpen)
        return SendReconnectToGameCommand(Models().m_lastGameID); // the answer tells whether it has begun
    // During a search there is no running game whose state could be requested.
    if (!IsAtTable() || SearchingForPlayers)
        return;
    if (m_result)
        return Popups().ShowWaitingIndication(false, 0);
    Log(Format("Current GameState: {0}", GameState));
    // A reference, so replacing the placeholder "0" also corrects the stored ID that later
    // requests use.
    std::string& gameID = Models().m_lastGameID;
    if (gameID == "0" && currentTable)
        gameID = currentTable->m_game_id;
    if (gameID.empty())
        return LobbyController::Instance()->OnReconnectFailed("");
    // The request blocks new play messages first; those already queued are then dropped, as they
    // describe a state that the snapshot replaces.
    SendReconnectToGameCommand(gameID);
    Commands().ClearCommandsQueues();
}

void GameController::SendReconnectToGameCommand(const std::string& gameID)
{
    Log("sending reconnect to game " + gameID);
    // Raised before the request is sent. WatchForMissingSnapshot reads its fall as the answer, so
    // it may be lowered only when the state has been applied or the reconnect given up.
    GameServer().BlockIncomingPlayCommands = true;
    GameServer().Send(RummyCommandsBuilder::BuildReconnectCommand(gameID));
    m_silenceCheck.Stop();
    m_silenceCheck = WatchForMissingSnapshot();
}

// A new login asks again. The lobby follows if that is not answered either.
Routine GameController::WatchForMissingSnapshot()
{
    const auto isAnswered = [] { return !GameServer().BlockIncomingPlayCommands; };
    co_await Until(isAnswered, longestWaitForSnapshot);
    if (isAnswered() || !GameServer().m_connected || !IsAtTable())
        co_return;
    // The first miss leads to a new login and the second to giving up. The flag survives the
    // login, and SetEndReconnection clears it.
    if (std::exchange(m_hasMissedSnapshot, true))
        AbandonReconnect("Cannot reconnect to running game");
    else
        LeaveForNewLogin();
}

// --- applying it

bool GameController::AdoptRunningMatch()
{
    RummyModelManager& models = Models();
    // If the lookup fails, nothing has been changed yet, so the caller can fetch the match and try
    // again.
    const auto match = models.GetSingleRummyMatch(models.m_lastTableID);
    if (!match)
        return false;
    models.ActiveRummyMatch = match;
    models.m_active_match = std::make_shared<RummyActiveMatch>(match);
    UseRulesOf(*match);
    return true;
}

bool GameController::HandleReconnection()
{
    Log("HandleReconnection", Module::Game);
    if (!AdoptRunningMatch()) {
        LogError("Cannot reconnect, table not found: " + Models().m_lastTableID);
        return false;
    }
    currentTable = Models().GetTable();
    currentTable->RummyMatch = Models().ActiveRummyMatch;
    // The snapshot already shows which of these moves the server accepted, so no answers to them
    // are expected any more.
    m_sentMoves.clear();
    Models().is_Knock_Active = false;
    SaveLevelProgress();

    const auto rummy51 = TableViews::Rummy51();
    if (rummy51 && GameState == GameState::Play)
        rummy51->OnReconnection(true);
    if (rummy51 && GameState == GameState::BetweenRounds) {
        rummy51->OnReconnection(false);
        // The reset comes a moment after the view has handled the reconnect, and the view is
        // tested again because it may be gone by then.
        InvokeActionWithDelay(false, 0.1, [rummy51] {
            if (rummy51)
                rummy51->ResetTableBetweenRounds();
        });
    }
    return true;
}

// The match is over, and its closing message is waiting or on its way.
void GameController::HandleEndGameReconnect()
{
    Log("Reconnect - ending match");
    SkipTutorial();
    HideReconnectNotices();
    // Makes EndGame skip the overlay and present the result directly.
    SkippingToEnd = true;
    // If the closing message does not lead to a result, this check is the way out.
    EmergencyEndGameCheck();
}

void GameController::HideReconnectNotices()
{
    if (Popups().IsPopupOfTypeShown<DisconnectedPopup>())
        Popups().HidePopup();
    Popups().ShowWaitingIndication(false, 0);
}

// Closes every kind of reconnect, whether it succeeded, was given up or ended in a result. It
// clears the flags together, because one left behind would go on blocking messages or moves.
// GameEnded is left to the callers.
void GameController::SetEndReconnection()
{
    Log("SetEndReconnection", Module::Game);
    Popups().ShowWaitingIndication(false, 0);
    IsInReconnect = false;
    IsFullReconnect = false;
    m_hasMissedSnapshot = false;
    SkippingToEnd = false;
    GameServer().BlockIncomingPlayCommands = false;
    LoggedIn = true;
}

void GameController::StopViewsFromListeningToTableEvents()
{
    Log("StopViewsFromListeningToTableEvents", Module::Game);
    // Without the screen there is no table scene, and the animation view is not touched either.
    if (!TableViews::Screen())
        return;
    TableViews::Screen()->StopListeningToTable();
    TableViews::Animation()->StopListeningToTableEvents();
}

// --- returning to a match from outside its table

void GameController::StartReconnectFlow()
{
    // The match comes first, because its game decides which scene is loaded.
    FindRunningMatch([this] {
        Scenes().LoadGameScene(WhileAlive(this, [this] {
            IsFullReconnect = true;
            Popups().ShowWaitingIndication(true, 3);
            // If the snapshot has been applied within this second, IsFullReconnect is already
            // false and the fresh table is left alone. The request below does not wait for this
            // step.
            InvokeActionWithDelay(true, 1, [] {
                const auto animation = TableViews::Animation();
                if (!animation || !Game().IsFullReconnect)
                    return;
                animation->HideAndDestroyToRefresh(true);
                if (const auto banner = TableBannerView::Instance())
                    banner->TurnOff();
            });
            ContinueReconnectFlow(true);
        }));
    });
}

void GameController::HandleReconnectFlow(bool fromHardReconnect)
{
    // Enters the same flow without loading a scene first.
    FindRunningMatch([this, fromHardReconnect] { ContinueReconnectFlow(fromHardReconnect); });
}

void GameController::FindRunningMatch(Action found)
{
    // The old result and its check belong to the previous match; left in place, they would make
    // the running one look finished.
    m_result.reset();
    m_endGameCheck.Stop();
    if (AdoptRunningMatch())
        return found();
    // The match is stored first so that the second lookup can find it. An empty answer leaves that
    // lookup failing, and the reconnect is given up.
    const auto answered = [this, found = std::move(found)](const std::optional<MatchPointer>& match) {
        if (match)
            Models().m_cached_single_matches[(*match)->m_id] = *match;
        if (AdoptRunningMatch())
            found();
        else
            AbandonReconnect("Cannot reconnect to running game");
    };
    RummyCommManager::Instance()->SendRequest(
        RummyCommands::GetTableData(Models().m_lastTableID).Then(this, answered));
}

void GameController::ContinueReconnectFlow(bool fromHardReconnect)
{
    // The count from the login lacks the running match, unless this run has seen it begin.
    const bool isCounted = currentTable && currentTable->m_game_id == Models().m_lastGameID;
    // Only a hard reconnect to a game that this run did not see begin adds one to the count; a
    // table with the same game ID shows that it was counted.
    if (fromHardReconnect && !isCounted)
        Models().GetUser()->gamesPlayed.IncreaseGamePlayed(currentGameType);
    Log("ContinueReconnectFlow", Module::Comm);
    // A close still pending from a declined rematch would cut the connection that is about to be
    // opened.
    m_declinedRematch.Stop();
    GameServer().Connect(WhileAlive(this, [this](bool success) {
        if (success)
            SendReconnectToGameCommand(Models().m_lastGameID);
        else
            AbandonReconnect("Cannot connect to server");
    }));
}

void GameController::AbandonReconnect(const std::string& message)
{
    GameEnded = true;
    SetEndReconnection();
    // At a table the lobby controller takes over the failure. Elsewhere there is no table to
    // leave, so closing the connection and showing the message is enough.
    if (IsAtTable())
        return LobbyController::Instance()->OnReconnectFailed(message);
    GameServer().Disconnect();
    Popups().ShowMessagePopup(message, AddMode::ShowAndRemove);
}

// --- a lost connection

void GameController::HandleDisconnectionEvent()
{
    if (IsSearchRunning() && !Scenes().isLoading && !HasSearchingPopup()) // the popup has its own time-out
        return HandleSearchConnectionLost();
    // The match counts as running until the server has ended it, also before a snapshot and after quitting.
    if (!IsAtTable() || m_result)
        return;
    Popups().ShowWaitingIndication(false, 0);
    // Repeated disconnections must not stack several popups. The reconnect starts only when the
    // popup calls back.
    if (!Popups().IsPopupOfTypeGoingToBeShown<DisconnectedPopup>())
        Popups().ShowDisconnectedPopup({this, [] { GameServer().TryReconnecting(); }}, {});
    // The connection was lost before the closing message came, so the next snapshot has to decide
    // afresh whether the match is over.
    SkippingToEnd = false;
}

void GameController::ForceReconnect()
{
    // Drops the current connection first, so that the attempt starts from a closed one.
    GameServer().Disconnect();
    GameServer().TryReconnecting();
}

}
