// A server can run any choice of the features.
#include "server/services/Service.h"
#include "support/AllFeatures.h"
#include "support/WirePlayer.h"

namespace server {

namespace {

// One server and one player last through a test while the features are switched around them, so
// goods granted under one choice can be looked at under another. The sign-in follows the switch,
// because m_login has to show the new choice.
class ClosedFeaturesTest : public testing::Test {
protected:
    void Run(std::vector<std::string> features)
    {
        m_server.RunFeatures(features);
        m_login = m_player.SignIn();
    }
    // Declared before the player, which is built from it and has to be gone first.
    LocalServer m_server{{.clock = Clock::Manual(), .seed = 7, .ownThread = false}};
    WirePlayer m_player{m_server, {.level = 30, .coins = 0}};
    Json m_login;
};

}

TEST_F(ClosedFeaturesTest, TheirGoodsWaitForThem)
{
    Run({"none"});
    m_server.Grant(m_player.Id(), Json::Parse(R"([{"gTe":"K","cMRy":2,"quy":3},{"gTe":"PP","quy":5}])"));
    Run({"battlePass", "albums"});
    const Player player = m_server.Account(m_player.Id());
    const Json album = player.records.at("albums")["albums"][0]["id"];
    for (const Json& pack : player.goods)
        EXPECT_EQ(m_player.Rest()
                      .Ask("/services/collectibles/openPack",
                           Json::Object({{"pId", pack["id"]}, {"aId", album}}))["sts"]
                      .Text(),
                  "S")
            << pack.Write();
    // The five PP granted while no feature ran have become crowns.
    EXPECT_EQ(player.records.at("pass")["crowns"].Int(), 5);
}

TEST_F(ClosedFeaturesTest, WhatAFeatureNeedsRunsWithIt)
{
    m_server.RunFeatures({"battlePass"});
    m_server.Access([](World& world) {
        EXPECT_TRUE(world.Feature("missions")) << "Only they bring crowns.";
        EXPECT_FALSE(world.Feature("albums"));
    });
}

TEST_F(ClosedFeaturesTest, GemsAreSoldWhileSomethingTakesThem)
{
    const auto areSold = [&] { return m_login["ims"]["iZMp"].Has("gems"); };
    Run({"none"});
    EXPECT_FALSE(areSold());
    Run({"miniGame"});
    EXPECT_TRUE(areSold());
    // The campaign is set going by hand, so the gems have a use that doesn't come from the
    // features.
    m_server.Access([](World& world) { world.campaigns.Run({"gem-swap"}); });
    Run({"quests"});
    EXPECT_TRUE(areSold());
}

TEST_F(ClosedFeaturesTest, TheirCampaignsDoNotRun)
{
    // With all campaigns asked for, a zone that is missing is missing because its feature is off.
    // Campaigns without a feature may still show.
    m_server.Access([](World& world) { world.campaigns.Run({"all"}); });
    Run({"none"});
    m_server.Access([&](World& world) {
        for (const auto& [name, campaign] : world.campaigns.All())
            for (const auto& [id, zone] : campaign["zones"].Members())
                EXPECT_FALSE(campaign["feature"] && m_login["ims"]["iZMp"].Has(id)) << id;
    });
}

}
