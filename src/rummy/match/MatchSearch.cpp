/*
 * Leads from the player's choice of a table to the request that asks the server for a match, and
 * ends a search that fails, is cancelled or has to be settled by a new login.
 * StartConnectToTableFlow reaches ConnectToTable at once or after a wait, and OnConnectToTable
 * sends the request when the socket is open. CancelMatch belongs to that wait, before there is a
 * connection. The progress in GameController tells the other classes where the search stands.
 */
#include "rummy/match/MatchSearch.h"

#include "foundation/Waiting.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/MultiPlayerUtils.h"
#include "rummy/match/SearchingForPlayerPopup.h"
#include "rummy/store/RummyVoucherController.h"

#include "cardGames/account/DisconnectedPopup.h"

namespace rummy {

namespace {

constexpr double cancelGraceTime = 2.1;

}

REGISTER_COMPONENT(MatchSearch)

void MatchSearch::StartConnectToTableFlow(const MatchPointer& match)
{
    m_connectCancelTimer.Stop();
    // The answer is kept for OnConnectToTable, which may run seconds later and does not ask again.
    m_hasVoucher = RummyVoucherController::Instance()->HasValidVoucher(*match);
    if (Models().user->IsNeverPlayedInThisApp())
        ConnectToTable(match);
    else
        m_connectCancelTimer = ConnectAfterGraceTime(match);
}

Routine MatchSearch::ConnectAfterGraceTime(MatchPointer match)
{
    co_await Seconds(cancelGraceTime);
    // A player who has gone on to another popup does not expect a match any more.
    if (IsAtTable() || Scenes().isLoading || !HasSearchingPopup())
        co_return;
    // From here on it is too late to cancel, as CancelMatch expects a running timer and a closed
    // socket.
    if (const auto popup = Popups().GetOpenPopup().As<SearchingForPlayerPopup>())
        popup->DisableCancelButtonAndListenToSocket();
    ConnectToTable(match);
}

bool MatchSearch::HasSearchingPopup()
{
    return Popups().IsPopupOfTypeGoingToBeShown<SearchingForPlayerPopup>() ||
           Popups().GetBasePopup().As<SearchingForPlayerPopup>();
}

bool MatchSearch::IsSearchRunning() const
{
    return Game().progress != MatchProgress::None && !IsAtTable() && GameServer().connected;
}

void MatchSearch::LeaveGameServer()
{
    // A wait that is still running would connect again after the player has left.
    m_connectCancelTimer.Stop();
    GameServer().Disconnect();
    Popups().RemovePopupsOfTypes<DisconnectedPopup>(); // it would wait for the connection for ever
    // At None, MatchGate drops a deal or a move that arrives late.
    Game().progress = MatchProgress::None;
}

void MatchSearch::EndByLogin(const char* explanation)
{
    // Outlives the login, because only OnLogin knows whether a match was found after all.
    m_explanation = explanation;
    if (IsAtTable())
        Reconnecting().LeaveForNewLogin();
    else
        Popups().OnLoginAgain.Raise();
}

void MatchSearch::EndByAbsence()
{
    const MatchProgress progress = Game().progress;
    const bool hasReadResults = Ending().HasPlayerReadResults();
    // Passing m_explanation on keeps one that is still unread. The default argument would replace
    // it, or blame the server where nothing needs to be said.
    if (progress == MatchProgress::None || (hasReadResults && !Ending().IsRematchOpen()))
        return EndByLogin(m_explanation);
    // Before the deal there may be no opponent.
    EndByLogin(hasReadResults || progress <= MatchProgress::Dealing
                   ? "If your match had begun,\nit ended while you were away."
                   : "While you were away,\nyour match has ended.");
}

void MatchSearch::OnLogin(bool hasFoundMatch)
{
    // The exchange clears the text even if a match was found, so it cannot turn up after a later
    // login.
    const char* explanation = std::exchange(m_explanation, nullptr);
    if (explanation && !hasFoundMatch)
        Popups().ShowMessagePopup(explanation, AddMode::ShowAndKeep);
}

void MatchSearch::GiveUp()
{
    // Leaving the socket open would let the server start a paid match that nobody watches.
    LeaveGameServer();
    Popups().ShowForceDisconnectedPopup(Command::Reason::SocketDisconnectedWhileSearchingGame);
}

void MatchSearch::CancelMatch()
{
    if (!m_connectCancelTimer.IsRunning())
        LogError("A search was cancelled after the time for that");
    m_connectCancelTimer.Stop();
    if (GameServer().connected)
        LogError("A search was cancelled while the game server was connected");
    GameServer().Disconnect(); // also gives up a connection that is still being made
    Popups().HidePopup();
}

void MatchSearch::ConnectToTable(const MatchPointer& match)
{
    Log("Asking for a match at table " + match->id, Module::Comm);
    // A declined rematch may be about to close the connection, which would now hit the new search.
    Ending().KeepConnected();
    // The callback holds its own share of the match, since the caller's reference may be gone when
    // the socket answers.
    GameServer().Connect(WhileAlive(this, [this, match, waiting = Waiting::Unseen()](bool success) {
        if (success)
            return OnConnectToTable(match);
        if (underFullMaintenance)
            Popups().ShowForceDisconnectedPopup(Command::Reason::SGDFullMaintenance);
        else
            Popups().ShowMessagePopup(noServer, AddMode::ShowAndRemove);
        GameServer().Disconnect();
    }));
}

void MatchSearch::OnConnectToTable(const MatchPointer& match)
{
    Game().UseRulesOf(*match);
    // Must precede the request: at None, MatchGate would drop C2, which brings the match and its
    // players.
    Game().progress = MatchProgress::Searching;

    // Nothing of the last match may leak into this one.
    RummyModelManager& models = Models();
    models.table = nullptr;
    Ending().ForgetResult();

    models.lastTableID = std::to_string(match->TableID());
    models.activeMatch = std::make_shared<RummyActiveMatch>(match);
    models.activeMatch->usesVoucher = m_hasVoucher;
    const auto bots =
        CommandsBuilder::GenerateStoreBotsParam(MultiPlayerUtils::GenerateRandomBotData(*match, 1));
    GameServer().Send(CommandsBuilder::BuildConnectTableCommand(
        models.user->userId, models.loginToken, match->TableID(), models.activeMatch->usesVoucher, bots));
}

}
