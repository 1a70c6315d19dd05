#pragma once

#include "common/platform/signIn/FacebookData.h"
#include "engine/device/SocialNetwork.h"

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace common {

// The game's one point of contact with the social network: sign-in, friends, requests, sharing and payments.
// Every callback runs exactly once unless its owner is gone. Failures are logged and never shown.
class FacebookController : public Component,
                           public SingleInstance<FacebookController, engine::InstancePolicy::FirstStays> {
    COMPONENT(FacebookController)

public:
    struct Permissions {
        static constexpr const char* userFriends = "user_friends";
    };
    using Friends = std::vector<std::shared_ptr<FacebookData>>;
    using Requests = std::vector<std::shared_ptr<FBRequestData>>;
    struct Purchase {
        bool success = false;
        bool canceled = false;
        bool latePayment = false; // the payment completes later
        std::string paymentId{};
        std::string signedRequest{};
    };
    struct Story {
        std::string ogAction;
        std::string title;
        std::string description;
        std::string imageUrl;
    };

    using InitCallback = std::function<void()>;
    using SuccessCallback = std::function<void(bool success)>;
    using UserPicCallback = std::function<void(const SpritePointer& picture)>;
    using PurchaseItemCallback = std::function<void(const Purchase& purchase)>;
    using UserFriendsCallback = std::function<void(const std::optional<Friends>& friends)>; // nullopt: failed
    using UserAppRequestCallback = std::function<void(const std::optional<Requests>& requests)>;
    using RecipientsCallback = std::function<void(const std::vector<std::string>& recipientIds)>;

    // Creates the controller that talks to the social network, unless one exists.
    static Ref<FacebookController> Instance();
    // Creates the controller with canned data instead. Call it before the first Instance().
    static void UseCannedData();

    // --- the session
    // Calls back inside the call if the network is already initialised.
    virtual void InitFB(bool askForUserFriendsPermission, const Owner* owner, InitCallback done) = 0;
    bool IsLoggedIn() const { return m_isActing ? m_actedUser.has_value() : HasSession(); }
    virtual void Login(const Owner* owner, SuccessCallback done) = 0;
    virtual void Logout() = 0;
    virtual std::string AccessToken() const = 0;
    // Fills UserFacebookData. A failure signs the player out.
    virtual void GetUserDetails(const Owner* owner, SuccessCallback done) = 0;
    const std::optional<FacebookData>& UserFacebookData() const
    {
        return m_isActing ? m_actedUser : m_userFacebookData;
    }
    // While a tester is signed in as another player, that player's account replaces the tester's own. The id
    // is empty if the player has none, and nullopt ends this.
    void ActAs(const std::optional<std::string>& userId);
    virtual bool CheckPermission(const std::string& permissionName) const = 0;
    virtual void GrantPermission(const std::string& permissionName, const Owner* owner,
                                 SuccessCallback done) = 0;

    // --- friends and requests
    virtual void GetUserAppFriends(const Owner* owner, UserFriendsCallback done) = 0;
    virtual void GetUserInviteFriends(const Owner* owner, UserFriendsCallback done) = 0;
    virtual void SendInviteFriends(int userId, const std::string& inviteText, const Owner* owner,
                                   RecipientsCallback done) = 0;
    virtual void SendGiftToFriends(const std::string& senderName, const std::vector<std::string>& users,
                                   const Owner* owner, RecipientsCallback done) = 0;
    virtual void GetUserAppRequests(const Owner* owner, UserAppRequestCallback done) = 0;
    virtual void DeleteAppRequest(const std::string& id, const Owner* owner, SuccessCallback done) = 0;

    // --- sharing, payments and events
    virtual void Share(const Story& story, const Owner* owner, SuccessCallback done) = 0;
    virtual void PurchaseItem(const std::string& itemId, const std::string& cashierVersion,
                              const Owner* owner, PurchaseItemCallback done) = 0;
    virtual void LogAppEvent(const std::string& logEvent, const Json& parameters,
                             std::optional<float> valueToSum = {});

    // --- profile pictures. A cached one is delivered inside the call, a failure as defaultFacebookImage.
    virtual void GetUserPicture(const std::string& userId, int width, int height, bool useCache,
                                const Owner* owner, UserPicCallback done);
    void GetInviteFriendPicture(const std::string& friendId, const std::string& imageUrl, const Owner* owner,
                                UserPicCallback done);

    std::string fbBaseUrl; // of the game's web canvas
    SpritePointer defaultFacebookImage;

protected:
    virtual bool HasSession() const = 0;
    void SetUserDetails(FacebookData details);
    void ForgetUserDetails() { m_userFacebookData.reset(); }

private:
    static constexpr size_t oppoCacheSize = 50;

    SpritePointer FindPicture(const std::string& userId) const;
    void CachePicture(const std::string& userId, SpritePointer picture);
    void DownloadPicture(const std::string& userId, const std::string& path, bool useCache,
                         UserPicCallback done);

    std::optional<FacebookData> m_userFacebookData;
    bool m_isActing = false;
    std::optional<FacebookData> m_actedUser;
    std::string m_userId; // outlasts a sign-out
    SpritePointer m_userPicture;
    std::deque<std::pair<std::string, SpritePointer>> m_opponentPictures; // the oldest first
};

}
