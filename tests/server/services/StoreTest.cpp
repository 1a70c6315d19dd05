#include "engine/data/Crypto.h"
#include "server/Files.h"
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
    EXPECT_EQ(client.Ask("/api/claimBonus", Json::Object({{"bTe", 1}}))["sts"].Text(), "F")
        << "the deleted account's session earns nothing more";

    client.SignIn(Json::Object({{"dId", "phone"}}));
    ASSERT_NE(client.player, buyer);
    EXPECT_EQ(client.Ask("/api/purchase", purchase)["eNr"].Int(), 802);
    EXPECT_EQ(server.Account(client.player).coins, Player().coins);
}

TEST(StoreService, SellsGemsToAPlayerWhoHasGotSome)
{
    LocalServer server;
    WireClient client(server);
    const Json login = client.SignIn(Json::Object({{"dId", "phone"}}));
    EXPECT_FALSE(login["ims"]["iZMp"].Has("gems"));
    const Json purchase = Receipt("com.vantrellgames.marrowfell.19.99_coins_5", "t1");
    EXPECT_TRUE(client.Ask("/api/purchase", purchase)["ims"]["iZMp"].Has("gems"));
}

// The operator closes the features while their offers are open.
TEST(StoreService, CreditsWhatClosedFeaturesHaveSold)
{
    LocalServer server({.clock = Clock::Manual(), .ownThread = false});
    const std::vector<std::string> features{"battlePass", "giftCalendar", "piggy"};
    server.RunFeatures(features);
    server.Prepare({.level = 20, .coins = 0});
    WireClient client(server);
    client.SignIn(Json::Object({{"dId", "phone"}}));
    const Json bank = client.Ask("/services/piggy/getPiggy", Json::Object());
    server.RunFeatures({"none"});

    const std::string products[] = {bank["ePId"].Text(), ReadData("battlePass.json")["product"].Text(),
                                    "com.vantrellgames.marrowfell.4.99_gift_calendar"};
    for (const std::string& product : products)
        EXPECT_EQ(client.Ask("/api/purchase", Receipt(product, product))["sts"].Text(), "S") << product;
    EXPECT_EQ(client.Ask("/services/piggy/getPiggy", Json::Object())["sts"].Text(), "F");
    EXPECT_GE(server.Account(client.player).coins, bank["cBe"].Long());

    server.RunFeatures(features);
    const Json login = client.SignIn(Json::Object({{"dId", "phone"}}));
    EXPECT_NE(login["ims"]["fes"][0]["pSs"].Text(), "L") << "the calendar is the player's";
    EXPECT_EQ(server.Account(client.player).records["pass"]["passes"].Int(), 1);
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
