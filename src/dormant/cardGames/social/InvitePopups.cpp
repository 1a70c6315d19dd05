/*
 * Handles the clicks of two popups about playing with friends. In the first, three of the four
 * ways build an address from the player's invitation and pass it to Open, which also closes the
 * popup. The second reads the address of a video once and keeps it for the click.
 */
#include "dormant/cardGames/social/InvitePopups.h"

#include "cardGames/services/WebExternalController.h"
#include "cardGames/social/SocialController.h"
#include "common/services/LocalDataController.h"
#include "common/social/NativeShareManager.h"

namespace cardGames {

REGISTER_COMPONENT(PWFWebInvitePopup, OnFacebookClick, OnMailClick, OnGmailClick, OnTwitterClick)

void PWFWebInvitePopup::OnFacebookClick()
{
    // This way needs no address, so it bypasses Open and must close the popup itself.
    SocialController::Instance()->OnInvite();
    HideThis();
}

void PWFWebInvitePopup::OnMailClick()
{
    const Invitation invitation = SocialController::PlayersInvitation();
    // The word given to BodyAndLink differs for each way of inviting.
    Open(NativeShareManager::MailAddress(invitation.title, invitation.BodyAndLink("mail")));
}

void PWFWebInvitePopup::OnGmailClick()
{
    const Invitation invitation = SocialController::PlayersInvitation();
    Open(NativeShareManager::WebMailAddress(invitation.title, invitation.BodyAndLink("gmail")));
}

void PWFWebInvitePopup::OnTwitterClick()
{
    Open(NativeShareManager::TweetAddress(SocialController::PlayersInvitation().BodyAndLink("twitter")));
}

void PWFWebInvitePopup::Open(const std::string& address)
{
    WebExternalController::OpenUrl(address);
    HideThis();
}

REGISTER_COMPONENT(PlayWithFriendsInfoPopup, OnHowItWorksClick)

void PlayWithFriendsInfoPopup::OnFirstFrame()
{
    PopupBase::OnFirstFrame();
    m_url = LocalDataController::Instance()->GetSetting("PWF_HowItWorks_Video_URL", "");
    // Without an address in the settings, the part with the video is hidden, so its click cannot
    // be reached there.
    Need("Content/HowItWorks")->SetActive(!m_url.empty());
}

void PlayWithFriendsInfoPopup::OnHowItWorksClick()
{
    WebExternalController::OpenUrl(m_url);
}

}
