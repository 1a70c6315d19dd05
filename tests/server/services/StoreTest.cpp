#include "engine/data/Crypto.h"
#include "support/Prizes.h"
#include "support/WireClient.h"

namespace server {

namespace {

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
    const int buyer = client.player;
    client.Ask("/api/revokeUser", Json::Object());
    EXPECT_EQ(server.Account(buyer).device, "") << "the deleted account names nobody's device";
    EXPECT_EQ(client.Ask("/api/claimBonus", Json::Object({{"bTe", 1}}))["sts"].Text(), "F")
        << "the deleted account's session earns nothing more";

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
    for (const char* product :
         {"com.vantrellgames.marrowfell.0.99_coins_1", "com.vantrellgames.marrowfell.4.99_coins_3"})
        client.Ask("/api/purchase", Receipt(product, product));
    server.Advance(std::chrono::hours(23));
    client.SignIn(phone);
    const Json player = client.SignIn(phone)["plr"];
    EXPECT_EQ(std::tuple(player["rDs"].Int(), player["dFLLn"].Int(), player["aDs"].Int()),
              std::tuple(1, 0, 2));
    EXPECT_EQ(player["nOPs"].Int(), 2);
    EXPECT_NEAR(player["tPs2"].Double(), 5.98, 0.001);
    EXPECT_NEAR(player["aPs"].Double(), 2.99, 0.001);
}

// The operator closes the features while their offers are open.
TEST(StoreService, CreditsWhatClosedFeaturesHaveSold)
{
    LocalServer server({.clock = Clock::Manual(), .ownThread = false});
    server.RunFeatures({"battlePass", "giftCalendar", "piggy"});
    server.Prepare({.level = 20, .coins = 0});
    WireClient client(server);
    client.SignIn(Json::Object({{"dId", "phone"}}));
    const auto bankOfPlayer = [&] { return client.Ask("/services/piggy/getPiggy", Json::Object()); };
    const int64_t full = bankOfPlayer()["cap"].Long();
    server.Change(client.player, [&](Player& account) { account.records["piggy"].Set("coins", full); });
    const Json bank = bankOfPlayer();
    server.RunFeatures({"none"});

    const auto buy = [&](const std::string& product) {
        return CoinsIn(client.Ask("/api/purchase", Receipt(product, product))["rGs"]);
    };
    EXPECT_EQ(buy(bank["ePId"].Text()), full);
    // They can't deliver, so the money buys coins.
    EXPECT_EQ(buy(ReadData("battlePass.json")["product"].Text()), 400'000);
    EXPECT_EQ(buy("com.vantrellgames.marrowfell.4.99_gift_calendar"), 150'000);
    EXPECT_EQ(buy("com.vantrellgames.marrowfell.2.99_album_packs_2"), 50'000 + 20'000);
    EXPECT_EQ(bankOfPlayer()["sts"].Text(), "F");
}

// The operator has given products other names, or withdrawn them, between the payment and its receipt.
TEST(StoreService, CreditsProductsThatAreNoLongerForSale)
{
    LocalServer server({.clock = Clock::Manual(), .ownThread = false});
    server.RunFeatures({"battlePass"});
    server.Advance(std::chrono::days(3)); // A season begins then.
    server.Prepare({.level = 20, .coins = 0});
    WireClient client(server);
    client.SignIn(Json::Object({{"dId", "phone"}}));
    const auto buy = [&](const std::string& product) {
        return client.Ask("/api/purchase", Receipt(product, product).Set("pId", "season-pass"));
    };
    const auto hasPass = [&] {
        return client.Ask("/services/battlepass/getUserPlanProgress", Json::Object())["bTs"][1]["iEe"].Bool();
    };

    const std::string prefix = "com.vantrellgames.marrowfell.";
    EXPECT_EQ(CoinsIn(buy(prefix + "2.99_gone_1")["rGs"]), 50'000 + 20'000);
    for (const std::string& product : {std::string("gone"), prefix + "gone_1", prefix + "1e300_gone_1"})
        EXPECT_EQ(buy(product)["sts"].Text(), "F") << product;
    EXPECT_FALSE(hasPass()) << "only the product is proved";

    const Json pass = client.Ask("/services/battlepass/getActivePlan", Json::Object())["tCPe"][1];
    const std::string seen = prefix + "7.99_pass_0";
    server.Change(client.player, [&](Player& account) {
        std::string record = account.records["store"].Write();
        for (size_t at; (at = record.find(pass["ePId"].Text())) != record.npos;)
            record.replace(at, pass["ePId"].Text().size(), seen);
        account.records["store"] = Json::Parse(record);
    });
    buy(seen);
    EXPECT_TRUE(hasPass());
}

// The operator changes the offers while a player looks at them.
TEST(StoreService, APlayerGetsAndPaysWhatTheScreenSays)
{
    LocalServer server({.clock = Clock::Manual(), .ownThread = false});
    const auto sell = [&](int coins, int gems) {
        Json campaign = Json::Parse(R"({"zones": {
            "sale": {"acn": {"id": 2, "vas": [{"vae": "b", "ePId": "bag"}]}},
            "swap": {"acn": {"id": 90, "vas": [{"vae": "s"}]}}}})");
        Json zones = campaign["zones"];
        const auto offer = [](const Json& entry) { return Json::Object({{"cot", Json::Array({entry})}}); };
        const Json price = Json::Array({Json::Object({{"gTe", "G"}, {"quy", gems}})});
        zones.Set("sale", Json(zones["sale"]).Set("dCt", offer(Json::Object({{"gds", coins}}))));
        zones.Set("swap",
                  Json(zones["swap"]).Set("dCt", offer(Json::Object({{"gds", coins}, {"cGLt", price}}))));
        server.AddCampaign("test", campaign.Set("zones", zones));
    };
    server.Prepare({.coins = 0, .gems = 100});
    sell(1000, 1);
    WireClient client(server);
    client.SignIn(Json::Object({{"dId", "phone"}}));
    const Json exchange = Json::Object({{"mDa", "test+swap+0"}, {"aVe", Json::Object({{"vae", "s"}})}});

    const auto possessions = [&] {
        const Player account = server.Account(client.player);
        return std::pair(account.coins, account.gems);
    };

    // Each answer tells the present offers.
    sell(10, 50);
    client.Ask("/api/purchase", Receipt("bag", "t1"));
    EXPECT_EQ(possessions(), std::pair(int64_t(1000), int64_t(100)));
    sell(500, 7);
    client.Ask("/api/imsExchange", exchange);
    EXPECT_EQ(possessions(), std::pair(int64_t(1010), int64_t(50)));
    server.AddCampaign("test", Json::Parse(R"({"zones": {}})"));
    client.Ask("/api/purchase", Receipt("bag", "t2"));
    EXPECT_EQ(possessions().first, 1510) << "the offer is gone, and was paid for";
}

}

}
