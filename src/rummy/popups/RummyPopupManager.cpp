#include "rummy/popups/RummyPopupManager.h"

#include "cardGames/account/DeleteAccountPopup.h"
#include "cardGames/rewards/DailyBonusPopup.h"
#include "cardGames/services/WebExternalController.h"
#include "cardGames/store/SuccessfulDepositpopup.h"
#include "cardGames/table/TableBannerView.h"
#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "common/popups/DisconnectPopup.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/scene/Members.h"
#include "rummy/lobby/OverlayTableUnlocked.h"
#include "rummy/match/GameController.h"
#include "rummy/match/SearchingForPlayerPopup.h"
#include "rummy/match/StarsQuitPopup.h"
#include "rummy/match/TableViews.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/profile/RummyPlayerProfilePopup.h"
#include "rummy/rewards/RummyRedeemCodePopup.h"
#include "rummy/social/RummyAppsPopup.h"
#include "rummy/startup/PlatformsReconnectPopup.h"
#include "rummy/tutorial/GameRulesPopup.h"
#include "rummy/tutorial/HowToPlayPopup.h"

namespace rummy {

REGISTER_COMPONENT(RummyPopupManager, ShowCashierIMSPopup, ShowCashierIMSPopup_Gems, ShowAvatarSelectionPopup,
                   ShowSocialPopup_ForDefaultBanner, ShowDailyPopupFromCm)

// --- the match

void RummyPopupManager::ShowGinSearchingForPlayers()
{
    Show<SearchingForPlayerPopup>(AddMode::ShowAndRemove);
}

void RummyPopupManager::ShowStarsQuitPopup(Mode mode, int64_t totalLoss, Action stay, Action quit)
{
    Show<StarsQuitPopup>(mode, {}, totalLoss, stay, quit);
}

void RummyPopupManager::ShowHowToPlayPopup()
{
    // The guide teaches gin, whose rules would mislead at a Rummy 51 table.
    if (TableViews::Rummy51())
        return ShowGameRules(AddMode::ShowAndRemove);
    Show<HowToPlayPopup>(AddMode::ShowAndRemove);
}

void RummyPopupManager::ShowGameRules(Mode mode)
{
    Show<GameRulesPopup>(mode);
}

// --- players

void RummyPopupManager::ShowPlayerProfile(Mode mode, bool editable)
{
    Show<RummyPlayerProfilePopup>(mode, {}, std::shared_ptr<RummyUser>(), editable);
}

void RummyPopupManager::ShowOpponentProfile(const std::shared_ptr<RummyUser>& user)
{
    Show<RummyPlayerProfilePopup>(AddMode::ShowAndRemove, {}, user, true);
}

bool RummyPopupManager::CanChangeDeck() const
{
    const auto models = RummyModelManager::Instance();
    const auto hand = TableViews::Hand();
    return !IsBadTableState(models ? models->GetTable() : nullptr) &&
           (!hand || hand->HandArrangementAllowed());
}

void RummyPopupManager::ShowCardDeckSelectionPopup(Mode mode, const Deck& newDeck)
{
    if (newDeck || CanChangeDeck())
        CardGamesPopupManager::ShowCardDeckSelectionPopup(mode, newDeck);
}

bool RummyPopupManager::IsBadTableState(const std::shared_ptr<RummyTable>& table)
{
    if (!table)
        return false;
    switch (table->State()) {
    case RummyGameState::Initial:
    case RummyGameState::Deal:
    case RummyGameState::EndRound:
    case RummyGameState::EndGame:
        return true;
    default:
        return false;
    }
}

void RummyPopupManager::ShowDeleteAccountPopup(Mode mode)
{
    Show<DeleteAccountPopup>(mode);
}

void RummyPopupManager::ShowReconnectToPlatformsPopup(SignInProvider provider)
{
    Show<PlatformsReconnectPopup>(AddMode::ShowAndKeep, {}, provider);
}

// --- the lobby

void RummyPopupManager::ShowTableUnlockedOverlay(
    const std::vector<std::shared_ptr<RummySitAndGoMatch>>& tables, Closed closed)
{
    Show<OverlayTableUnlocked>(AddMode::DontShowIfPopupShown, closed, tables);
}

void RummyPopupManager::ShowDailyPopup(Mode mode, Closed closed)
{
    Show<DailyBonusPopup>(mode, closed);
}

void RummyPopupManager::ShowRummyRedeemCodeBonusPopup(const Award& award, Mode mode, Closed closed)
{
    Show<RummyRedeemCodeBonusPopup>(mode, closed, award);
}

void RummyPopupManager::ShowQuestStageRewardPopup(const Goods& main, const Goods& secondary, Mode mode,
                                                  Closed closed)
{
    const auto strip = TableBannerView::Instance();
    if (const auto panel = strip ? strip->PanelOf<MetaPanel>(MetaFeatures::Quest) : nullptr)
        panel->HideUnclaimedNotification();
    CardGamesPopupManager::ShowQuestStageRewardPopup(main, secondary, mode, closed);
}

void RummyPopupManager::ShowRummyGiftCalendar(int planId)
{
    Show("IMSGiftCalendarPopup", AddMode::DontShowIfPopupShown, {}, planId);
}

void RummyPopupManager::ShowRummyAppsPopup()
{
    Show<RummyAppsPopup>(AddMode::ShowAndKeep);
}

void RummyPopupManager::ShowSuccessfulDeposit(int64_t coins)
{
    AddPopupToQueue<SuccessfulDepositpopup>(
        "SuccessfulDepositpopup", AddMode::ShowAndRemove, {},
        [coins](SuccessfulDepositpopup& popup) { popup.SetAmount(coins); });
}

// --- lost sessions

namespace {

constexpr char PlayingElsewhere[] =
    "Looks like you've started playing elsewhere.\nPlease reconnect if you'd like to play here instead.";
constexpr char Offline[] = "You were disconnected from the internet, fix the connection and click connect.";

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
constexpr Notice Notices[] = {
    {ConnectedFromAnotherDevice, "Disconnected", "You have connected from another device", "Reconnect", true},
    {SGD_FullMaintenance, "Maintenance Break",
     "Sorry, the servers are under maintenance.\nPlease try again in a few minutes.", "Try again"},
    {SessionTimeOut, "Disconnected", PlayingElsewhere, "Reconnect", true},
    {SocketDisconnected, "Disconnected", Offline, "Connect"},
    {SocketDisconnectedWhileSearchingGame, "Disconnected", Offline, "Connect"},
    {S2SErrorDisconnected, "Error",
     "Sorry, something went wrong.\nPlease re-enter the app.\nIf the problem continues, please contact "
     "support.",
     "Relogin", false, true},
};

}

void RummyPopupManager::ShowForceDisconnectedPopup(Reason reason)
{
    if (const auto game = GameController::Instance(); game && reason == SGD_FullMaintenance)
        game->LoggedIn = false;
    if (reason == ConnectedFromAnotherDevice)
        ShowLostSession(reason, {this, &RummyPopupManager::Reconnect});
    else if (reason == SocketDisconnected)
        ShowLostSession(reason, Unowned([] { GameServerManager::Instance()->TryReconnecting(); }));
    else
        ShowLostSession(reason, {this, [this] { OnLoginAgain.Raise(); }});
}

void RummyPopupManager::ShowConnectedOnAnotherDevicePopup()
{
    ShowLostSession(SessionTimeOut, {this, &RummyPopupManager::LeaveForAnotherDevice});
}

void RummyPopupManager::ShowLostSession(Reason reason, Action wayBack)
{
    const auto* notice = std::ranges::find(Notices, reason, &Notice::reason);
    if (notice == std::end(Notices))
        --notice;
    const auto openHelp = [] { WebExternalController::OpenHelpPage(Deployment::Current().helpUrl); };
    AddPopupToQueue<DisconnectPopup>(
        "DisconnectPopup", AddMode::ShowAndRemove, {}, [=](DisconnectPopup& popup) {
            popup.Init(notice->title, notice->message, notice->button, wayBack, notice->isRed,
                       reason == SocketDisconnected, notice->hasSupport);
            popup.SetSupportOnClickAction(openHelp);
        });
}

void RummyPopupManager::Reconnect()
{
    if (const auto game = GameController::Instance(); game && game->LoggedIn) {
        Log("InitForceDisconnect", Module::Comm);
        game->StartReconnectFlow();
    } else {
        OnLoginAgain.Raise();
    }
    HidePopup();
}

void RummyPopupManager::LeaveForAnotherDevice()
{
    Log("Disconnected due to Hybrid Login");
    GameController::Instance()->LeaveForNewLogin();
    HidePopup();
}

void RummyPopupManager::OnLogin()
{
    RemovePopups({"RummySettingsPopup", "RummySocialPopup", "RummyPlayerProfilePopup", "MessagePopup"});
}

}
