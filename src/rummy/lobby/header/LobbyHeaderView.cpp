/*
 * Fills the header from the signed-in player and keeps it current through events. OnFirstFrame
 * subscribes to popups, feature data and marketing events, while AddUserEventListener covers the
 * player's own events and does nothing until somebody has signed in. Several of these events end
 * in ShowHeaderGems, which works out the visibility from the current state, so their order does
 * not matter. At the end of a match LoadProgress fills the level and avatar from the values passed
 * in instead of the signed-in player.
 */
#include "rummy/lobby/header/LobbyHeaderView.h"

#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/ProgressView.h"
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/marketing/IMSController.h"
#include "common/services/StateController.h"
#include "engine/ui/Canvas.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/profile/RummyPlayerProfilePopup.h"

namespace rummy {

REGISTER_COMPONENT(LobbyHeaderView, m_isEndGameHeader, m_avatarContainer, m_headerAvatar,
                   m_newAvatarNotification, m_progressView, m_balanceCoinTextbox, m_headerGems,
                   m_headerGemsTarget, m_endGameButton, m_wordmark, m_h1Banner, m_signedInIndicator,
                   m_signedInText, OnBuyCoins, OnBuyGems, OnAvatarTriggerClick, UpdateHeaderBanners,
                   OnCorvaneBecameVisible)

namespace {

using AddMode = PopupManager::AddMode;

constexpr int orderOverBanners = 40;
constexpr double signedInNoticeSeconds = 5;
constexpr double fadeSeconds = 0.4;

// Either the mini game setting or a single feature is enough. A feature counts only if it both
// spends gems and is open to this player, so one that is still locked does not bring the gems up.
bool CountsGems()
{
    const auto spendsGems = [](const Ref<Feature>& feature) {
        return feature->About().spendsGems && feature->IsOpenToPlayer();
    };
    return IMSController::Instance()->GetMiniGamePoZone() || std::ranges::any_of(Feature::All(), spendsGems);
}

}

void LobbyHeaderView::OnFirstFrame()
{
    const auto popups = CardGamesPopupManager::Instance();
    popups->OnLastPopupClosed.Add(this, &LobbyHeaderView::ShowHeaderGems);
    // A feature may open or lock when its data arrives, which can change the result of CountsGems.
    for (const auto& feature : Feature::All())
        feature->OnData.Add(this, &LobbyHeaderView::ShowHeaderGems);
    // Prizes of these three kinds have no counter of their own in the header, so they are given
    // the avatar as their place. The callback reads the member when it is called, not now.
    for (const auto kind : {GoodsListType::Items, GoodsListType::Decks, GoodsListType::Vouchers})
        PrizeFlight::places.Add(this, kind, [this] { return m_avatarContainer; });

    IMSController::Instance()->IMSEventDataChanged.Add(this, &LobbyHeaderView::ShowBuyButtonsByIMS);
    IMSController::Instance()->IMSEventDataChanged.Add(this, &LobbyHeaderView::ShowHeaderGems);
    // The event reports only later changes, so the present state is applied once by hand.
    ShowBuyButtonsByIMS();
    // During a game a click on the avatar opens no profile, so the button shows no reaction
    // either.
    if (IsGameSceneActive())
        m_avatarContainer->Get<ui::Button>()->SetLook(ui::StateLook::None);
    AddUserEventListener();
}

// May be called repeatedly, for example after another sign-in. Each handler is removed before it
// is added, so one change of the balance or the avatar does not run it twice.
void LobbyHeaderView::AddUserEventListener()
{
    const auto player = SignedInPlayer();
    if (!player)
        return;
    player->OnGemBalanceChange.Remove(this, &LobbyHeaderView::ShowHeaderGems);
    player->OnGemBalanceChange.Add(this, &LobbyHeaderView::ShowHeaderGems);
    if (const auto& avatar = player->GetMAvatar()) {
        avatar->OnModelChanged.Remove(this, &LobbyHeaderView::UpdateProgressBarAvatar);
        avatar->OnModelChanged.Add(this, &LobbyHeaderView::UpdateProgressBarAvatar);
    }
}

// --- The player and the balances

void LobbyHeaderView::RefreshHeaderBalance()
{
    ShowHeaderGems();
    RefreshDataFromModel();
}

void LobbyHeaderView::RefreshDataFromModel()
{
    UpdateFunds();
    UpdatePlayerSection();
}

void LobbyHeaderView::UpdateFunds()
{
    m_balanceCoinTextbox->ShowBalance();
}

// Needs no signed-in player for the tint and the progress bar. The avatar, name and badge keep
// what they showed before when there is no player or the player has no avatar.
void LobbyHeaderView::UpdatePlayerSection()
{
    // The green header reminds a tester that this is somebody else's account.
    Get<ui::Image>()->SetColour(StateController::Instance()->IsOtherPlayer() ? Colour{0, 1, 0, 1} : Colour());
    m_progressView->ShowInitialData();
    if (const auto player = SignedInPlayer(); player && player->GetMAvatar()) {
        m_headerAvatar->SetAvatarModel(player->GetMAvatar());
        // The handler of the avatar's change event is called directly to fill in the name and the
        // badge. It ignores its second argument.
        UpdateProgressBarAvatar(*player->GetMAvatar(), false);
    }
}

void LobbyHeaderView::UpdateProgressBarAvatar(const MAvatarModel& mavatarModel, bool)
{
    // The avatar's view follows the model by itself.
    m_progressView->SetUserNameText(mavatarModel.nickName);
    m_newAvatarNotification->SetNotification(mavatarModel.newItemCount);
}

void LobbyHeaderView::ShowHeaderGems()
{
    m_headerGems->SetActive(SignedInPlayer() && CountsGems());
}

// --- Marketing

void LobbyHeaderView::ShowBuyButtonsByIMS()
{
    // Both conditions must hold: the lobby's own header keeps this button hidden even when there
    // is a banner at "E1".
    m_endGameButton->SetActive(m_isEndGameHeader && HasBannerAt("E1"));
}

void LobbyHeaderView::UpdateHeaderBanners()
{
    // Once the holder is gone, no banner comes back to this header.
    const bool showsBanner = m_h1Banner && HasBannerAt("H1");
    // The wordmark and the banner share one place, so exactly one of them is meant to show. With a
    // holder but no banner at "H1", the wordmark appears and the holder is destroyed.
    m_wordmark->SetActive(!showsBanner);
    if (!showsBanner)
        engine::Destroy(m_h1Banner);
}

void LobbyHeaderView::RemoveBanner()
{
    engine::Destroy(m_h1Banner);
    UpdateHeaderBanners();
}

// The order matters only while the override is on. With false it is ignored and the canvas keeps
// its last order.
void LobbyHeaderView::OverrideSortingLayer(bool overrideSorting, int order)
{
    const auto canvas = Get<ui::Canvas>();
    canvas->SetOverrides(overrideSorting);
    if (overrideSorting)
        canvas->SetOrder(order);
}

void LobbyHeaderView::OnCorvaneBecameVisible(bool visible)
{
    OverrideSortingLayer(visible, orderOverBanners);
}

// --- The notice after a sign-in

void LobbyHeaderView::ShowSignedInIndicatorState()
{
    m_signedInText->SetText("You're signed in with " + StateController::Instance()->GetSignedInProvider());
    const auto popups = PopupManager::Instance();
    // Drops a wait left over from an earlier call, so that two calls during one popup lead to a
    // single notice.
    popups->OnLastPopupClosed.Remove(this, &LobbyHeaderView::ShowIndicatorAfterPopups);
    if (popups->IsPopupShown())
        popups->OnLastPopupClosed.Add(this, &LobbyHeaderView::ShowIndicatorAfterPopups);
    else
        ShowIndicatorAfterPopups();
}

void LobbyHeaderView::ShowIndicatorAfterPopups()
{
    // The notice belongs to one sign-in. Without this removal it would come back each time the
    // last popup closes.
    PopupManager::Instance()->OnLastPopupClosed.Remove(this, &LobbyHeaderView::ShowIndicatorAfterPopups);
    m_signedInIndicator->SetActive(true);
    // The routine is kept in a member while it waits out the 5 seconds.
    m_hideIndicator = HideSignedInIndicator();
}

Routine LobbyHeaderView::HideSignedInIndicator()
{
    co_await Seconds(signedInNoticeSeconds);
    m_signedInIndicator->SetActive(false);
}

// --- Buttons

void LobbyHeaderView::OnBuyCoins()
{
    IMSCashierPopup::Open(AddMode::ShowAndRemove);
}

void LobbyHeaderView::OnBuyGems()
{
    IMSCashierPopup::Open(AddMode::ShowAndRemove, true);
}

void LobbyHeaderView::OnAvatarTriggerClick()
{
    // The click is reported during a game too, although the profile opens only outside one.
    ReportActivity("AvatarClicked");
    if (!IsGameSceneActive())
        PopupManager::Instance()->Show<RummyPlayerProfilePopup>(AddMode::ShowAndRemove, {}, true);
}

// --- The end of a match

Ref<IProgressView> LobbyHeaderView::ProgressBar() const
{
    return m_progressView;
}

void LobbyHeaderView::LoadProgress(const LastProgress& lastProgress, const MAvatarModel& clientAvatarModel)
{
    // The view takes a shared model but only a reference came in, so it gets a copy. Later changes
    // to the caller's model do not reach this avatar.
    m_headerAvatar->SetAvatarModel(std::make_shared<MAvatarModel>(clientAvatarModel));
    m_progressView->ShowInitialData(lastProgress.xp, lastProgress.levelXP, lastProgress.level);
    ShowHeaderGems();
}

// Fades in whenever show is true. Hiding with isSkip set does nothing at all: the header stays as
// it is, while hiding without it fades to 0 in 0.4 seconds.
void LobbyHeaderView::ShowTop(bool show, bool isSkip)
{
    if (show || !isSkip)
        motion::Fade(Get<ui::CanvasGroup>(), show ? 1 : 0, fadeSeconds);
}

}
