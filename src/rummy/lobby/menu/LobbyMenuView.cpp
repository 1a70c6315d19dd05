#include "rummy/lobby/menu/LobbyMenuView.h"

#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/services/WebExternalController.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"
#include "rummy/lobby/menu/SupportLinks.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

REGISTER_COMPONENT(LobbyMenuView)

namespace {

constexpr double SEC_TO_OPEN = 0.1; // The player sees the button spring back first.
constexpr double blockerFadeSeconds = 1;
constexpr auto replaceOpenPopup = PopupManager::AddMode::ShowAndRemove;

}

void LobbyMenuView::Describe(Members<LobbyMenuView>& members)
{
    members.Field("m_support_button", &LobbyMenuView::m_supportButton)
        .Field("promoCodeBtn", &LobbyMenuView::m_promoCodeButton)
        .Field("blocker", &LobbyMenuView::m_blocker)
        .Field("avatar", &LobbyMenuView::m_avatar)
        .Operation("Button_MyProfile", &LobbyMenuView::Button_MyProfile)
        .Operation("Button_Invite", &LobbyMenuView::Button_Invite)
        .Operation("Button_PromoCode", &LobbyMenuView::Button_PromoCode)
        .Operation("Button_RummyApps", &LobbyMenuView::Button_RummyApps)
        .Operation("Button_Help", &LobbyMenuView::Button_Help)
        .Operation("Button_Support", &LobbyMenuView::Button_Support)
        .Operation("Button_Privacy", &LobbyMenuView::Button_Privacy)
        .Operation("OpenSocialButton", &LobbyMenuView::OpenSocialButton);
}

void LobbyMenuView::OnFirstFrame()
{
    BaseMenuView::OnFirstFrame();
    BackgroundController::Instance()->OnGoingToBackground.Add(this, &LobbyMenuView::CloseMenuPanel, false);
}

void LobbyMenuView::OpenMenuPanel(bool immediate)
{
    const auto player = SignedInPlayer();
    if (!player)
        return;
    ReportActivity("OpenMenuPanelPressed");
    ShowBlocker(true);
    HandleAvatar();
    m_promoCodeButton->SetActive(player->GetLevel() >=
                                 LocalDataController::Instance()->GetSettingAsInt("PromoCodeLevel", 100));
    if (!std::exchange(m_supportButtonSet, true))
        m_supportButton->SetActive(player->m_user_type == CommonUser::UserType::Paying);
    BaseMenuView::OpenMenuPanel(immediate);
}

void LobbyMenuView::CloseMenuPanel(bool immediate)
{
    BaseMenuView::CloseMenuPanel(immediate);
    ShowBlocker(false);
}

void LobbyMenuView::ShowBlocker(bool show)
{
    m_blocker->SetTakesInput(show);
    m_blockerFade.Stop();
    m_blockerFade = motion::Fade(m_blocker, show ? 1 : 0, blockerFadeSeconds);
}

void LobbyMenuView::HandleAvatar()
{
    const auto model = SignedInPlayer()->GetMAvatar();
    m_avatar->Object()->SetActive(bool(model));
    m_avatar->SetAvatarModel(model);
}

Routine LobbyMenuView::OpenShortly(void (*open)(), bool closesMenu)
{
    co_await RealSeconds(SEC_TO_OPEN);
    open();
    if (closesMenu)
        CloseMenuPanel(false);
}

void LobbyMenuView::Button_MyProfile()
{
    OpenShortly([] { RummyPopupManager::Instance()->ShowPlayerProfile(replaceOpenPopup, true); }, true);
}

void LobbyMenuView::Button_Invite()
{
    OpenShortly(
        [] {
            RummyPopupManager::Instance()->ShowSocialPopup(replaceOpenPopup,
                                                           RummyPopupManager::SocialTab::Invite);
        },
        true);
}

void LobbyMenuView::Button_PromoCode()
{
    OpenShortly([] { RummyPopupManager::Instance()->ShowRedeemCodePopup(replaceOpenPopup, {}); }, true);
}

void LobbyMenuView::Button_RummyApps()
{
    OpenShortly([] { RummyPopupManager::Instance()->ShowRummyAppsPopup(); }, true);
}

void LobbyMenuView::Button_Help()
{
    OpenShortly(&OpenSupportHome, false);
}

void LobbyMenuView::Button_Support()
{
    LoggerController::Instance()->SendLogDataToServer("SupportButton", "Support Button Clicked");
    OpenShortly(&OpenSupportForm, false);
}

void LobbyMenuView::Button_Privacy()
{
    OpenShortly(&OpenPrivacyPolicy, false);
}

void LobbyMenuView::OpenSocialButton(const std::string& socialButton)
{
    WebExternalController::OpenUrl(DeployedLink(socialButton));
}

}
