// Friends: the sign-in, gifts, invitations and referral codes.
#include "support/PlatformScenario.h"

#include "cardGames/social/SocialController.h"
#include "common/platform/signIn/FacebookControllerEditor.h"
#include "engine/device/Machine.h"
#include "server/accounts/ReferralCode.h"
#include "support/WireClient.h"

namespace {

using namespace cardGames;

class PlatformSocial : public Platform {
protected:
    // Signs in from the popup, collects the 10,000 coins for that, and returns to the tab for sending gifts.
    void SignIn()
    {
        StartInLobby({.coins = 1000, .testAccounts = true});
        game.Click("InviteFriend");
        game.Click("Tabs/[Send gifts]");
        game.Run(0.5);
        game.Screenshot("connect");
        game.Click("SocialPopup/Connect/Facebook");
        game.Wait("FBFriendItemView");
        game.Click("SocialPopup/CloseButton");
        CollectBonus();
        game.Click("InviteFriend");
        game.Click("Tabs/[Send gifts]");
    }
    static void HandIn(const std::string& id, const std::string& sender, Json data, double hoursAgo = 0)
    {
        FacebookController::Instance().As<FacebookControllerEditor>()->HandIn(
            {.Sender_id = sender,
             .Sender_name = sender,
             .Data = data,
             .Create_time = DateTime::LocalNow() - TimeSpan::FromHours(hoursAgo),
             .RequestId = id});
    }
    // The ids of the requests that were handed in and are still on the social network.
    static Texts Undeleted()
    {
        Texts ids;
        FacebookController::Instance()->GetUserAppRequests(nullptr, [&](const auto& requests) {
            for (const auto& request : *requests)
                if (!request->RequestId.starts_with("gift-of-"))
                    ids.push_back(request->RequestId);
        });
        return ids;
    }
    void Poll() { game.Run(SocialController::APP_REQUEST_REFRESH_SEC); }
    void Erase(int letters)
    {
        while (letters-- > 0)
            game.Key(Key::Backspace);
    }
};

TEST_F(PlatformSocial, ASignInKeepsTheProgressAndEachFriendGetsOneGiftADay)
{
    SignIn();
    EXPECT_EQ(ModelManager::Instance()->m_user->m_user_id, app::Driver::PlayerId);
    EXPECT_EQ(Account().identities.size(), 2) << "the device and the social account";
    EXPECT_EQ(Reported("attribution"), (Texts{"CL_THIRD_PARTY_LOGIN_PRE", "CL_THIRD_PARTY_LOGIN_POST"}));
    EXPECT_EQ(game.Count("FBFriendItemView"), 26);
    EXPECT_FALSE(game.CanClick("Send/Action"));

    // Select all takes only what the filter lists.
    game.Click("FBFriendItemView[Tilda Test 2]");
    game.Screenshot("friends");
    game.Click("Send/Filter");
    game.Type("MAREN");
    game.Click("SelectAll");
    EXPECT_EQ(game.Count("FBFriendItemView"), 2);
    game.Click("Send/Action");
    game.Click("Send/Filter");
    Erase(5);
    EXPECT_EQ(game.Count("FBFriendItemView"), 23);
    game.Click("SelectAll");
    game.Click("Send/Action");
    game.Wait("Send/Empty", "All your friends*");
    game.Screenshot("all-sent");

    for (const auto& [hours, friends] : {std::pair{23, 0}, {2, 26}}) {
        ComeBackAfter(hours * 3600);
        EXPECT_EQ(ModelManager::Instance()->m_social_model.AppFriends().size(), friends);
    }
}

TEST_F(PlatformSocial, GiftsAreCollectedOnceAndAFailedClaimLosesNone)
{
    SignIn();
    const Json gift = Json::Object({{"type", "G"}});
    HandIn("newer", "Isla", gift, 1);
    HandIn("older", "Isla", gift, 2);
    HandIn("expired", "Finn", gift, 24.1);
    Poll();
    EXPECT_EQ(Undeleted(), Texts{"newer"});
    game.Click("Tabs/[Your gifts]");
    EXPECT_EQ(game.Count("FBGiftItemView"), 3);
    game.Run(0.5);
    game.Screenshot("gifts");

    game.IgnoreErrors("claimBonus");
    game.IgnoreErrors("503");
    server.Inject({.where = "/api/claimBonus", .times = 3, .status = 503});
    game.Click("Gifts/Action");
    game.Wait("MessagePopup");
    game.Key(Key::Back);
    game.WaitGone("MessagePopup");
    server.ClearFaults();
    EXPECT_EQ(Undeleted(), Texts{"newer"});

    SocialController::Instance()->ShowSocialPopup(PopupManager::AddMode::ShowAndRemove);
    game.Click("FBGiftItemView[Isla]/Collect");
    ExpectCoins(11'250);
    EXPECT_EQ(Undeleted(), Texts());
    game.Click("Gifts/Action");
    ExpectCoins(11'750);
    Poll();
    game.Wait("Gifts/Empty");
    game.Screenshot("no-gifts");
    EXPECT_FALSE(SocialController::Instance()->CanSendGift("friend-1")) << "the sender got a gift in return";

    HandIn("second today", "Isla", gift);
    Poll();
    game.Click("FBGiftItemView[Isla]/Collect");
    game.Wait("MessagePopup", "This bonus can no longer be collected.");
    EXPECT_EQ(Account().coins, 11'750);
}

TEST_F(PlatformSocial, AnInvitationIsDeletedOnlyAfterTheInviterWasCredited)
{
    SignIn();
    const int first = server.CreateAccount("first inviter");
    const int second = server.CreateAccount("second inviter");
    HandIn("a", "A", Json::Object({{"type", "I"}, {"userId", first}}));
    HandIn("b", "B", Json::Object({{"type", "I"}, {"userId", second}}));
    game.IgnoreErrors("addInvitedFriend");
    game.IgnoreErrors("503");
    server.Inject({.where = "/api/addInvitedFriend", .times = 99, .status = 503});
    Poll();
    EXPECT_EQ(Sent("/api/addInvitedFriend").size(), 2);
    EXPECT_EQ(Undeleted(), (Texts{"a", "b"}));
    EXPECT_TRUE(game.CanClick("SocialPopup/CloseButton"));

    server.ClearFaults();
    Poll();
    EXPECT_EQ(Undeleted(), Texts());
    int64_t paid = 0;
    for (const char* device : {"first inviter", "second inviter"}) {
        server::WireClient inviter(server);
        inviter.SignIn(Json::Object({{"dId", device}}));
        paid += inviter.Ask("/api/claimBonus", Json::Object({{"bTe", 10}}))["bAd"]["cGs"].Long();
    }
    EXPECT_EQ(paid, 10'000) << "a player counts for one inviter";
}

TEST_F(PlatformSocial, InvitationsCarryThePlayersCode)
{
    StartInLobby({.settings = {{"InviteTitleV2", "Cards & coins"},
                               {"InviteBodyV2", "Join {1} by {0}"},
                               {"InviteLinkV2", "https://example.org/?iNTn={2}"}}});
    const std::string code = server::ReferralCode(app::Driver::PlayerId);
    game.Click("InviteFriend");
    game.Click("SocialPopup/Copy");
    game.Run(0.5);
    game.Screenshot("invite");
    EXPECT_EQ(engine::device::Machine::Clipboard(), code);
    EXPECT_FALSE(game.CanClick("Channels/WhatsApp"));

    game.Click("Channels/Mail");
    EXPECT_EQ(game.OpenedAddresses().back(),
              "mailto:?subject=Cards%20%26%20coins&body=Join%201001%20by%20mail%0A"
              "https%3A%2F%2Fexample.org%2F%3FiNTn%3D" +
                  code);
    game.Click("Channels/Sms");
    game.Wait("Toasts", "Copied to the clipboard");
    EXPECT_EQ(engine::device::Machine::Clipboard(), "Join 1001 by sms\nhttps://example.org/?iNTn=" + code);
}

TEST_F(PlatformSocial, AFriendsCodeIsRedeemedOnce)
{
    StartInLobby({.level = 19, .coins = 1000});
    std::string friendsCode = server::ReferralCode(server.CreateAccount("a friend"));
    friendsCode[0] = char(std::toupper(friendsCode[0]));
    game.IgnoreErrors("claimBonus");
    game.Click("InviteFriend");
    game.Click("Subtabs/[Enter a code]");
    const auto enter = [&](const std::string& code) {
        game.Click("Form/Code");
        game.Key(Key::End);
        Erase(6);
        game.Type(code);
    };

    enter("ab");
    game.Type("1");
    game.Wait("Form/Error", "*letters only*");
    EXPECT_EQ(game.Text("Form/Code"), "ab");
    EXPECT_FALSE(game.CanClick("Form/Redeem"));
    for (const auto& [code, error] :
         {std::pair{server::ReferralCode(app::Driver::PlayerId), "Share this code*"},
          {"nobody", "Invalid redeem code*"}}) {
        enter(code);
        game.Click("Form/Redeem");
        game.Wait("Form/Error", error);
    }
    game.Screenshot("redeem");
    enter(friendsCode);
    game.Click("Form/Redeem");
    game.Click("ReferRedeemBonusPopup/Collect");
    game.WaitGone("ReferRedeemBonusPopup");
    ExpectCoins(6000);

    game.Click("InviteFriend");
    game.Wait("SocialPopup/Copy");
    EXPECT_FALSE(game.IsVisible("Subtabs"));
}

TEST_F(PlatformSocial, TheReferralCodeOfALinkIsRedeemedAtTheStart)
{
    StartInLobby({.coins = 1000});
    const std::string code = server::ReferralCode(server.CreateAccount("a friend"));
    game.CurrentSetup().link = "marrowfell://open?iNTn=" + code;
    game.Restart();
    WaitForLobby();
    game.Wait("ReferRedeemBonusPopup", "WELCOME!");
    game.Click("ReferRedeemBonusPopup/Collect");
    ExpectCoins(6000);
    EXPECT_EQ(game.Log().find(code), std::string::npos);
}

}
