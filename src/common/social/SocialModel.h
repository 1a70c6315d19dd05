#pragma once

#include "engine/core/Event.h"

#include <cstdint>
#include <string>

namespace common {

struct FacebookData;
struct FBRequestData;

// The player's friends on the social network, and what they sent.
class SocialModel {
public:
    using Friends = std::vector<std::shared_ptr<FacebookData>>;
    using Requests = std::vector<std::shared_ptr<FBRequestData>>;

    const Friends& InvitableFriends() const { return m_invites; }
    void SetInvitableFriends(Friends friends);
    const Friends& AppFriends() const { return m_sendGifts; } // who play, and can get gifts
    void SetAppFriends(Friends friends);

    const Requests& AppRequests() const { return m_receiveGifts; }
    void AddAppRequest(const Requests& requests);
    void RemoveAppRequest(const Requests& requests);
    void RemoveAllAppRequests();

    Event<int32_t, bool> AppRequestsChanged; // their number, and whether some came
    Event<std::string> FBFriendsChanged;
    Event<std::string> FBInvitableFriendsChanged;

private:
    Friends m_invites;
    Friends m_sendGifts;
    Requests m_receiveGifts;
};

}
