/*
 * Runs the wait for an opponent, from the search until the first round can start. Show starts a
 * countdown beside the animation clip, and the clip calls back to reveal the cancel button, to
 * begin waiting for the first game command and to hide the popup. UpdateOppoAvatar follows the
 * opponent at the table and refills the countdown. The routines share m_timeToCancelCount,
 * m_isFound and m_isInterrupted, which decide when the wait ends and in which way.
 */
#include "rummy/match/SearchingForPlayerPopup.h"

#include "rummy/match/MatchServices.h"

#include "cardGames/avatars/MAvatarView.h"
#include "common/base/TextBidiHelper.h"
#include "common/services/LoggerController.h"

namespace rummy {

namespace {

constexpr int reconnectPatience = 10; // seconds
constexpr double socketCheckInterval = 10;

}

REGISTER_COMPONENT(SearchingForPlayerPopup, m_clientName, m_opponentName, m_clientAvatar, m_oppoAvatar,
                   m_cancelButton, CancelSearching, ShowCancelButton, AnimationDone, ExitToLoadDone)

void SearchingForPlayerPopup::Show(PopupManager* manager)
{
    // The deal has not waited while another popup was in this one's place.
    if (m_isFound || IsAtTable() || (Scenes().isLoading && Search().IsSearchRunning())) {
        // This path skips the sounds, the socket listener and the countdown, so HideThis closes a
        // popup that has started nothing of its own.
        PopupBase::Show(manager);
        return HideThis();
    }
    Sounds().playMatchmakingEnter();
    Sounds().PlayMatchmakingSearchLoop();
    PopupBase::Show(manager);
    // Permission to cancel is withdrawn in several places but never given back, so a popup that is
    // shown again keeps an earlier refusal.
    m_canCancel = m_canCancel && !Search().IsSearchRunning();
    // Stays hidden until the clip calls ShowCancelButton, which reads m_canCancel at that moment.
    m_cancelButton->SetActive(false);
    if (Models().user)
        ShowPlayer();
    GameServer().SocketDisconnectedEvent.Add(this, &SearchingForPlayerPopup::HandleConnectionLost);
    m_timeOut = TimeOutToCancel();

    // The popup may have waited for another one to close while the server answered.
    const auto table = Models().GetTable();
    if (Game().progress == MatchProgress::Dealing && table && table->GetPlayer(GameController::opponent))
        UpdateOppoAvatar();
}

void SearchingForPlayerPopup::ShowPlayer()
{
    const auto user = Models().GetUser();
    // A new player's request goes out at once, so there is nothing to cancel.
    const bool isNew = user->IsNeverPlayedInThisApp();
    m_canCancel = m_canCancel && !isNew;
    const auto isOff = [](const char* killSwitch) { return !Settings().GetSettingAsBool(killSwitch, false); };
    // Guided means a new player with both kill switches off and no more gin games than the
    // threshold allows.
    const bool isGuided =
        isNew && isOff("FtueNewKillSwitch") && isOff("FtueKillSwitch") &&
        user->GetOtherGameGamesPlayed(GameType::Gin) <= GameController::noFtueStartThreshold;
    m_clientName->SetText(isGuided ? "You" : user->Nickname());
    TextBidiHelper::MakeRTL(m_clientName);
    m_clientAvatar->SetAvatarModel(user->GetMAvatar());
}

void SearchingForPlayerPopup::Close()
{
    GameServer().SocketDisconnectedEvent.RemoveAllOf(this);
    Sounds().StopMatchmakingSearchLoop();
    StopAllRoutines();
    PopupBase::Close();
    m_deal = {}; // also when another popup takes this one's place, because the match is paid for
}

void SearchingForPlayerPopup::OnDestroyed()
{
    // The sounds controller may already be gone when the scene is torn down, hence the check.
    if (const auto sounds = RummySoundsController::Instance())
        sounds->StopMatchmakingSearchLoop();
}

// --- cancelling

void SearchingForPlayerPopup::ShowCancelButton()
{
    m_cancelButton->SetActive(m_canCancel);
}

void SearchingForPlayerPopup::OnBack()
{
    CancelSearching();
}

void SearchingForPlayerPopup::CancelSearching()
{
    // The visible button is the permission, so the back key does nothing while the button is
    // hidden or the popup is closing.
    if (!m_cancelButton->IsActive() || IsClosing())
        return;
    Sounds().playCancelButton();
    Log("Searching for players canceled");
    Search().CancelMatch();
}

void SearchingForPlayerPopup::DisableCancelButtonAndListenToSocket()
{
    m_canCancel = false;
    ShowCancelButton();
    WatchSocket();
}

// --- giving up

Routine SearchingForPlayerPopup::TimeOutToCancel()
{
    // The count is a member so that other methods can change it between two waits of one second.
    // An untouched 30 runs out after about 30 seconds.
    for (; m_timeToCancelCount >= 1; --m_timeToCancelCount)
        co_await RealSeconds(1);
    // Nothing resets m_isInterrupted, so after one lost connection a spent countdown ends by login
    // even if the socket came back.
    if (m_isInterrupted || m_isFound)
        HandleConnectionLost(false);
    else
        Search().GiveUp();
}

void SearchingForPlayerPopup::HandleConnectionLost(bool tryingToReconnect)
{
    m_isInterrupted = true;
    if (tryingToReconnect) {
        // Shortens the wait but never extends it: 25 seconds left become 10, while 4 stay 4.
        m_timeToCancelCount = std::min(m_timeToCancelCount, reconnectPatience);
        // WaitForFirstRound may have stopped the countdown, and without a new one a reconnection
        // that drags on would have no limit here.
        if (!m_timeOut.IsRunning())
            m_timeOut = TimeOutToCancel();
        return;
    }
    Log("Searching for player popup - detected connection lost");
    Search().EndByLogin();
}

Routine SearchingForPlayerPopup::WatchSocket()
{
    // The first look comes after 10 seconds, and another 10 follow as long as the server is still
    // being reconnected.
    do
        co_await Seconds(socketCheckInterval);
    while (!GameServer().connected && GameServer().IsAttemptingToReconnect());
    if (GameServer().connected)
        co_return;
    LogError("The search is closed, because it has had no connection for 10 seconds");
    LoggerController::Instance()->SendLogDataToServer("FailedConnectToSocket", "FailedConnectToSocket");
    HideThis();
}

// --- the opponent

void SearchingForPlayerPopup::UpdateOppoAvatar()
{
    const auto opponent = Models().GetTable()->GetPlayer(GameController::opponent);
    const bool wasFound = std::exchange(m_isFound, bool(opponent));
    // Both finding and losing an opponent start a full 30 seconds again. An update that finds the
    // seat still empty leaves the count alone.
    if (m_isFound || wasFound)
        m_timeToCancelCount = patience;
    if (!m_isFound) {
        // Without an opponent a queued command must not trigger the exit.
        m_firstRound.Stop();
        if (wasFound) {
            Get<motion::Animator>()->Play("searching");
            Sounds().PlayMatchmakingSearchLoop();
        }
        return;
    }
    m_canCancel = false;
    ShowCancelButton();
    m_oppoAvatar->SetAvatarModel(opponent->user->GetMAvatar());
    m_opponentName->SetText(opponent->name);
    TextBidiHelper::MakeRTL(m_opponentName);
    // One opponent has replaced another: name and avatar are updated, but the found animation and
    // its sound do not run twice.
    if (wasFound)
        return;
    Get<motion::Animator>()->SetTrigger("Found");
    Sounds().StopMatchmakingSearchLoop();
    Sounds().playMatchmakingOpponentFound();
}

void SearchingForPlayerPopup::AnimationDone()
{
    m_firstRound = WaitForFirstRound();
}

Routine SearchingForPlayerPopup::WaitForFirstRound()
{
    co_await Until([] { return Commands().GetNumberOfEnqueuedCommandsInQueue(QueueTypes::Game) > 0; });
    // Stopped before the exit clip starts, so that the countdown can't end the search while the
    // popup is leaving.
    m_timeOut.Stop();
    Get<motion::Animator>()->SetTrigger("Started");
}

void SearchingForPlayerPopup::ExitToLoadDone()
{
    HideThis();
}

}
