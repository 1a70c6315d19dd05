/*
 * Connects invite buttons to the channels that carry the invitation. Init stores the invitation
 * and wires the button; a click then builds the text and gives it to the channel's Send. Most
 * channels turn the text into an address or hand it to the share sheet, while Facebook goes
 * through its controller. ChannelOpens follows only if Send returns true.
 */
#include "common/social/Inviters.h"

#include "common/base/Log.h"
#include "common/platform/notifications/NotificationController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/social/NativeShareManager.h"
#include "engine/device/Machine.h"
#include "engine/net/Address.h"

namespace common {

using engine::device::Machine;

namespace {

// Facebook and GMail aren't in this list, so Init hides a button with either option, as it does
// with None, the default.
bool IsOffered(SocialBase::ChannelOptions option)
{
    using enum SocialBase::ChannelOptions;
    return std::ranges::count(std::array{Whatsapp, Mail, Twitter, Sms, Native, Instagram}, option) > 0;
}

bool Open(const std::string& address)
{
    const bool isOpened = Machine::Instance()->OpenAddress(address);
    // Only the part before the question mark is logged, which keeps the invitation's text out of
    // the log.
    if (!isOpened)
        LogWarning("Can't open " + address.substr(0, address.find('?')));
    return isOpened;
}

}

REGISTER_COMPONENT(InviterBase, m_option)
REGISTER_COMPONENT(FacebookInviter)
REGISTER_COMPONENT(GMailInviter)
REGISTER_COMPONENT(MailInviter)
REGISTER_COMPONENT(NativeInviter)
REGISTER_COMPONENT(SmsInviter)
REGISTER_COMPONENT(TwitterInviter)
REGISTER_COMPONENT(WhatsAppInviter)

void InviterBase::Init(const Invitation& invitation)
{
    m_invitation = invitation;
    Object()->SetActive(IsOffered(m_option));
    const auto button = Get<ui::Button>();
    // The app is looked for only here, so a later login or installation shows after another Init.
    button->SetInteractable(IsAppInstalled());
    // Removing the handler first lets Init run again without one click sending twice.
    button->OnClick.Remove(this, &InviterBase::OnClick);
    button->OnClick.Add(this, &InviterBase::OnClick);
}

void InviterBase::OnClick()
{
    if (Send(BuildInviterBody()))
        ChannelOpens.Raise();
}

bool FacebookInviter::IsAppInstalled() const
{
    return FacebookController::Instance()->IsLoggedIn();
}

bool FacebookInviter::Send(const std::string& text)
{
    // The result is ignored: true means that the request was handed over, not that friends were
    // invited.
    FacebookController::Instance()->SendInviteFriends(m_invitation.userId, text, this, [](const auto&) {});
    return true;
}

bool GMailInviter::Send(const std::string& text)
{
    return Open(NativeShareManager::WebMailAddress(m_invitation.title, text));
}

bool MailInviter::Send(const std::string& text)
{
    const bool isOpening = Open(NativeShareManager::MailAddress(m_invitation.title, text));
    if (isOpening)
        NotificationController::ExpectTripOutside();
    return isOpening;
}

bool NativeInviter::Send(const std::string& text)
{
    // The share manager announces the trip outside itself, so this class doesn't, unlike
    // MailInviter.
    return NativeShareManager::ShowNativeAndroidShare(text);
}

bool SmsInviter::Send(const std::string& text)
{
    return NativeShareManager::ShowNativeAndroidShare(text);
}

bool TwitterInviter::Send(const std::string& text)
{
    return Open(NativeShareManager::TweetAddress(text));
}

bool WhatsAppInviter::IsAppInstalled() const
{
    return Machine::Instance()->IsInstalled("com.whatsapp");
}

bool WhatsAppInviter::Send(const std::string& text)
{
    // Escaping keeps an ampersand or the line break before the link from cutting the text short.
    return Open("whatsapp://send?text=" + engine::net::EscapeValue(text));
}

}
