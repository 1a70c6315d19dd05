#pragma once

#include "common/base/LowerCase.h"

#include <string>

namespace common {

// The text with which a player invites friends. The body and the link are patterns: {0} is the channel's
// name, {1} the player's id and {2} their referral code. A bad pattern throws.
struct Invitation {
    std::string Body(const std::string& channel) const
    {
        return Format(body, channel, userId, UpperCase(referralCode));
    }
    std::string BodyAndLink(const std::string& channel) const
    {
        return Body(channel) + "\n" + Format(link, channel, userId, referralCode);
    }

    std::string title;
    std::string body;
    std::string link;
    int userId = 0;
    std::string referralCode;
};

}
