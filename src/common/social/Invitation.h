#pragma once

#include "common/base/LowerCase.h"

#include <array>
#include <string>

namespace common {

// The text with which a player invites friends. In the body and the link, {0} is the channel's name, {1} the
// player's id and {2} their referral code. Other braces are text.
struct Invitation {
    std::string Body(const std::string& channel) const
    {
        return Fill(body, {channel, std::to_string(userId), UpperCase(referralCode)});
    }
    std::string BodyAndLink(const std::string& channel) const
    {
        return Body(channel) + "\n" + Fill(link, {channel, std::to_string(userId), referralCode});
    }

    std::string title;
    std::string body;
    std::string link;
    int userId = 0;
    std::string referralCode;

private:
    static std::string Fill(std::string text, const std::array<std::string, 3>& values)
    {
        for (size_t index = 0; index < values.size(); ++index) {
            const std::string mark = "{" + std::to_string(index) + "}";
            for (size_t at = 0; (at = text.find(mark, at)) != text.npos; at += values[index].size())
                text.replace(at, mark.size(), values[index]);
        }
        return text;
    }
};

}
