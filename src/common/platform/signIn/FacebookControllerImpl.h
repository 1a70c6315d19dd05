/*
 * Declares the concrete FacebookController, with session handling, profile and friend queries, app
 * requests, sharing, purchases and event logging. Operations that take a callback also take an
 * owner and report their outcome through "done", while the token, permission and session queries
 * answer by their return value. Beyond what it inherits, the class keeps a single flag.
 */
#pragma once

#include "common/platform/signIn/FacebookController.h"

namespace common {

// The controller that talks to the social network's client library.
class FacebookControllerImpl final : public FacebookController {
    COMPONENT(FacebookControllerImpl)

public:
    void InitFB(bool askForUserFriendsPermission, const Owner* owner, InitCallback done) override;
    void Login(const Owner* owner, SuccessCallback done) override;
    void Logout() override;
    // Returns a copy, so a string that a caller keeps does not follow a later login or logout.
    std::string AccessToken() const override;
    void GetUserDetails(const Owner* owner, SuccessCallback done) override;
    bool CheckPermission(const std::string& permissionName) const override;
    void GrantPermission(const std::string& permissionName, const Owner* owner,
                         SuccessCallback done) override;

    void GetUserAppFriends(const Owner* owner, UserFriendsCallback done) override;
    void GetUserInviteFriends(const Owner* owner, UserFriendsCallback done) override;
    void SendInviteFriends(int userId, const std::string& inviteText, const Owner* owner,
                           RecipientsCallback done) override;
    void SendGiftToFriends(const std::string& senderName, const std::vector<std::string>& users,
                           const Owner* owner, RecipientsCallback done) override;
    void GetUserAppRequests(const Owner* owner, UserAppRequestCallback done) override;
    void DeleteAppRequest(const std::string& id, const Owner* owner, SuccessCallback done) override;

    void Share(const Story& story, const Owner* owner, SuccessCallback done) override;
    void PurchaseItem(const std::string& itemId, const std::string& cashierVersion, const Owner* owner,
                      PurchaseItemCallback done) override;
    // valueToSum is optional so that an event without a value differs from one with the value 0.
    void LogAppEvent(const std::string& logEvent, const Json& parameters,
                     std::optional<float> valueToSum) override;

protected:
    bool HasSession() const override;
    void OnCreated() override;

private:
    // Not an override, so the base class cannot reach it by a virtual call; this class has to call
    // or register it.
    void OnBackFromBackground();

    bool m_askForUserFriendsPermission = false;
};

}
