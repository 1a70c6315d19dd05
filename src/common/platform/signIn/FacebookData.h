#pragma once

#include <string>

namespace common {

// A user of the social network. Every text may be empty.
struct FacebookData {
    std::string FullName() const
    {
        return firstName + " " + (middleName.empty() ? "" : middleName + " ") + lastName;
    }

    std::string userId;
    std::string firstName{};
    std::string lastName{};
    std::string middleName{};
    std::string email{};
    std::string gender{};   // one upper-case letter
    std::string imageUrl{}; // only of friends who can be invited
    bool selected = false;  // in a list of friends
};

// A request that another user has sent: a gift or an invitation.
struct FBRequestData {
    static constexpr const char* giftType = "G";
    static constexpr const char* inviteType = "I";

    std::string senderId;
    std::string senderName{};
    Json data{}; // "type", and in an invitation the sender's "userId" in the game; missing if unreadable
    std::string message{};
    DateTime createTime{};
    std::string requestId{};
};

}
