/*
 * Prepares the menu each time it opens and turns its entries into popups or web pages.
 * OpenMenuPanel brings the avatar, links and buttons up to date before the base class opens the
 * panel, so nothing changes in view. Most entries go through OpenShortly, which waits briefly,
 * opens the target and then closes the menu if asked to.
 */
#include "rummy/lobby/menu/LobbyMenuView.h"

#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/rewards/RedeemCodePopup.h"
#include "cardGames/services/WebExternalController.h"
#include "cardGames/social/SocialPopup.h"
#include "common/popups/PopupManager.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "engine/ui/Input.h"
#include "rummy/lobby/menu/RummyAppsPopup.h"
#include "rummy/lobby/menu/SupportLinks.h"
#include "rummy/profile/RummyPlayerProfilePopup.h"

namespace rummy {

REGISTER_COMPONENT(LobbyMenuView, m_supportButton, m_promoCodeBtn, m_blocker, m_avatar, OnProfileClick,
                   OnInvite, OnPromoCodeClick, OnRummyAppsClick, OnHelpClick, OnSupportClick, OnPrivacyClick,
                   OpenSocialButton)

namespace {

constexpr double secToOpen = 0.1; // The player sees the button spring back first.
constexpr double blockerFadeSeconds = 1;
constexpr auto replaceOpenPopup = PopupManager::AddMode::ShowAndRemove;

}

void LobbyMenuView::OnFirstFrame()
{
    BaseMenuView::OnFirstFrame();
    // The false is bound as the argument of CloseMenuPanel, so the menu closes without the
    // immediate flag.
    BackgroundController::Instance()->OnGoingToBackground.Add(this, &LobbyMenuView::CloseMenuPanel, false);
    // Another player may be of another type, so the next opening decides again about the support
    // button.
    LobbyLife::PlayerChanged.Add(this, [this] { m_supportButtonSet = false; });
}

// Does nothing without a signed-in player. HandleAvatar relies on this check, as it uses the
// player without one of its own.
void LobbyMenuView::OpenMenuPanel(bool immediate)
{
    const auto player = SignedInPlayer();
    if (!player)
        return;
    ReportActivity("OpenMenuPanelPressed");
    ShowBlocker(true);
    HandleAvatar();
    HideDeadLinks();
    // The level is compared at each opening, so the entry appears once the player has reached it.
    // With the fallback of 100, level 99 hides it and level 100 shows it.
    m_promoCodeBtn->SetActive(player->GetLevel() >=
                              LocalDataController::Instance()->GetSettingAsInt("PromoCodeLevel", 100));
    // The exchange returns the old flag and sets it, so this runs at the first opening for each
    // player. A change of the user type after that does not show until PlayerChanged clears the
    // flag.
    if (!std::exchange(m_supportButtonSet, true))
        m_supportButton->SetActive(player->userType == CommonUser::UserType::Paying);
    BaseMenuView::OpenMenuPanel(immediate);
}

void LobbyMenuView::CloseMenuPanel(bool immediate)
{
    BaseMenuView::CloseMenuPanel(immediate);
    ShowBlocker(false);
}

void LobbyMenuView::ShowBlocker(bool show)
{
    // Input switches at once, while the picture takes a second to fade. A closing menu thus frees
    // the lobby right away.
    m_blocker->SetTakesInput(show);
    // A quick reopening would otherwise leave two fades pulling the blocker in opposite
    // directions.
    m_blockerFade.Stop();
    m_blockerFade = motion::Fade(m_blocker, show ? 1 : 0, blockerFadeSeconds);
}

void LobbyMenuView::HandleAvatar()
{
    const auto model = SignedInPlayer()->GetMAvatar();
    m_avatar->Object()->SetActive(bool(model));
    m_avatar->SetAvatarModel(model);
}

// The deployment need not name all pages.
void LobbyMenuView::HideDeadLinks()
{
    bool hasLinks = false;
    // Each child's object name doubles as the key of its link, so renaming one in the scene breaks
    // the lookup. With no link left, the "Follow" part is hidden as well.
    for (const auto& link : Need("Social")->Children()) {
        const bool isDeployed = !DeployedLink(link->Name()).empty();
        link->SetActive(isDeployed);
        hasLinks |= isDeployed;
    }
    Need("Follow")->SetActive(hasLinks);
    Need("Entries/MoreGames")->SetActive(RummyAppsPopup::HasGames());
}

// Takes a plain function pointer, so the lambdas passed in cannot capture anything. The menu
// closes only after the target has been opened.
Routine LobbyMenuView::OpenShortly(void (*open)(), bool closesMenu)
{
    ui::Input::IgnoreHastyPresses(); // A double click opens it once.
    co_await RealSeconds(secToOpen);
    open();
    if (closesMenu)
        CloseMenuPanel(false);
}

void LobbyMenuView::OnProfileClick()
{
    OpenShortly([] { PopupManager::Instance()->Show<RummyPlayerProfilePopup>(replaceOpenPopup, {}, true); },
                true);
}

void LobbyMenuView::OnInvite()
{
    OpenShortly([] { PopupManager::Instance()->Show<SocialPopup>(replaceOpenPopup, {}, SocialTab::Invite); },
                true);
}

void LobbyMenuView::OnPromoCodeClick()
{
    OpenShortly([] { PopupManager::Instance()->Show<RedeemCodePopup>(replaceOpenPopup); }, true);
}

void LobbyMenuView::OnRummyAppsClick()
{
    // Unlike the other entries, this one adds its popup with ShowAndKeep.
    OpenShortly([] { PopupManager::Instance()->Show<RummyAppsPopup>(PopupManager::AddMode::ShowAndKeep); },
                true);
}

void LobbyMenuView::OnHelpClick()
{
    OpenShortly(&WebExternalController::OpenHelpHome, false);
}

void LobbyMenuView::OnSupportClick()
{
    // The click is logged before the wait, not when the form opens.
    LoggerController::Instance()->SendLogDataToServer("SupportButton", "Support Button Clicked");
    OpenShortly(&OpenSupportForm, false);
}

void LobbyMenuView::OnPrivacyClick()
{
    OpenShortly(&OpenPrivacyPolicy, false);
}

// Opens at once, without the delay of OpenShortly. The text must be a link's name as used in
// HideDeadLinks.
void LobbyMenuView::OpenSocialButton(const std::string& socialButton)
{
    WebExternalController::OpenUrl(DeployedLink(socialButton));
}

}
