/*
 * Turns a lost session into a popup whose button leads back, and opens a few popups for buttons
 * and clips. A reason comes in through ShowForceDisconnectedPopup() or
 * ShowConnectedOnAnotherDevicePopup(), which choose the way back. ShowLostSession() then finds the
 * texts for the reason and queues the popup. The way back goes through SessionKeeper, through
 * GameServerManager or through OnLoginAgain. The last reason is kept in m_lostSession, so that
 * repeated reports don't stack up.
 */
#include "rummy/popups/RummyPopupManager.h"

#include "cardGames/account/DisconnectedPopup.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/rewards/DailyBonusPopup.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/services/WebExternalController.h"
#include "cardGames/social/SocialPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "common/popups/DisconnectPopup.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/scene/Members.h"
#include "rummy/popups/SessionKeeper.h"

namespace rummy {

REGISTER_COMPONENT(RummyPopupManager, ShowCashierIMSPopup, ShowCashierIMSPopupGems, ShowAvatarSelectionPopup,
                   ShowSocialPopupForDefaultBanner, ShowDailyPopupFromCm)

void RummyPopupManager::ShowCashierIMSPopup()
{
    IMSCashierPopup::Open(AddMode::ShowAndKeep);
}

void RummyPopupManager::ShowCashierIMSPopupGems()
{
    IMSCashierPopup::Open(AddMode::ShowAndKeep, true);
}

void RummyPopupManager::ShowAvatarSelectionPopup()
{
    Show<AvatarCreationPopup>(AddMode::ShowAndRemove);
}

void RummyPopupManager::ShowSocialPopupForDefaultBanner()
{
    Show<SocialPopup>(AddMode::ShowAndRemove, {}, SocialTab::Invite);
}

void RummyPopupManager::ShowDailyPopupFromCm()
{
    Show<DailyBonusPopup>(AddMode::DontShowIfPopupShown);
}

// --- lost sessions

namespace {

constexpr char playingElsewhere[] = "You are playing somewhere else.\nReconnect to play here.";
constexpr char offline[] = "The server can't be reached.\nPlease check your connection, and then reconnect.";

// The two flags come last and default to false, so an entry gives them only where it needs them.
// An entry that ends in "false, true" isn't red but offers support.
struct Notice {
    RummyPopupManager::Reason reason;
    const char* title;
    const char* message;
    const char* button;
    bool isRed = false;
    bool hasSupport = false;
};
using enum RummyPopupManager::Reason;
// The last entry is the default for all other reasons.
constexpr Notice notices[] = {
    {ConnectedFromAnotherDevice, "Playing elsewhere",
     "You are playing on another device.\nReconnect to play here.", "Reconnect", true},
    {SGDFullMaintenance, "Back soon", "We are tidying up the inn.\nPlease try again in a few minutes.",
     "Try again"},
    {SessionTimeOut, "Playing elsewhere", playingElsewhere, "Reconnect", true},
    {SocketDisconnected, "No connection", offline, "Reconnect"},
    {SocketDisconnectedWhileSearchingGame, "No opponent",
     "There is no word of an opponent yet.\nPlease try again in a few minutes.", "Back to the lobby"},
    {S2SErrorDisconnected, "Something went wrong",
     "The server lost your session.\nPlease sign in again. If that doesn't help, please ask support.",
     "Sign in", false, true},
};

// Nobody should take for lost what they have just paid for.
std::string MessageOf(const Notice& notice)
{
    const auto purchases = PurchaseController::Instance();
    const bool isPurchaseComing = purchases && purchases->IsPurchaseComing();
    // Built anew on each call, because the answer can change while the popup is open: the same
    // notice gives the plain message before a payment and one line more after it.
    return notice.message + std::string(isPurchaseComing ? "\nYour purchase is paid, and comes then." : "");
}

}

void RummyPopupManager::UncoverTable()
{
    if (!IsPopupOfTypeShown<DisconnectedPopup>())
        HidePopup();
}

void RummyPopupManager::ShowForceDisconnectedPopup(Reason reason)
{
    // Every request that fails for the same reason reports it.
    if (IsSessionLost() && m_lostSession == reason)
        return;
    // From here on, until loggedIn is set again, Reconnect() raises OnLoginAgain instead of
    // calling LeaveForNewLogin().
    if (const auto reconnection = SessionKeeper::Instance(); reconnection && reason == SGDFullMaintenance)
        reconnection->loggedIn = false;
    // Only the button's action is chosen here, as the texts follow from the reason in
    // ShowLostSession(). S2SErrorDisconnected, for example, takes the last branch, so its button
    // raises OnLoginAgain.
    if (reason == ConnectedFromAnotherDevice)
        ShowLostSession(reason, {this, &RummyPopupManager::Reconnect});
    else if (reason == SocketDisconnected)
        ShowLostSession(reason, Unowned([] { GameServerManager::Instance()->TryReconnecting(); }));
    else
        ShowLostSession(reason, {this, [this] { OnLoginAgain.Raise(); }});
}

void RummyPopupManager::ShowConnectedOnAnotherDevicePopup()
{
    // Borrows the texts of SessionTimeOut, but with its own way back. There is no test for a
    // repeated reason here, so a notice that is already up gets replaced.
    ShowLostSession(SessionTimeOut, {this, &RummyPopupManager::LeaveForAnotherDevice});
}

void RummyPopupManager::ShowLostSession(Reason reason, Action wayBack)
{
    m_lostSession = reason;
    // An older notice goes first, so that two different reasons in a row leave one popup and not
    // two.
    RemovePopupsOfTypes<DisconnectPopup>();
    const auto* notice = std::ranges::find(notices, reason, &Notice::reason);
    // For a reason that isn't listed, the search ends one past the array, where nothing may be
    // read. One step back is the S2SErrorDisconnected entry.
    if (notice == std::end(notices))
        --notice;
    // The popup may be set up later, so the callback holds copies of the reason, the way back and
    // the pointer to the notice. The pointer stays valid because the table has static storage.
    AddPopupToQueue<DisconnectPopup>(
        "DisconnectPopup", AddMode::ShowAndRemove, {}, [=](DisconnectPopup& popup) {
            popup.Init(notice->title, MessageOf(*notice), notice->button, wayBack, notice->isRed,
                       reason == SocketDisconnected, notice->hasSupport);
            popup.SetSupportOnClickAction(&WebExternalController::OpenHelpHome);
            // The store's dialog may still be open.
            if (const auto purchases = PurchaseController::Instance())
                purchases->PaymentMade.Add(&popup,
                                           [&popup, notice] { popup.SetMessage(MessageOf(*notice)); });
        });
}

// The other device's login has ended this session. Only a new login leads back, also to a running match.
void RummyPopupManager::Reconnect()
{
    if (const auto reconnection = SessionKeeper::Instance(); reconnection && reconnection->loggedIn) {
        Log("Signing in again", Module::Comm);
        reconnection->LeaveForNewLogin();
    } else {
        // Reached without a keeper, or when the session wasn't established again. The login then
        // depends on a subscriber of the event.
        OnLoginAgain.Raise();
    }
    EndAllPopups();
}

void RummyPopupManager::LeaveForAnotherDevice()
{
    Log("Another device has signed in");
    SessionKeeper::Instance()->LeaveForNewLogin();
    EndAllPopups();
}

void RummyPopupManager::EndAllPopups()
{
    EndPopups<GoodsReceivedPopup>();
}

void RummyPopupManager::OnLogin()
{
    // Popups are removed by name here. "DisconnectPopup" is the name that ShowLostSession() queues
    // its notice under, so the two must change together.
    RemovePopups({"RummySettingsPopup", "RummySocialPopup", "RummyPlayerProfilePopup", "MessagePopup",
                  "DisconnectPopup"});
}

}
