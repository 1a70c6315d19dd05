// Friends: the sign-in, gifts, invitations and referral codes.
#include "support/PlatformScenario.h"

#include "cardGames/social/SocialController.h"
#include "common/platform/signIn/FacebookControllerEditor.h"
#include "common/services/LocalDataController.h"
#include "engine/device/Machine.h"
#include "engine/device/StandIn.h"
#include "rummy/startup/LoginRoad.h"
#include "server/Files.h"
#include "server/accounts/ReferralCode.h"
#include "server/accounts/Wallet.h"
#include "support/ScriptedSocialNetwork.h"
#include "support/WireClient.h"

namespace {

using namespace cardGames;

class PlatformSocial : public Platform {
protected:
    // Signs in from the popup, collects the 10,000 coins for that, and returns to the tab for sending gifts.
    void SignIn()
    {
        // The 1,000 coins here and the 10,000 of the sign-in bonus are the 11,000 from which the
        // amounts in the gift tests are counted.
        StartInLobby({.coins = 1000, .testAccounts = true});
        m_game.Click("InviteFriend");
        m_game.Click("Tabs/[Send gifts]");
        m_game.Run(0.5);
        m_game.Screenshot("connect");
        m_game.Click("SocialPopup/Connect/Facebook");
        m_game.Wait("FBFriendItemView");
        m_game.Click("SocialPopup/CloseButton");
        CollectBonus();
        m_game.Click("InviteFriend");
        m_game.Click("Tabs/[Send gifts]");
    }
    static void HandIn(const std::string& id, const std::string& sender, Json data, double hoursAgo = 0)
    {
        // The sender's id is also the displayed name, so a test can find the gift in the list by
        // the same word. The age is subtracted from the present, which makes a request of 24.1
        // hours ago possible without waiting.
        FacebookController::Instance().As<FacebookControllerEditor>()->HandIn(
            {.senderId = sender,
             .senderName = sender,
             .data = data,
             .createTime = DateTime::LocalNow() - TimeSpan::FromHours(hoursAgo),
             .requestId = id});
    }
    // The ids of the requests that were handed in and are still on the social network.
    static Texts Undeleted()
    {
        Texts ids;
        // The list is returned right after this call, so the callback has to run before the call
        // ends. Ids that begin with "gift-of-" belong to gifts that no test has handed in, and
        // they are left out.
        FacebookController::Instance()->GetUserAppRequests(nullptr, [&](const auto& requests) {
            for (const auto& request : *requests)
                if (!request->requestId.starts_with("gift-of-"))
                    ids.push_back(request->requestId);
        });
        return ids;
    }
    // Runs for one whole refresh interval, so a regular look at the requests falls into it
    // whenever the last one was.
    void Poll() { m_game.Run(SocialController::appRequestRefreshSec); }
    void Erase(int letters)
    {
        while (letters-- > 0)
            m_game.Key(Key::Backspace);
    }
};

TEST_F(PlatformSocial, ASignInKeepsTheProgressAndEachFriendGetsOneGiftADay)
{
    SignIn();
    EXPECT_EQ(ModelManager::Instance()->user->userId, app::Driver::playerId);
    EXPECT_EQ(Account().identities.size(), 2) << "the device and the social account";
    EXPECT_EQ(Reported("attribution"), (Texts{"CL_THIRD_PARTY_LOGIN_PRE", "CL_THIRD_PARTY_LOGIN_POST"}));
    EXPECT_EQ(m_game.Count("FBFriendItemView"), 26);
    EXPECT_FALSE(m_game.CanClick("Send/Action"));

    // Select all takes only what the filter lists.
    m_game.Click("FBFriendItemView[Tilda Test 2]");
    m_game.Screenshot("friends");
    m_game.Click("Send/Filter");
    m_game.Type("MAREN");
    m_game.Click("SelectAll");
    EXPECT_EQ(m_game.Count("FBFriendItemView"), 2);
    m_game.Click("Send/Action");
    // The friend ticked before the filter was typed gets a gift as well: one ticked by hand and
    // two named Maren leave 23 of 26.
    m_game.WaitUntil([this] { return m_game.Count("FBFriendItemView") == 23; }, "the other friends");
    EXPECT_EQ(m_game.Text("Send/Filter/Frame/Text"), "");
    m_game.Click("SelectAll");
    m_game.Click("Send/Action");
    m_game.Wait("Send/Empty", "No friend is waiting*");
    m_game.Screenshot("all-sent");

    // The absences add up: after 23 hours no friend is listed yet, and 2 more make 25 hours, when
    // all 26 are back.
    for (const auto& [hours, friends] : {std::pair{23, 0}, {2, 26}}) {
        ComeBackAfter(hours * 3600);
        EXPECT_EQ(ModelManager::Instance()->socialModel.AppFriends().size(), friends);
    }
}

TEST_F(PlatformSocial, AListOfFriendsThatWasRefusedIsAskedForAgain)
{
    StartInLobby();
    ScriptedSocialNetwork network;
    network.replies = {{.raw = R"({"id":"77","first_name":"Ann"})"}, {.error = "busy"}};
    m_game.ExpectError("busy");
    rummy::LoginRoad::Instance()->ContinueLogin();
    CollectBonus();
    const auto asked = [&] {
        return std::ranges::count_if(network.asked,
                                     [](const std::string& path) { return path.starts_with("/me/friends"); });
    };
    // The sign-in has asked for the friends already, so the total proves nothing. What counts is
    // that it grows during one further poll.
    const auto before = asked();
    Poll();
    EXPECT_GT(asked(), before);
}

TEST_F(PlatformSocial, AFriendIsFoundByANameInSmallLettersOfAnyScript)
{
    SignIn();
    ModelManager::Instance()->socialModel.AppFriends().front()->firstName = "Łucja-Анна-Élodie";
    m_game.Click("Send/Filter");
    // Ł, А and É all lie outside ASCII, so a comparison that lowers just the letters A to Z would
    // find nobody here.
    m_game.Type("łucja-анна-é");
    EXPECT_EQ(m_game.Count("FBFriendItemView"), 1);
}

TEST_F(PlatformSocial, ARenewedListOfFriendsKeepsTheNameThatIsLookedForAndTheTicks)
{
    SignIn();
    m_game.Click("Tabs/[Your gifts]");
    m_game.Click("Gifts/Action");
    m_game.Click("Tabs/[Send gifts]");
    m_game.Click("Send/Filter");
    m_game.Type("tilda");
    m_game.Click("FBFriendItemView[Tilda Test 12]");
    // A reference to the model's own list. With a copy the wait below would look at the same 26
    // friends until it gave up; the two whose gifts were answered have to disappear from it.
    const auto& friends = ModelManager::Instance()->socialModel.AppFriends();
    m_game.WaitUntil([&] { return friends.size() == 24; }, "the list without those who got a gift in return");
    EXPECT_EQ(m_game.Text("Send/Filter/Frame/Text"), "tilda");
    EXPECT_EQ(m_game.Count("FBFriendItemView"), 2);
    EXPECT_TRUE(m_game.IsVisible("FBFriendItemView[Tilda Test 12]/Tick"));
}

TEST_F(PlatformSocial, GiftsAreCollectedOnceAndAFailedClaimLosesNone)
{
    SignIn();
    const Json gift = Json::Object({{"type", "G"}});
    HandIn("newer", "Isla", gift, 1);
    HandIn("older", "Isla", gift, 2);
    HandIn("expired", "Finn", gift, 24.1);
    Poll();
    // Of two gifts by one sender within a day the newer stays, and one older than 24 hours is
    // dropped. Both losers are deleted from the network, while the list shows 3: this one and the
    // two that friends had sent anyway.
    EXPECT_EQ(Undeleted(), Texts{"newer"});
    m_game.Click("Tabs/[Your gifts]");
    EXPECT_EQ(m_game.Count("FBGiftItemView"), 3);
    m_game.Run(0.5);
    m_game.Screenshot("gifts");

    m_game.IgnoreErrors("claimBonus");
    m_game.IgnoreErrors("503");
    // All three claims fail, which ends in a message. The request must still be on the network
    // afterwards, because it is deleted after a successful claim and would otherwise be lost
    // without its coins.
    m_server.Inject({.where = "/api/claimBonus", .times = 3, .status = 503});
    m_game.Click("Gifts/Action");
    m_game.Wait("MessagePopup");
    m_game.Key(Key::Back);
    m_game.WaitGone("MessagePopup");
    m_server.ClearFaults();
    EXPECT_EQ(Undeleted(), Texts{"newer"});

    m_game.Wait("InviteFriend/Gifts", "3");
    m_game.Screenshot("gifts-in-lobby");
    m_game.Click("InviteFriend");
    m_game.Click("FBGiftItemView[Isla]/Collect");
    // One gift is worth 250 coins: 11,000 + 250. The two that are left bring 500 more, hence
    // 11,750 further down.
    ExpectCoins(11'250);
    EXPECT_EQ(Undeleted(), Texts());
    ModelManager::Instance()->socialModel.SetAppFriends({}); // as if all had begun to play since the sign-in
    m_game.Click("Gifts/Action");
    ExpectCoins(11'750);
    Poll();
    m_game.Wait("Gifts/Empty");
    m_game.Screenshot("no-gifts");
    EXPECT_FALSE(SocialController::Instance()->CanSendGift("friend-1")) << "the sender got a gift in return";
    // The list was emptied by hand above, so it can have entries again only because it was fetched
    // anew.
    EXPECT_FALSE(ModelManager::Instance()->socialModel.AppFriends().empty());

    HandIn("second today", "Isla", gift);
    Poll();
    m_game.Click("FBGiftItemView[Isla]/Collect");
    m_game.Wait("MessagePopup", "This bonus can't be collected now.");
    m_game.Click("MessagePopup/OK");
    m_game.Click("InviteFriend");
    HandIn("first today", "Rowan", gift);
    Poll();
    m_game.Click("Gifts/Action");
    // Just one of the two waiting gifts is paid, 11,750 + 250, as Isla's second of the day was
    // refused before. Both requests are gone all the same, so a refused gift doesn't come back
    // with the next poll.
    ExpectCoins(12'000);
    EXPECT_EQ(Undeleted(), Texts());
}

TEST_F(PlatformSocial, GiftsBeyondTheDaysLimitAreRefusedTogether)
{
    SignIn();
    const int limit = server::ReadData("bonuses.json")["giftsPerDay"].Int();
    // With the two gifts from friends this makes the limit plus 2, so collecting all at once asks
    // for too many. The claim is refused as a whole: no coins arrive, and the day's allowance is
    // unspent, which the single gift at the end shows.
    for (int i = 0; i < limit; ++i) // beside those of the two friends
        HandIn(std::to_string(i), "friend " + std::to_string(i), Json::Object({{"type", "G"}}));
    Poll();
    const int64_t coins = Account().coins;
    m_game.Click("Tabs/[Your gifts]");
    m_game.Click("Gifts/Action");
    m_game.Wait("MessagePopup", "This bonus can't be collected now.");
    m_game.Click("MessagePopup/OK");
    ExpectCoins(coins);
    m_game.Click("InviteFriend");
    m_game.Click("FBGiftItemView[Tilda*]/Collect");
    ExpectCoins(coins + server::ReadData("bonuses.json")["giftCoins"].Long());
}

TEST_F(PlatformSocial, TheNextGiftsComeAtThePlayersMidnight)
{
    StartInLobby({.testAccounts = true}); // at noon, UTC
    const auto giftAt = [](int localHour) {
        // At noon UTC the local hour is 12 plus the offset, so hour 1 needs -11 hours and hour 23
        // needs +11. Hour 25 needs +13 and is 1 o'clock on the next day, where the gift has
        // another id.
        engine::Clock::SetLocalOffset((localHour - 12) * 3600);
        std::string id;
        FacebookController::Instance()->GetUserAppRequests(
            nullptr, [&](const auto& gifts) { id = gifts->front()->requestId; });
        return id;
    };
    EXPECT_EQ(giftAt(1), giftAt(23));
    EXPECT_NE(giftAt(23), giftAt(25));
}

TEST_F(PlatformSocial, AnInvitationIsDeletedOnlyAfterTheInviterWasCredited)
{
    SignIn();
    const int first = m_server.CreateAccount("first inviter");
    const int second = m_server.CreateAccount("second inviter");
    HandIn("a", "A", Json::Object({{"type", "I"}, {"userId", first}}));
    HandIn("b", "B", Json::Object({{"type", "I"}, {"userId", second}}));
    m_game.IgnoreErrors("addInvitedFriend");
    m_game.IgnoreErrors("503");
    // So many failures that no attempt gets through before they are cleared. The invitations have
    // to outlast that, since they are the sole record of who is to be credited.
    m_server.Inject({.where = "/api/addInvitedFriend", .times = 99, .status = 503});
    Poll();
    EXPECT_EQ(Sent("/api/addInvitedFriend").size(), 2);
    EXPECT_EQ(Undeleted(), (Texts{"a", "b"}));
    EXPECT_TRUE(m_game.CanClick("SocialPopup/CloseButton"));

    m_server.ClearFaults();
    Poll();
    EXPECT_EQ(Undeleted(), Texts());
    int64_t paid = 0;
    for (const char* device : {"first inviter", "second inviter"}) {
        server::WireClient inviter(m_server);
        inviter.SignIn(Json::Object({{"dId", device}}));
        // Both inviters claim, and the two answers are added up, so it doesn't matter which of
        // them was credited. Both invitations were deleted nevertheless, the one that earned
        // nothing included.
        paid += inviter.Ask("/api/claimBonus", Json::Object({{"bTe", 10}}))["bAd"]["cGs"].Long();
    }
    EXPECT_EQ(paid, 10'000) << "a player counts for one inviter";

    HandIn("c", "C", Json::Object({{"type", "I"}, {"userId", first}}));
    // A refusal with this number is final, unlike the 503 above: the invitation is deleted,
    // because asking again could not change the answer.
    m_server.Inject(
        {.where = "/api/addInvitedFriend", .reply = R"({"addInvitedFriend": {"sts": "F", "eNr": 10101}})"});
    Poll();
    EXPECT_EQ(Undeleted(), Texts()) << "the answer says that it was done before";
}

TEST_F(PlatformSocial, ALoginLeavesAnOlderPortraitAndALongNameOnTheServer)
{
    SignIn();
    const Json older = Json::Object({{"n", "Anna-Maria-Theresia-Sophie"}, {"me", 4}, {"fAi", "7"}});
    // The number of gin games differs between the rounds while the contract games stay at 25, so
    // the portrait has to survive with and without gin games. The change is made on the server and
    // reaches the game with the login after the restart.
    for (const int ginGames : {25, 0}) {
        m_server.Change(app::Driver::playerId, [&](server::Player& account) {
            account.avatar = older;
            account.ginGames = ginGames;
            account.contractGames = 25;
        });
        m_game.Restart();
        m_game.Run(15);
        EXPECT_TRUE(ModelManager::Instance()->user);
        EXPECT_EQ(Account().avatar.Write(), older.Write()) << ginGames;
    }
}

TEST_F(PlatformSocial, InvitationsCarryThePlayersCode)
{
    StartInLobby({.settings = {{"InviteTitleV2", "Cards & coins"},
                               {"InviteBodyV2", "Join {1} by {0}! My code is {2}."},
                               {"InviteLinkV2", "https://example.org/?iNTn={2}"}}});
    const std::string code = server::ReferralCode(app::Driver::playerId);
    const std::string shown = common::UpperCase(code);
    m_game.Click("InviteFriend");
    m_game.Click("SocialPopup/Copy");
    m_game.Run(0.5);
    m_game.Screenshot("invite");
    EXPECT_EQ(engine::device::Machine::Clipboard(), shown);
    EXPECT_FALSE(m_game.CanClick("Channels/WhatsApp"));

    m_game.Click("Channels/Mail");
    // The texts are percent-encoded, or the & in the title would end the subject: "Cards & coins"
    // becomes Cards%20%26%20coins. {0} is the channel, {1} the game and {2} the code, in capitals
    // in the text but unchanged in the link, which follows after a line break (%0A).
    EXPECT_EQ(m_game.OpenedAddresses().back(),
              "mailto:?subject=Cards%20%26%20coins&body=Join%201001%20by%20mail%21%20My%20code%20is%20" +
                  shown + ".%0Ahttps%3A%2F%2Fexample.org%2F%3FiNTn%3D" + code);
    m_game.Click("Channels/Sms");
    m_game.Wait("Toasts", "Copied to the clipboard");
    EXPECT_EQ(engine::device::Machine::Clipboard(),
              Format("Join 1001 by sms! My code is {0}.\nhttps://example.org/?iNTn={1}", shown, code));

    // Not every server has such codes.
    ModelManager::Instance()->user->SetReferralCode("");
    m_game.Key(engine::render::Key::Back);
    m_game.WaitGone("SocialPopup");
    m_game.Click("InviteFriend");
    m_game.Click("Channels/Sms");
    EXPECT_FALSE(m_game.IsVisible("SocialPopup/Copy"));
    m_game.Run(1);
    // Without a code the sentence that would have named it is left out of the text, while the link
    // keeps its parameter with an empty value.
    EXPECT_EQ(engine::device::Machine::Clipboard(), "Join 1001 by sms!\nhttps://example.org/?iNTn=");
}

TEST_F(PlatformSocial, AGuestWhoInvitesThroughTheNetworkIsSignedInAndThenAskedWhom)
{
    StartInLobby({.testAccounts = true});
    m_game.Click("InviteFriend");
    m_game.Click("Channels/Facebook");
    m_game.Wait("StandInInvitation/Letter/Text",
                "*" + common::UpperCase(server::ReferralCode(app::Driver::playerId)) + "*");
    EXPECT_TRUE(FacebookController::Instance()->IsLoggedIn());
    m_game.Screenshot("invitation");
    // Cancelling must leave the number of friends who can be invited as it is; sending takes one
    // of them off the list.
    const size_t friends = SocialController::Model().InvitableFriends().size();
    m_game.Click("StandInInvitation/Cancel");
    m_game.WaitGone("StandInInvitation");
    EXPECT_EQ(SocialController::Model().InvitableFriends().size(), friends);

    m_game.Click("Channels/Facebook");
    m_game.Click("StandInInvitation/Send");
    m_game.WaitGone("StandInInvitation");
    EXPECT_EQ(SocialController::Model().InvitableFriends().size(), friends - 1);
}

TEST_F(PlatformSocial, AFurtherFriendIsInvitedWithoutAPromiseOfCoins)
{
    StartInLobby();
    EXPECT_NE(m_game.Text("InviteFriend/Amount"), "");
    const server::Json most = server::ReadData("bonuses.json")["mostInvites"];
    EXPECT_EQ(LocalDataController::Instance()->GetSettingAsInt("MaxInvite", 0), most.Int())
        << "the texts promise what the server pays";
    // No time passes here. The server's record is set to the highest number of paid invitations,
    // and the lobby must show the result on the player's return.
    ComeBackAfter(
        0, [&] { ChangeRecord("bonuses", [&](server::Json& record) { record.Set("invites", most); }); });
    EXPECT_EQ(m_game.Text("InviteFriend/Amount"), "");
    m_game.Click("InviteFriend");
    m_game.Wait("Refer/NoBonus");
}

TEST_F(PlatformSocial, NoAmountIsPromisedForABonusThatListsNoGoods)
{
    // Set before the start, as the login's answer brings the bonuses. Each bonus is copied with an
    // empty list of goods, and the rest of the real answer stays as it was.
    m_server.Inject({.where = "/api/login", .change = [](const std::string& honest) {
                         Json answer = Json::Parse(honest);
                         Json bonuses = Json::Array();
                         for (Json bonus : answer["login"]["bDa"])
                             bonuses.Add(bonus.Set("rGs", Json::Array()));
                         return answer.Set("login", Json(answer["login"]).Set("bDa", bonuses)).Write();
                     }});
    StartInLobby();
    EXPECT_EQ(m_game.Text("InviteFriend/Amount"), "");
    m_game.Click("InviteFriend");
    m_game.Wait("Refer/NoBonus");
    m_game.Click("Subtabs/[A friend's code]");
    m_game.Wait("Redeem/Bonus/Heading", "A gift for you");
    m_game.Click("Tabs/[Send gifts]");
    m_game.Wait("Connect/Facebook");
    EXPECT_FALSE(m_game.IsVisible("Connect/Bonus"));
    m_game.Click("Tabs/[Invite]");
    m_game.Wait("Refer/NoBonus");
}

TEST_F(PlatformSocial, AFriendsCodeIsRedeemedOnceByEachPlayer)
{
    StartInLobby({.level = 19, .coins = 1000, .testAccounts = true});
    std::string friendsCode = server::ReferralCode(m_server.CreateAccount("a friend"));
    // A capital at the front shows that a code is accepted whatever the case of its letters.
    friendsCode[0] = char(std::toupper(friendsCode[0]));
    m_game.IgnoreErrors("claimBonus");
    m_game.Click("InviteFriend");
    m_game.Click("Subtabs/[A friend's code]");
    const auto enter = [&](const std::string& code) {
        m_game.Key(Key::End); // The field has the keys, also after a wrong code.
        Erase(6);
        m_game.Type(code);
    };

    enter("ab");
    m_game.Type("1");
    m_game.Wait("Form/Error", "*letters only*");
    EXPECT_EQ(m_game.Text("Form/Code"), "ab");
    EXPECT_FALSE(m_game.CanClick("Form/Redeem"));
    for (const auto& [code, error] :
         {std::pair{server::ReferralCode(app::Driver::playerId), "This is your own code*"},
          {"nobody", "There is no such code*"}}) {
        enter(code);
        m_game.Key(Key::Enter);
        m_game.Wait("Form/Error", error);
    }
    m_game.Screenshot("redeem");
    enter(friendsCode);
    const auto setWrongCodes = [&](int count) {
        ChangeRecord("bonuses", [=](Json& record) { record.Set("wrongCodes", count); });
    };
    // With ten wrong codes on record even the right code is refused. Once the count is 0 again the
    // same entry succeeds without being typed anew, so the refusal must leave the field filled.
    setWrongCodes(10);
    m_game.Click("Form/Redeem");
    m_game.Wait("Form/Error", "You have entered too many wrong codes.*");
    m_game.Screenshot("locked");
    setWrongCodes(0);
    m_game.Click("Form/Redeem");
    m_game.Wait("ReferRedeemBonusPopup/Collect");
    m_game.Run(1);
    EXPECT_EQ(m_game.Text("Header/CoinBox/CoinsText"), "1,000") << "The coins fly when they are collected.";
    m_game.Key(Key::Enter);
    m_game.WaitGone("ReferRedeemBonusPopup");
    ExpectCoins(6000);

    m_game.Click("InviteFriend");
    m_game.Wait("SocialPopup/Copy");
    EXPECT_FALSE(m_game.IsVisible("Subtabs"));
    m_game.Click("SocialPopup/CloseButton");

    // The second account holds the Google identity that the sign-in below will present, so that
    // sign-in opens it. This player has redeemed nothing, and the tab for a friend's code must be
    // back: it depends on the player and not on the device.
    m_server.Change(m_server.CreateAccount("another device", {.coins = 4321}), [](server::Player& other) {
        other.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
    });
    m_game.Click("SocialButtons/Google");
    m_game.Click("MessagePopup/OK"); // "You are now playing as ..."
    m_game.Wait("Header/CoinsText", "4,321");
    m_game.Click("InviteFriend");
    m_game.Wait("Subtabs/[A friend's code]");
}

TEST_F(PlatformSocial, TheReferralCodeOfALinkIsRedeemedAtTheStart)
{
    StartInLobby({.coins = 1000});
    const std::string code = server::ReferralCode(m_server.CreateAccount("a friend"));
    m_game.CurrentSetup().link = "marrowfell://open?iNTn=" + code;
    m_server.Inject({.where = "/api/claimBonus", .change = [](const std::string& honest) {
                         Json answer = Json::Parse(honest);
                         Json claim = answer["claimBonus"];
                         // Only the answer is changed, not the account. The popup must therefore
                         // show 5,432, while the balance is what the server really booked: 1,000 +
                         // 5,000.
                         claim.Set("bAd", Json(claim["bAd"]).Set("cGs", 5432));
                         return answer.Set("claimBonus", claim).Write();
                     }});
    m_game.Restart();
    WaitForLobby();
    m_game.Wait("ReferRedeemBonusPopup", "Welcome to the inn");
    m_game.Wait("ReferRedeemBonusPopup/Goods", "*5,432*"); // what was paid, and not what was promised
    m_game.Click("ReferRedeemBonusPopup/Collect");
    ExpectCoins(6000);
    EXPECT_EQ(m_game.Log().find(code), std::string::npos);
}

}
