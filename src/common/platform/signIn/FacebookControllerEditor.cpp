/*
 * Plays the social network with made-up friends, gifts and an account. Friends are not stored but
 * rebuilt from a kind and a number whenever they are needed, so the same id describes the same
 * friend in the lists, the gifts and the portraits. The sign-in and the deleted gifts are kept in
 * the preferences, whereas permissions, handed-in requests and the open invitation are members and
 * go with the controller.
 */
#include "common/platform/signIn/FacebookControllerEditor.h"

#include "common/base/Log.h"
#include "common/base/LowerCase.h"
#include "common/services/LocalDataController.h"
#include "engine/data/Preferences.h"
#include "engine/device/StandIn.h"
#include "engine/ui/Theme.h"

#include <array>

namespace common {

using engine::data::Preferences;

namespace {

constexpr const char* loggedInKey = "Facebook_logged_in";
constexpr int appFriendCount = 26;
constexpr int invitableFriendCount = 150;

constexpr std::array names{"Maren", "Aldous", "Tilda", "Ewan", "Amara",
                           "Hamid", "Wren",   "Silas", "Mei",  "Jory"};

// The preference that holds the id of this friend's last deleted gift.
std::string DeletedKey(const std::string& senderId)
{
    return "Facebook_deleted_" + senderId;
}

// The number picks the first name by remainder: friend 1 is Aldous, 10 is Maren and 11 is Aldous
// again, told apart by the last name "Test 11". Only kinds other than "friend" get an image
// address.
std::shared_ptr<FacebookData> MakeFriend(const std::string& kind, int number)
{
    const std::string id = Format("{0}-{1}", kind, number);
    return std::make_shared<FacebookData>(FacebookData{.userId = id,
                                                       .firstName = names[size_t(number) % names.size()],
                                                       .lastName = Format("Test {0}", number),
                                                       .imageUrl = kind == "friend" ? "" : id + "/picture"});
}

// Numbers start at 1 and depend on nothing else, so repeated calls give equal ids. CloseDialog and
// GetUserPicture rely on that.
FacebookController::Friends MakeFriends(const std::string& kind, int count)
{
    FacebookController::Friends friends;
    for (int number = 1; number <= count; ++number)
        friends.push_back(MakeFriend(kind, number));
    return friends;
}

// Two friends send a gift every day, which changes at the player's midnight, as it does for the server.
FacebookController::Requests CannedGifts()
{
    // The day becomes the end of the request id. On day 20000 the first gift is
    // "gift-of-friend-1-20000", and a day later its id differs, so yesterday's deletion mark no
    // longer matches and the gift appears again.
    const int day = DateTime::LocalNow().SinceUnixEpoch().Days();
    FacebookController::Requests gifts;
    for (const auto& sender : MakeFriends("friend", 2))
        gifts.push_back(std::make_shared<FBRequestData>(
            FBRequestData{.senderId = sender->userId,
                          .senderName = sender->FullName(),
                          .data = Json::Object({{"type", FBRequestData::giftType}}),
                          .message = sender->firstName + " has sent you free coins.",
                          .createTime = DateTime::LocalNow(),
                          .requestId = Format("gift-of-{0}-{1}", sender->userId, day)}));
    return gifts;
}

}

REGISTER_COMPONENT(FacebookControllerEditor)

void FacebookControllerEditor::InitFB(bool, const Owner*, InitCallback done)
{
    Log("The stand-in for Facebook is ready");
    done();
}

// The setting overrules the stored sign-in, so with it on the player counts as signed out even
// after Login has written "true".
bool FacebookControllerEditor::HasSession() const
{
    return Preferences::Instance().Text(loggedInKey) == "true" &&
           !LocalDataController::Instance()->GetSettingAsBool("AlwaysFailFacebookLoginQA", false);
}

void FacebookControllerEditor::Login(const Owner*, SuccessCallback done)
{
    Preferences::Instance().Set(loggedInKey, "true");
    // Asks for the state instead of answering true, so that the failure setting and ActAs have
    // their effect on the result.
    done(IsLoggedIn());
}

void FacebookControllerEditor::Logout()
{
    ForgetUserDetails();
    Preferences::Instance().Set(loggedInKey, "false");
}

std::string FacebookControllerEditor::AccessToken() const
{
    return IsLoggedIn() ? "stand-in" : "";
}

void FacebookControllerEditor::GetUserDetails(const Owner*, SuccessCallback done)
{
    // An empty id plays the failed request: the player is signed out before the callback hears of
    // it, as in the real controller.
    const std::string id = engine::device::StandInId("FB_user_id.txt");
    if (id.empty()) {
        Logout();
        return done(false);
    }
    SetUserDetails({.userId = id, .firstName = "Robin", .lastName = "Stand-in"});
    done(true);
}

bool FacebookControllerEditor::CheckPermission(const std::string& permissionName) const
{
    return m_permissions.contains(permissionName);
}

void FacebookControllerEditor::GrantPermission(const std::string& permissionName, const Owner*,
                                               SuccessCallback done)
{
    // Permissions start empty with each new controller and are not touched by Logout.
    m_permissions.insert(permissionName);
    done(true);
}

void FacebookControllerEditor::GetUserAppFriends(const Owner*, UserFriendsCallback done)
{
    // A signed-out player gets an empty list and not nullopt, which would mean that the request
    // failed.
    done(MakeFriends("friend", IsLoggedIn() ? appFriendCount : 0));
}

void FacebookControllerEditor::GetUserInviteFriends(const Owner*, UserFriendsCallback done)
{
    done(MakeFriends("invitable", invitableFriendCount));
}

void FacebookControllerEditor::SendInviteFriends(int userId, const std::string& inviteText,
                                                 const Owner* owner, RecipientsCallback done)
{
    Log(Format("Invitation of player {0}: {1}", userId, inviteText));
    // Only one dialog can be open. A second invitation is answered at once with no recipients, and
    // the first one keeps its callback.
    if (m_dialog)
        return done({});
    // The answer comes only when a button is pressed, so the callback is kept here, bound to its
    // owner, until CloseDialog takes it.
    m_invited = WhileAlive(owner, std::move(done));
    const auto& dialog = m_dialog.emplace("social/StandInInvitation");
    dialog->Need<ui::LabelBase>("Panel/Letter/Text")->SetText(inviteText);
    // Both buttons lead to CloseDialog and differ only in the flag that says whether the
    // invitation was sent.
    dialog->Need<ui::Button>("Panel/Send")->OnClick.Add(this, &FacebookControllerEditor::CloseDialog, true);
    dialog->Need<ui::Button>("Panel/Cancel")
        ->OnClick.Add(this, &FacebookControllerEditor::CloseDialog, false);
}

void FacebookControllerEditor::CloseDialog(bool isSent)
{
    // The dialog is gone before the callback runs, so the callback may start another invitation
    // without being turned away.
    m_dialog.reset();
    std::vector<std::string> recipients;
    if (isSent)
        recipients.push_back(MakeFriend("invitable", 1)->userId);
    // The member is emptied before the call, not after it. If the callback invites again, its new
    // callback is stored in m_invited and would be lost if the clearing came last.
    std::exchange(m_invited, {})(recipients);
}

void FacebookControllerEditor::SendGiftToFriends(const std::string&, const std::vector<std::string>& users,
                                                 const Owner*, RecipientsCallback done)
{
    Log(Format("Gifts for {0} friends", users.size()));
    done(users);
}

void FacebookControllerEditor::GetUserAppRequests(const Owner*, UserAppRequestCallback done)
{
    Requests requests = m_handedIn;
    // A canned gift is left out while the preference of its sender holds exactly today's request
    // id.
    for (const auto& gift : CannedGifts())
        if (Preferences::Instance().Text(DeletedKey(gift->senderId)) != gift->requestId)
            requests.push_back(gift);
    done(requests);
}

void FacebookControllerEditor::HandIn(FBRequestData request)
{
    m_handedIn.push_back(std::make_shared<FBRequestData>(std::move(request)));
}

// The id may belong to a handed-in request or to a canned gift, so both are tried. A canned gift
// cannot be erased, as it is rebuilt on demand, so its id is noted under the sender instead. There
// is one note per sender, overwritten by the next deletion. An unknown id changes nothing and
// still reports success.
void FacebookControllerEditor::DeleteAppRequest(const std::string& id, const Owner*, SuccessCallback done)
{
    std::erase_if(m_handedIn, [&](const auto& request) { return request->requestId == id; });
    for (const auto& gift : CannedGifts())
        if (gift->requestId == id)
            Preferences::Instance().Set(DeletedKey(gift->senderId), id);
    if (done)
        done(true);
}

void FacebookControllerEditor::Share(const Story&, const Owner*, SuccessCallback done)
{
    if (done)
        done(true);
}

void FacebookControllerEditor::PurchaseItem(const std::string&, const std::string&, const Owner*,
                                            PurchaseItemCallback done)
{
    // Only the cancelled flag is set, so success stays false and nothing is paid for.
    done({.canceled = true});
}

void FacebookControllerEditor::GetUserPicture(const std::string& userId, int, int, bool, const Owner*,
                                              UserPicCallback done)
{
    // Only the canned app friends have portraits, chosen by first name: "friend-11" gets
    // "portrait/aldous". Other ids, invitable friends among them, get the default image.
    for (const auto& each : MakeFriends("friend", appFriendCount))
        if (each->userId == userId)
            return done(ui::Theme::GetSprite("portrait/" + LowerCase(each->firstName)));
    done(defaultFacebookImage);
}

}
