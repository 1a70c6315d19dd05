#pragma once

#include "engine/core/Enum.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

namespace common {

struct SocialBase {
    using SocialClickDelegate = std::function<void()>;
    enum class ChannelOptions : int32_t {
        TestCropping = -1,
        None = 0,
        Facebook = 1,
        Whatsapp = 2,
        Messenger = 4,
        Mail = 8,
        Twitter = 16,
        Sms = 32,
        Native = 64,
        GMail = 128,
        Instagram = 256,
        Snapchat = 512,
    };
};
ENUM_NAMES(SocialBase::ChannelOptions, TestCropping, None, Facebook, Whatsapp, Messenger, Mail, Twitter, Sms,
           Native, GMail, Instagram, Snapchat)

// A button that shares through one social channel. It is usable once it is configured, if the channel's app
// is installed.
class SharerBase : public Component, public SocialBase {
    COMPONENT(SharerBase)

public:
    virtual void Config(const std::string& userID, SocialClickDelegate onStartClick,
                        SocialClickDelegate onEndClick, const std::string& refCode) = 0;
    virtual ChannelOptions SocialChannel() const = 0;
};

}
