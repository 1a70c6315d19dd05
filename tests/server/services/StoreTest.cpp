/*
 * Sends purchases and logins to a local server as a client would, and checks the answers together
 * with the accounts that the server keeps. Each test builds its own LocalServer, connects a
 * WireClient and signs in with the device "phone" before it asks for anything else. Receipt makes
 * the proof of payment that the purchase requests carry.
 */
#include "engine/data/Crypto.h"
#include "support/Prizes.h"
#include "support/WireClient.h"

namespace server {

namespace {

// The proof is the hex SHA-1 of "test-store:", the product, a colon and the transaction, so equal
// arguments give an equal receipt, which a test can present twice.
Json Receipt(const std::string& product, const std::string& transaction)
{
    return Json::Object(
        {{"ePId", product},
         {"tId", transaction},
         {"rct", engine::data::ToHex(engine::data::Sha1("test-store:" + product + ':' + transaction))}});
}

TEST(StoreService, AReceiptPaysOneAccountEvenIfThatIsDeleted)
{
    LocalServer server;
    WireClient client(server);
    const std::string product = "com.vantrellgames.marrowfell.0.99_coins_1";
    const Json purchase = Receipt(product, "t1");
    client.SignIn(Json::Object({{"dId", "phone"}}));
    EXPECT_EQ(client.Ask("/api/purchase", purchase)["cBe"].Long(), Player().coins + 20'000);
    // Kept because the next sign-in changes client.player.
    const int buyer = client.player;
    client.Ask("/api/revokeUser", Json::Object());
    EXPECT_EQ(server.Account(buyer).device, "") << "the deleted account names nobody's device";
    EXPECT_EQ(client.Ask("/api/claimBonus", Json::Object({{"bTe", 1}}))["sts"].Text(), "F")
        << "the deleted account's session earns nothing more";

    // The device is free again after the deletion, so the same "phone" must get a new account.
    // Without that the checks below would prove nothing, hence the ASSERT.
    client.SignIn(Json::Object({{"dId", "phone"}}));
    ASSERT_NE(client.player, buyer);
    EXPECT_EQ(client.Ask("/api/purchase", purchase)["eNr"].Int(), 802);
    EXPECT_EQ(server.Account(client.player).coins, Player().coins);
}

TEST(StoreService, SellsGemsToAPlayerWhoHasGotSome)
{
    LocalServer server({.features = {"miniGame"}});
    WireClient client(server);
    const Json login = client.SignIn(Json::Object({{"dId", "phone"}}));
    EXPECT_FALSE(login["ims"]["iZMp"].Has("gems"));
    const Json purchase = Receipt("com.vantrellgames.marrowfell.19.99_coins_5", "t1");
    EXPECT_TRUE(client.Ask("/api/purchase", purchase)["ims"]["iZMp"].Has("gems"));
}

// "24% more" compares what a dollar buys with the smallest package.
TEST(StoreService, PromisesAsManyMoreCoinsAsThePackagesHold)
{
    LocalServer server({.features = {"miniGame"}});
    WireClient client(server);
    const auto percents = [&] {
        std::string text;
        for (const Json& package : client.SignIn(Json::Object({{"dId", "phone"}}))["ims"]["bPe"]["pks"])
            text += package["dit"].Text() + " ";
        return text;
    };
    EXPECT_EQ(percents(), "0 24 48 98 147 197 ");
    // Only the third package changes with this item in hand, from 48 to 68 percent.
    server.Grant(client.player, Json::Parse(R"([{"gTe": "I", "id": 503}])"));
    EXPECT_EQ(percents(), "0 24 68 98 147 197 ") << "coins take the place of the item";
}

// The figures by which the operator tells regulars and payers.
TEST(StoreService, TheLoginTellsHowOftenAPlayerComesAndPays)
{
    constexpr int64_t evening = 1'700'000'000;
    LocalServer server({.clock = Clock::Manual(evening), .ownThread = false});
    WireClient client(server);
    const Json phone = Json::Object({{"dId", "phone"}});
    client.SignIn(phone);
    // The product also serves as the transaction, which makes the two payments distinct: 0.99 +
    // 4.99 = 5.98 in total, 2.99 on average.
    for (const char* product :
         {"com.vantrellgames.marrowfell.0.99_coins_1", "com.vantrellgames.marrowfell.4.99_coins_3"})
        client.Ask("/api/purchase", Receipt(product, product));
    // As Unix time the clock starts at 22:13 UTC, so 23 hours later it is the next calendar day,
    // though no full 24 hours have passed.
    server.Advance(std::chrono::hours(23));
    client.SignIn(phone);
    const Json player = client.SignIn(phone)["plr"];
    EXPECT_EQ(std::tuple(player["rDs"].Int(), player["dFLLn"].Int(), player["aDs"].Int()),
              std::tuple(1, 0, 2));
    EXPECT_EQ(player["nOPs"].Int(), 2);
    EXPECT_NEAR(player["tPs2"].Double(), 5.98, 0.001);
    EXPECT_NEAR(player["aPs"].Double(), 2.99, 0.001);
}

// The operator has withdrawn products between the payment and its receipt.
TEST(StoreService, CreditsProductsThatAreNoLongerForSale)
{
    LocalServer server({.clock = Clock::Manual(), .ownThread = false});
    server.Prepare({.level = 20, .coins = 0});
    WireClient client(server);
    client.SignIn(Json::Object({{"dId", "phone"}}));
    const auto buy = [&](const std::string& product) {
        return client.Ask("/api/purchase", Receipt(product, product).Set("pId", "season-pass"));
    };
    const std::string prefix = "com.vantrellgames.marrowfell.";
    EXPECT_EQ(CoinsIn(buy(prefix + "2.99_gone_1")["rGs"]), 50'000 + 20'000);
    // None of these may be credited: the first lacks the prefix, the second has no price in its
    // name, and the third has an absurdly large one.
    for (const std::string& product : {std::string("gone"), prefix + "gone_1", prefix + "1e300_gone_1"})
        EXPECT_EQ(buy(product)["sts"].Text(), "F") << product;
}

}

}
