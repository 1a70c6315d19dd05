#pragma once

#include <string>

namespace common {

// A user of the social network. Every text may be empty.
struct FacebookData {
    std::string FullName() const
    {
        return First_name + " " + (Middle_name.empty() ? "" : Middle_name + " ") + Last_name;
    }

    std::string User_id;
    std::string First_name{};
    std::string Last_name{};
    std::string Middle_name{};
    std::string Email{};
    std::string Gender{};    // one upper-case letter
    std::string Image_url{}; // only of friends who can be invited
    bool Selected = false;   // in a list of friends
};

// A request that another user has sent: a gift or an invitation.
struct FBRequestData {
    static constexpr const char* GIFT_TYPE = "G";
    static constexpr const char* INVITE_TYPE = "I";

    std::string Sender_id;
    std::string Sender_name{};
    Json Data{}; // "type", and in an invitation the sender's "userId" in the game; missing if unreadable
    std::string Message{};
    DateTime Create_time{};
    std::string RequestId{};
};

}
