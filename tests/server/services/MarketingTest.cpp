#include "engine/core/Error.h"
#include "server/Files.h"
#include "server/LocalServer.h"
#include "server/World.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace server;
using namespace std::chrono_literals;

namespace {

class MarketingService : public testing::Test {
protected:
    MarketingService()
    {
        server.AddCampaign("test", Json::Parse(R"({"zones": {
            "gift": {"lasts": 60, "uses": 2, "renews": 600, "acn": {"id": 36, "vas": [{"vae": "a"}]},
                     "dCt": {"cot": [{"gds": 100}]}},
            "sale": {"acn": {"id": 2, "vas": [{"vae": "b"}]}, "dCt": {"cot": [{"gds": 100}]}},
            "door": {"lon": "H1", "chn": ["gift"], "acn": {"id": 4}}}})"));
    }

    Json Run(const std::string& command, const Json& body)
    {
        Json reply;
        server.Access([&](World& world) {
            reply = world.api.Run("/api/" + command, *world.players.Find(player), body);
        });
        return reply;
    }
    bool Use(const std::string& command, const std::string& zone, const std::string& value)
    {
        const Json body =
            Json::Object({{"mDa", "test+" + zone + "+0"}, {"aVe", Json::Object({{"vae", value}})}});
        return Run(command, body)["sts"].Text() == "S";
    }
    Json Offers() { return Run("ims", Json::Object())["ims"]; }

    LocalServer server{{.clock = Clock::Manual(), .ownThread = false}};
    const int player = server.CreateAccount("device", {.coins = 0});
};

}

TEST_F(MarketingService, GivesNothingForARequestThatDoesNotMatchItsZone)
{
    EXPECT_FALSE(Use("claimDynamicBonus", "sale", "b")) << "what is for sale cannot be claimed";
    EXPECT_FALSE(Use("imsExchange", "sale", "b"));
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "b"));
    server.RunCampaigns({"none"});
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(server.Account(player).coins, 0);
}

TEST_F(MarketingService, KeepsTheLimitsOfAZoneUntilTheyAreRenewed)
{
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(Offers()["iZMp"]["gift"]["uLt"].Write(), R"({"cot":1,"max":2})");
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(Offers()["rIZs"].Write(), R"(["gift","door"])") << "a banner goes with its popup";

    server.Advance(600s);
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    server.Advance(60s);
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(server.Account(player).coins, 300);
}

TEST(Campaigns, NameOnlyContentAndZonesThatExistAndShareNoId)
{
    Campaigns campaigns;
    EXPECT_THROW(campaigns.Run({"misspelt"}), engine::Error);
    std::set<std::string> zones, packages;
    for (const auto& [name, campaign] : campaigns.All()) {
        SCOPED_TRACE(name);
        for (const auto& [id, zone] : campaign["zones"].Members()) {
            EXPECT_TRUE(zones.insert(id).second) << id;
            EXPECT_TRUE(std::filesystem::exists(ContentFolder() + '/' + zone["src"].Text())) << id;
            for (const Json& child : zone["chn"])
                EXPECT_TRUE(campaign["zones"].Has(child.Text())) << child.Text();
            for (const Json& value : zone["acn"]["vas"])
                EXPECT_TRUE(!value["ePId"] || packages.insert(value["vae"].Text()).second) << value.Write();
        }
        for (const auto& [id, decisions] : campaign["events"].Members())
            for (const Json& decision : decisions)
                for (const Json& zone : decision["iZs"])
                    EXPECT_TRUE(campaign["zones"].Has(zone.Text())) << zone.Text();
    }
}
