#pragma once

#include "common/platform/StandInScreen.h"
#include "common/platform/signIn/FacebookController.h"

#include <set>

namespace common {

// Answers every call at once from canned data, so that the social features can be tried without a network.
// Only an invitation waits for the player, in the dialog that the network would show. The account's id is the
// first line of "FB_user_id.txt" in the data folder.
class FacebookControllerEditor final : public FacebookController {
    COMPONENT(FacebookControllerEditor)

public:
    void InitFB(bool askForUserFriendsPermission, const Owner* owner, InitCallback done) override;
    void Login(const Owner* owner, SuccessCallback done) override;
    void Logout() override;
    std::string AccessToken() const override;
    void GetUserDetails(const Owner* owner, SuccessCallback done) override;
    bool CheckPermission(const std::string& permissionName) const override;
    void GrantPermission(const std::string& permissionName, const Owner* owner,
                         SuccessCallback done) override;

    void GetUserAppFriends(const Owner* owner, UserFriendsCallback done) override;
    void GetUserInviteFriends(const Owner* owner, UserFriendsCallback done) override;
    // The player sends it to one friend, or to nobody.
    void SendInviteFriends(int userId, const std::string& inviteText, const Owner* owner,
                           RecipientsCallback done) override;
    void SendGiftToFriends(const std::string& senderName, const std::vector<std::string>& users,
                           const Owner* owner, RecipientsCallback done) override;
    void GetUserAppRequests(const Owner* owner, UserAppRequestCallback done) override;
    void DeleteAppRequest(const std::string& id, const Owner* owner, SuccessCallback done) override;

    void Share(const Story& story, const Owner* owner, SuccessCallback done) override;
    void PurchaseItem(const std::string& itemId, const std::string& cashierVersion, const Owner* owner,
                      PurchaseItemCallback done) override;
    void GetUserPicture(const std::string& userId, int width, int height, bool useCache, const Owner* owner,
                        UserPicCallback done) override;

    // Adds a request to the canned ones, until it is deleted.
    void HandIn(FBRequestData request);

protected:
    bool HasSession() const override;

private:
    void CloseDialog(bool isSent);

    Requests m_handedIn;
    std::set<std::string> m_permissions;
    std::optional<StandInScreen> m_dialog;
    RecipientsCallback m_invited;
};

}
