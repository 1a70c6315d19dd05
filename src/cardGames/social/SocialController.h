#pragma once

#include "cardGames/rewards/BonusController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/popups/PopupManager.h"
#include "common/social/Invitation.h"
#include "common/social/SocialModel.h"

#include <set>

namespace common {
struct BonusAwarded;
}
namespace cardGames {

enum class SocialTab;

// Runs what friends do for each other: gifts, invitations and referral codes. It keeps the SocialModel
// current, and the social popup shows that model. A request is deleted on the social network only after the
// server has accepted it.
class SocialController final : public Component, public SingleInstance<SocialController> {
    COMPONENT(SocialController)

public:
    using Friends = FacebookController::Friends;
    using Requests = FacebookController::Requests;
    using ClaimDone = Callback<std::shared_ptr<BonusAwarded>>; // null after a failure

    static constexpr int requestExpireMinutes = 1440;
    static constexpr int giftSendIntervalSec = 86400;
    static constexpr int appRequestRefreshSec = 30;

    // Asks for the permission to see the friends if that is missing. Without a tab it opens on waiting gifts.
    void ShowSocialPopup(PopupManager::AddMode addMode, std::optional<SocialTab> startingTab = {});

    // --- following the social network
    void RequestFacebookSocialData();
    void StartAppRequestCheck();
    void StopAppRequestCheck(); // also forgets the friends and their gifts

    // --- gifts
    static SocialModel::Requests WaitingGifts(); // none if the server pays for no gifts
    bool CanSendGift(const std::string& friendId) const;
    void OnSendGift(); // to the selected friends
    // One claim runs at a time; another one fails inside the call.
    void OnCollectAllGifts(ClaimDone claimDone);
    void CollectGiftBonus(const std::shared_ptr<FBRequestData>& gift, ClaimDone claimDone);
    bool GiftBeingClaimed() const { return m_giftBeingClaimed; }
    // Offers a gift in return to those whose gifts were claimed since the last call.
    void PostClaimGifts();

    // --- invitations
    static Invitation PlayersInvitation();
    static SocialModel& Model();
    void OnInvite();
    void ShowNativeInviteWithDefaults();
    void DeleteInviteItem(const std::string& itemKey);
    // The network has told who of the player's friends plays.
    bool AreFriendsKnown() const { return m_areFriendsKnown; }

    // --- the referral code of a friend
    bool CanLookForRedeemCode() const;
    // Queues the popup with the reward before it calls back. A failure shows nothing.
    void ClaimRedeemCode(const std::string& code, bool isFromLink, BonusOutcomeDelegate done);

protected:
    void OnCreated() override;

private:
    void RequestAppFriends();
    void UserAppFriendCallback(Friends friends);
    Routine CheckAppRequests();
    void UserAppRequestCallback(const Requests& requests);
    void CreditInviter(const FBRequestData& invitation);
    void Delete(const FBRequestData& request);
    void SendGifts(const std::vector<std::string>& friendIds, bool isReply = false);
    void ClaimGifts(const Requests& gifts, ClaimDone done);

    Routine m_poll;
    bool m_areFriendsKnown = false;
    std::set<std::string> m_settledRequests;     // a later poll may still list them
    std::set<std::string> m_invitationsUnderWay; // by request id
    std::vector<std::string> m_sendersToThank;
    bool m_giftBeingClaimed = false;
    bool m_redeemClaimedThisSession = false;
};

}
