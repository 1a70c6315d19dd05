#include "engine/data/Crypto.h"
#include "support/WireClient.h"

namespace server {

namespace {

TEST(StoreService, AReceiptPaysOneAccountEvenIfThatIsDeleted)
{
    LocalServer server;
    WireClient client(server);
    const std::string product = "com.vantrellgames.marrowfell.0.99_coins_1";
    const Json purchase =
        Json::Object({{"ePId", product},
                      {"tId", "t1"},
                      {"rct", engine::data::ToHex(engine::data::Sha1("test-store:" + product + ":t1"))}});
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
    const std::string product = "com.vantrellgames.marrowfell.19.99_coins_5";
    const Json purchase =
        Json::Object({{"ePId", product},
                      {"tId", "t1"},
                      {"rct", engine::data::ToHex(engine::data::Sha1("test-store:" + product + ":t1"))}});
    EXPECT_TRUE(client.Ask("/api/purchase", purchase)["ims"]["iZMp"].Has("gems"));
}

}

}
