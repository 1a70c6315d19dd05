/*
 * Keeps the friend lists and the received requests, and raises the matching event after each
 * change, so a listener that reads the model already finds the new content.
 */
#include "common/social/SocialModel.h"

namespace common {

void SocialModel::SetInvitableFriends(Friends friends)
{
    m_invites = std::move(friends);
    FBInvitableFriendsChanged.Raise("");
}

void SocialModel::SetAppFriends(Friends friends)
{
    m_sendGifts = std::move(friends);
    FBFriendsChanged.Raise("");
}

void SocialModel::AddAppRequest(const Requests& requests)
{
    m_receiveGifts.insert(m_receiveGifts.end(), requests.begin(), requests.end());
    AppRequestsChanged.Raise(int32_t(m_receiveGifts.size()), true);
}

void SocialModel::RemoveAppRequest(const Requests& requests)
{
    // The requests are shared pointers, so a match means the same object and not equal content.
    std::erase_if(m_receiveGifts,
                  [&](const auto& held) { return std::ranges::find(requests, held) != requests.end(); });
    AppRequestsChanged.Raise(int32_t(m_receiveGifts.size()), false);
}

void SocialModel::RemoveAllAppRequests()
{
    m_receiveGifts.clear();
    AppRequestsChanged.Raise(0, false);
}

}
