/*
 * Plays a client of the HTTP interface from sign-in to restart: which account an identity opens,
 * how sessions end, what requests are refused and how bonuses, avatars and flags are stored. A
 * sign-in gives the client its player number and token, with which it signs later requests. The
 * tests compare the answers with the account that the server holds, and change that account
 * directly to reach states such as a ban. The last two tests work with an account file, one while
 * it cannot be written and one across two servers.
 */
#include "support/WireClient.h"

#include "server/World.h"
#include "support/TemporaryFolder.h"

namespace server {

namespace {

constexpr const char* success = "S";

int Error(const Json& reply)
{
    return reply["eNr"].Int();
}

Json Object(std::vector<Json::Member> members = {})
{
    return Json::Object(std::move(members));
}

class RestApiTest : public testing::Test {
protected:
    // The same device gets the same account again, and another device gets another, so tests
    // choose their players by this name.
    WireClient SignedIn(const char* device = "phone")
    {
        WireClient client(m_server);
        EXPECT_EQ(client.SignIn(Object({{"dId", device}}))["sts"].Text(), success);
        return client;
    }
    // Reads the balance from the server's account, so that an answer with a wrong balance cannot
    // confirm itself.
    int64_t Coins(const WireClient& client) { return m_server.Account(client.player).coins; }

    LocalServer m_server;
};

}

TEST_F(RestApiTest, KnowsPlayersAgain)
{
    WireClient client = SignedIn();
    const int guest = client.player;
    EXPECT_GT(guest, 0);
    client.SignIn(Object({{"dId", "phone"}}));
    EXPECT_EQ(client.player, guest);
    client.SignIn(Object({{"dId", "phone"}, {"eUy", "friendly"}})); // the ids belong together from now on
    EXPECT_EQ(client.player, guest);
    // The tablet is new, so it is the social id that leads to the guest.
    client.SignIn(Object({{"dId", "tablet"}, {"eUy", "friendly"}}));
    EXPECT_EQ(client.player, guest);
    client.SignIn(Object({{"dId", "tablet"}})); // the player has signed out there
    EXPECT_NE(client.player, guest);
    client.SignIn(Object({{"dId", "phone"}}));
    EXPECT_EQ(client.player, guest);
    client.SignIn(Object({{"dId", "somebody else"}}));
    EXPECT_NE(client.player, guest);
    // The guest already has an id of this kind, so a different one on the same phone means another
    // person.
    client.SignIn(Object({{"dId", "phone"}, {"eUy", "a visitor"}}));
    EXPECT_NE(client.player, guest);
    // Of this kind the guest has no id yet, so the new one is added to the account of the device.
    client.SignIn(Object({{"dId", "phone"}, {"eUy3", "the guest's other account"}}));
    EXPECT_EQ(client.player, guest);
    client.SignIn(Object({{"dId", "somebody else"}}));

    // The ids of other players stay theirs.
    const int other = client.player;
    // A known social id outweighs the device. It must not move the device to the guest, as the
    // next sign-in without it shows.
    client.SignIn(Object({{"dId", "somebody else"}, {"eUy", "friendly"}}));
    EXPECT_EQ(client.player, guest);
    client.SignIn(Object({{"dId", "somebody else"}}));
    EXPECT_EQ(client.player, other);
}

// Every stand-in of a social network used to have the same id.
TEST_F(RestApiTest, ASharedSocialIdBelongsToTheDeviceThatUsedItLast)
{
    const std::string shared = "stand-in-social-account";
    WireClient client(m_server);
    client.SignIn(Object({{"dId", "phone"}}));
    const int linked = client.player;
    // Writes the state straight into the account, as if the shared id had been linked and the
    // tablet had used it last.
    m_server.Change(linked, [&](Player& player) {
        player.identities.push_back("eUy:" + shared);
        player.device = "tablet";
    });
    // Neither the shared id nor an unknown one may open the account from a foreign device.
    for (const std::string& identity : {shared, std::string("a stranger's")}) {
        client.SignIn(Object({{"dId", "thief"}, {"eUy", identity}}));
        EXPECT_NE(client.player, linked);
    }
    // The tablet is the device noted in the account, so it gets in with a new social id. That id
    // is then linked and works from another device too.
    client.SignIn(Object({{"dId", "tablet"}, {"eUy", "its own"}}));
    EXPECT_EQ(client.player, linked);
    client.SignIn(Object({{"dId", "another"}, {"eUy", "its own"}}));
    EXPECT_EQ(client.player, linked);

    client.SignIn(Object({{"dId", "first phone"}}));
    const int other = client.player;
    // Here another device is noted, yet the first phone still finds its account. The shared id
    // does not count as the account's own, so a new one is accepted, where an own id would have
    // led to a new account.
    m_server.Change(other, [&](Player& player) {
        player.identities.push_back("eUy:" + shared);
        player.device = "second phone";
    });
    client.SignIn(Object({{"dId", "first phone"}, {"eUy", "an own one"}}));
    EXPECT_EQ(client.player, other);
}

TEST_F(RestApiTest, RefusesLoginsWithTheirReason)
{
    WireClient client(m_server);
    EXPECT_EQ(Error(client.SignIn(Object({{"dId", ""}}))), 1);
    client = SignedIn();
    m_server.Change(client.player, [](Player& player) { player.isBanned = true; });
    // A ban takes hold of the running session at once, not just of the next login.
    EXPECT_EQ(Error(client.Ask("/api/playerProfile", Object())), 803);
    EXPECT_EQ(Error(client.SignIn(Object({{"dId", "phone"}}))), 803);

    // Another device is needed here, as the account of the phone stays banned.
    client = SignedIn("tablet");
    m_server.SetMaintenance(true);
    EXPECT_EQ(Error(client.Ask("/api/playerProfile", Object())), 5002);
    // During maintenance a login is answered with a notice in place of the player, while other
    // requests get an error.
    EXPECT_TRUE(client.SignIn(Object({{"dId", "tablet"}})).Has("mae"));
    m_server.SetMaintenance(false);
    EXPECT_TRUE(client.SignIn(Object({{"dId", "tablet"}})).Has("plr"));
}

TEST_F(RestApiTest, EndsSessions)
{
    WireClient phone(m_server);
    WireClient tablet(m_server);
    phone.SignIn(Object({{"dId", "phone"}, {"eUy", "friendly"}}));
    const std::string before = phone.token;
    // Even on the same device a new login replaces the token.
    phone.SignIn(Object({{"dId", "phone"}}));
    EXPECT_NE(phone.token, before);

    tablet.SignIn(Object({{"dId", "tablet"}, {"eUy", "friendly"}}));
    // The social id makes both devices one player, and the later sign-in ends the earlier session
    // with an error of its own.
    EXPECT_EQ(Error(phone.Ask("/api/playerProfile", Object())), 801);
    EXPECT_EQ(tablet.Ask("/api/playerProfile", Object())["sts"].Text(), success);

    m_server.EndSessions();
    // The request is unsigned, which alone would give 403, so the session is checked before the
    // signature.
    EXPECT_EQ(tablet.Post("/api/playerProfile", "{}").status, 401);
    tablet.token = "INVALID_LOGIN_TOKEN";
    // With this text as its token the client gets a reply with error 1, where the ended session
    // got a bare 401.
    EXPECT_EQ(Error(tablet.Ask("/api/playerProfile", Object())), 1);
}

TEST_F(RestApiTest, ChecksWhatItIsAsked)
{
    const WireClient client = SignedIn();
    const std::string profile = "/api/playerProfile";
    EXPECT_EQ(client.Post(profile, "{}", client.Signature("{}")).status, 200);
    EXPECT_EQ(client.Post(profile, "{}").status, 403);
    // The signature covers the exact bytes: one space more is the same JSON but another body.
    EXPECT_EQ(client.Post(profile, "{ }", client.Signature("{}")).status, 403);
    EXPECT_EQ(client.Post("/api/updateUserInfo", "{}", client.Signature("x")).status, 403);
    // These bodies are signed correctly, so they get past that check and are refused for not being
    // JSON objects.
    for (const char* body : {"", "{", "[]", "7"})
        EXPECT_EQ(client.Post(profile, body, client.Signature(body)).status, 400) << body;

    // A valid session and signature do not open the data of another player.
    const Json flags = client.Ask("/services/clientcache/getAll", Object({{"uId", client.player + 1}}));
    EXPECT_EQ(Error(flags), 1);
}

TEST_F(RestApiTest, RefusesTheUnknownQuietlyByName)
{
    const WireClient client = SignedIn();
    // In these cases the name is what follows the first double slash, or the last segment where
    // there is none. A third slash therefore stays in the name.
    const std::pair<const char*, const char*> cases[] = {
        {"/api/getContests", "getContests"},
        {"/services/piggy/getPiggy", "getPiggy"},
        {"/services/admin/quests//resetAll", "resetAll"},
        {"/services/admin///admin/updateGps", "/admin/updateGps"},
    };
    for (const auto& [path, name] : cases)
        EXPECT_EQ(client.Post(path, "{}", client.Signature("{}")).body,
                  Object({{name, Object({{"sts", "F"}, {"eNr", 1}})}}).Write());
}

TEST_F(RestApiTest, LetsOnlyTestersChangeAccounts)
{
    const WireClient client = SignedIn();
    // Five billion does not fit into 32 bits, so this also checks that coins keep their full width
    // on the way.
    const Json much = Object({{"cos", 5'000'000'000}, {"uId", client.player}});
    const Json identity = Object({{"oUId", client.player}});
    EXPECT_EQ(Error(client.Ask("/services/admin//updateCoins", much)), 1);
    EXPECT_EQ(Error(client.Ask("/services/agentsmith/getUserIdentity", identity)), 1);
    EXPECT_EQ(Coins(client), Player().coins);

    // The right is looked up with each request, so the same session may do now what it was refused
    // before.
    m_server.Change(client.player, [](Player& player) { player.isTester = true; });
    EXPECT_EQ(client.Ask("/services/admin//updateCoins", much)["sts"].Text(), success);
    EXPECT_EQ(Coins(client), 5'000'000'000);
    EXPECT_EQ(client.Ask("/services/agentsmith/getUserIdentity", identity)["dId"].Text(), "phone");
}

TEST_F(RestApiTest, PaysEachBonusOnce)
{
    const WireClient client = SignedIn();
    const std::string body = R"({"bTe":1})";
    // The headers are kept because a repetition must carry the signature of the first attempt; a
    // newly signed request would count as another claim.
    auto headers = client.Signature(body);
    const auto first = client.Post("/api/claimBonus", body, headers);
    const int64_t coins = Coins(client);
    EXPECT_GT(coins, Player().coins);

    // The answer got lost: the same again, and no more coins.
    headers.push_back("Retry: 1");
    EXPECT_EQ(client.Post("/api/claimBonus?retry=1", body, headers).body, first.body);
    // A fresh request for the same bonus is no repetition, so it gets an error and not the earlier
    // answer.
    EXPECT_EQ(Error(client.Ask("/api/claimBonus", Object({{"bTe", 1}}))), 1);
    EXPECT_EQ(Coins(client), coins);

    const Json daily = client.Ask("/api/claimBonus", Object({{"bTe", 12}}));
    EXPECT_EQ(daily["cBe"].Long(), coins + daily["bAd"]["cGs"].Long());
    // The answer names the day that comes next: after the first claim that is 2.
    EXPECT_EQ(daily["bAd"]["nSp"].Int(), 2);
    EXPECT_EQ(Coins(client), daily["cBe"].Long());
    EXPECT_EQ(Error(client.Ask("/api/claimBonus", Object({{"bTe", 12}}))), 1);

    // Two days away, and the streak begins again.
    const auto claimAfter = [&](int hours) {
        m_server.Advance(std::chrono::hours(hours));
        return client.Ask("/api/claimBonus", Object({{"bTe", 12}}))["bAd"]["nSp"].Int();
    };
    EXPECT_EQ(claimAfter(24), 3);
    // A whole day was missed, so this claim is day 1 again and 2 comes next, where an unbroken
    // streak would give 4.
    EXPECT_EQ(claimAfter(48), 2);
    // A stored day far beyond the last must not lead further up.
    m_server.Change(client.player, [](Player& player) { player.records["bonuses"].Set("nextDay", 99); });
    EXPECT_EQ(claimAfter(24), 1) << "after the last day comes the first";
}

TEST_F(RestApiTest, ANewNameLeavesTheAvatar)
{
    const WireClient client = SignedIn();
    const auto update = [&](const Json& body) { return client.Ask("/api/updateUserInfo", body, false); };
    update(Object({{"avr", Object({{"me", 1}})}}));
    update(Object({{"nie", "Tilda"}}));
    // An avatar that is no object spoils the whole request, so the valid name beside it is not
    // taken either.
    EXPECT_EQ(Error(update(Object({{"avr", 7}, {"nie", "Finn"}}))), 1);
    m_server.Change(client.player, [](const Player& player) {
        // The name is kept inside the avatar, so each of the two updates had to leave the other's
        // field alone.
        EXPECT_EQ(player.avatar.Write(), R"({"me":1,"n":"Tilda"})");
    });
}

TEST_F(RestApiTest, AnswersBatchesInOrder)
{
    const WireClient client = SignedIn();
    const Json who = Object({{"uId", client.player}});
    // Paths in a batch lack the leading /services. The answers form a list in the order of the
    // requests, and the failure of the first does not stop the second.
    const Json batch = Object({{"mRs", Object({{"/piggy/getPiggy", who}, {"/quests/getQuests", who}})}});
    const Json answers = client.Ask("/services/multirequests/getMultiRequests", batch)["res"];
    EXPECT_EQ(answers[0]["getPiggy"]["eNr"].Int(), 1);
    EXPECT_EQ(answers[1]["getQuests"]["sts"].Text(), success);
}

TEST(AccountsTest, GoodsThatCannotBeSavedAreRefused)
{
    const TemporaryFolder folder;
    const std::string data = folder.path + "/data";
    std::filesystem::create_directory(data);
    LocalServer server({.accounts = data + "/accounts.json"});
    WireClient client(server);
    client.SignIn(Object({{"dId", "phone"}}));
    WireClient inviter(server);
    // Both players must sign in while the folder is still there, and the inviter's code comes with
    // the login.
    const Json code = inviter.SignIn(Object({{"dId", "tablet"}}))["plr"]["iNTn"];
    const auto claim = [&] { return client.Ask("/api/claimBonus", Object({{"bTe", 1}})); };
    const auto enterCode = [&] {
        return client.Ask("/api/claimBonus", Object({{"bTe", 25}, {"iCe", code}}));
    };

    std::filesystem::rename(data, folder.path + "/lost"); // No file can be written now.
    // A claim that cannot be saved must be undone in memory too, or the player would keep coins
    // that a restart takes away.
    EXPECT_EQ(Error(claim()), 5003);
    EXPECT_EQ(Error(enterCode()), 5003);
    EXPECT_EQ(server.Account(client.player).coins, Player().coins);
    // Reading needs no file, so the failed claims must not have harmed the session.
    EXPECT_EQ(client.Ask("/api/playerProfile", Object())["sts"].Text(), success);

    std::filesystem::rename(folder.path + "/lost", data);
    EXPECT_EQ(claim()["sts"].Text(), success) << "the bonus has not been used up";
    EXPECT_EQ(enterCode()["sts"].Text(), success);
    // The failed attempt must have left no entry with the inviter, or there would be two now.
    EXPECT_EQ(server.Account(inviter.player).records["bonuses"]["joined"].Count(), 1u)
        << "the inviter is paid once";
}

TEST(AccountsTest, OutliveTheServer)
{
    const TemporaryFolder folder;
    const LocalServer::Options options{.accounts = folder.path + "/accounts.json"};
    const Json avatar = Object({{"me", 1}, {"d", "0|1|0|||||||"}});
    int player = 0;
    {
        LocalServer server(options);
        WireClient client(server);
        EXPECT_FALSE(client.SignIn(Object({{"dId", "phone"}}))["plr"].Has("avr"));
        player = client.player;
        client.Ask("/api/updateUserInfo", Object({{"avr", avatar}, {"nie", "Tilda"}}), false);
        client.Ask("/services/clientcache/set", Object({{"key", "tU"}, {"value", 1}}));
        client.Ask("/services/clientcache/set", Object({{"key", "wU"}, {"value", "1"}}));
        // Deleting a flag has to last as well: it must not come back with the restart.
        client.Ask("/services/clientcache/delete", Object({{"key", "wU"}}));
        client.Ask("/api/claimBonus", Object({{"bTe", 1}}));
    }
    LocalServer server(options);
    WireClient client(server);
    const Json described = client.SignIn(Object({{"dId", "phone"}}))["plr"];
    EXPECT_EQ(client.player, player);
    // The name was sent beside the avatar and comes back inside it.
    EXPECT_EQ(described["avr"]["n"].Text(), "Tilda");
    EXPECT_EQ(described["avr"]["d"].Text(), avatar["d"].Text());
    EXPECT_GT(described["cBe"].Long(), Player().coins);
    // The flag set above has kept its number. The other two were not set here and are reported as
    // 0.
    EXPECT_EQ(client.Ask("/services/clientcache/getAll", Object())["cachedData"].Write(),
              R"({"tU":1,"sFt":0,"IN_GAME_DECKS_BUTTON_SHOWN":0})");
}

}
