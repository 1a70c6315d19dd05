// The buttons that send the player's invitation, one class for each channel.
#pragma once

#include "common/social/Invitation.h"
#include "common/social/SharerBase.h"

namespace common {

// The base of invite buttons. It is added to a button's object, and does nothing before Init.
class InviterBase : public Component {
    COMPONENT(InviterBase)

public:
    // Shows the button if the channel is one that the invite view offers, and enables it if its app is there.
    void Init(const Invitation& invitation);
    void OnClick();
    std::string BuildInviterBody() const { return m_invitation.BodyAndLink(ChannelName()); }

    virtual std::string ChannelName() const = 0;
    virtual bool IsAppInstalled() const { return true; }

    Event<> ChannelOpens; // in another program, which takes a moment

protected:
    // Returns whether another program opens.
    virtual bool Send(const std::string& text) = 0;

    Invitation m_invitation;

private:
    SocialBase::ChannelOptions m_option = SocialBase::ChannelOptions::None;
};

class FacebookInviter final : public InviterBase {
    COMPONENT(FacebookInviter)

    std::string ChannelName() const override { return "facebook"; }
    bool IsAppInstalled() const override;
    bool Send(const std::string& text) override;
};

class GMailInviter final : public InviterBase {
    COMPONENT(GMailInviter)

    std::string ChannelName() const override { return "gmail"; }
    bool Send(const std::string& text) override;
};

class MailInviter final : public InviterBase {
    COMPONENT(MailInviter)

    std::string ChannelName() const override { return "mail"; }
    bool Send(const std::string& text) override;
};

class NativeInviter final : public InviterBase {
    COMPONENT(NativeInviter)

    std::string ChannelName() const override { return "native"; }
    bool Send(const std::string& text) override;
};

// A desktop sends no text messages, so the text is shared like any other.
class SmsInviter final : public InviterBase {
    COMPONENT(SmsInviter)

    std::string ChannelName() const override { return "sms"; }
    bool Send(const std::string& text) override;
};

class TwitterInviter final : public InviterBase {
    COMPONENT(TwitterInviter)

    std::string ChannelName() const override { return "twitter"; }
    bool Send(const std::string& text) override;
};

class WhatsAppInviter final : public InviterBase {
    COMPONENT(WhatsAppInviter)

    std::string ChannelName() const override { return "whatsapp"; }
    bool IsAppInstalled() const override;
    bool Send(const std::string& text) override;
};

}
