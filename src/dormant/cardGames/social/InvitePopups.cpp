#include "dormant/cardGames/social/InvitePopups.h"

#include "cardGames/services/WebExternalController.h"
#include "cardGames/social/SocialController.h"
#include "common/services/LocalDataController.h"
#include "common/social/NativeShareManager.h"

namespace cardGames {

REGISTER_COMPONENT(PWF_WEB_InvitePopup, FacebookClicked, MailClicked, GMAilClicked, TwitterClicked)

void PWF_WEB_InvitePopup::FacebookClicked()
{
    SocialController::Instance()->InviteButtonClicked();
    HideThis();
}

void PWF_WEB_InvitePopup::MailClicked()
{
    const Invitation invitation = SocialController::PlayersInvitation();
    Open(NativeShareManager::MailAddress(invitation.title, invitation.BodyAndLink("mail")));
}

void PWF_WEB_InvitePopup::GMAilClicked()
{
    const Invitation invitation = SocialController::PlayersInvitation();
    Open(NativeShareManager::WebMailAddress(invitation.title, invitation.BodyAndLink("gmail")));
}

void PWF_WEB_InvitePopup::TwitterClicked()
{
    Open(NativeShareManager::TweetAddress(SocialController::PlayersInvitation().BodyAndLink("twitter")));
}

void PWF_WEB_InvitePopup::Open(const std::string& address)
{
    WebExternalController::OpenUrl(address);
    HideThis();
}

REGISTER_COMPONENT(PlayWithFriendsInfoPopup, Button_HowItWorksClicked)

void PlayWithFriendsInfoPopup::OnFirstFrame()
{
    PopupBase::OnFirstFrame();
    m_url = LocalDataController::Instance()->GetSetting("PWF_HowItWorks_Video_URL", "");
    Need("Content/HowItWorks")->SetActive(!m_url.empty());
}

void PlayWithFriendsInfoPopup::Button_HowItWorksClicked()
{
    WebExternalController::OpenUrl(m_url);
}

}
