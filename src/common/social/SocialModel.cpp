#include "common/social/SocialModel.h"

namespace common {

void SocialModel::SetInvitableFriends(Friends friends)
{
    m_invites = std::move(friends);
    FBInvitableFriendsChanged("");
}

void SocialModel::SetAppFriends(Friends friends)
{
    m_send_gifts = std::move(friends);
    FBFriendsChanged("");
}

void SocialModel::AddAppRequest(const Requests& requests)
{
    m_receive_gifts.insert(m_receive_gifts.end(), requests.begin(), requests.end());
    AppRequestsChanged(int32_t(m_receive_gifts.size()), true);
}

void SocialModel::RemoveAppRequest(const std::shared_ptr<FBRequestData>& request)
{
    const auto found = std::ranges::find(m_receive_gifts, request);
    if (found != m_receive_gifts.end())
        m_receive_gifts.erase(found);
    AppRequestsChanged(int32_t(m_receive_gifts.size()), false);
}

void SocialModel::RemoveAllAppRequests()
{
    m_receive_gifts.clear();
    AppRequestsChanged(0, false);
}

}
