// A server can run any choice of the features. What belongs to the others is neither promised, sold nor paid.
#include "server/features/Seasons.h"
#include "server/services/Service.h"
#include "support/AllFeatures.h"
#include "support/WirePlayer.h"

namespace server {

namespace {

class ClosedFeaturesTest : public testing::Test {
protected:
    ClosedFeaturesTest() { m_server.Advance(std::chrono::hours(24 * 3)); } // Every season has begun then.

    void Run(std::vector<std::string> features)
    {
        m_server.RunFeatures(features);
        m_login = m_player.SignIn();
    }
    Json& Record(World& world, const char* name) const
    {
        return world.players.Find(m_player.Id())->records[name];
    }
    // Returns the goods that wait for the player, by the services from which they come.
    std::map<std::string, Json> Leftovers() const
    {
        std::map<std::string, Json> leftovers;
        for (const Json& entry : m_login["lOs"]["lst"])
            leftovers[entry["org"].Text()] = entry["gLt"];
        return leftovers;
    }

    LocalServer m_server{{.clock = Clock::Manual(), .seed = 7, .ownThread = false}};
    WirePlayer m_player{m_server, {.level = 30, .coins = 0}};
    Json m_login;
};

}

TEST_F(ClosedFeaturesTest, NobodyIsPromisedTheirGoods)
{
    for (const std::string& name : AllFeatures()) {
        SCOPED_TRACE(name);
        Run({name});
        m_server.Access([&](World& world) {
            std::string answers;
            Player& player = *world.players.Find(m_player.Id());
            for (const std::string& path : world.api.Paths())
                if (path.starts_with("/services/") && path.find("/get") != path.npos)
                    answers += world.Outgoing(world.api.Run(path, player, Json::Object())).Write();
            for (const auto& [other, registration] : Service::Features())
                for (const std::string& kind : registration.goods)
                    if (const Json good = Json::Object({{"gTe", kind}}); !world.IsOfUse(good))
                        EXPECT_EQ(answers.find("\"gTe\":\"" + kind + '"'), answers.npos) << kind;
        });
    }
}

TEST_F(ClosedFeaturesTest, TheirGoodsArePaidInCoins)
{
    Run({"none"});
    int64_t coins = 0;
    for (const auto& [name, registration] : Service::Features())
        for (const std::string& kind : registration.goods) {
            m_server.Grant(m_player.Id(), Json::Array({Json::Object({{"gTe", kind}, {"quy", 2}})}));
            const int64_t before = std::exchange(coins, m_server.Account(m_player.Id()).coins);
            EXPECT_GT(coins, before) << kind;
        }
    EXPECT_TRUE(m_server.Account(m_player.Id()).goods.IsEmpty());
}

// Other features and the levels still promise them.
TEST_F(ClosedFeaturesTest, GoodsOfARemovedFeatureArePaidInCoins)
{
    Run({"none"});
    auto removed = Service::Features().extract("albums");
    m_server.Grant(m_player.Id(), Json::Parse(R"([{"gTe":"K","cMRy":2,"quy":3}])"));
    Service::Features().insert(std::move(removed));
    EXPECT_EQ(m_server.Account(m_player.Id()).coins,
              3 * ReadData("levels.json")["coinsInPlaceOf"]["K"].Long());
    EXPECT_TRUE(m_server.Account(m_player.Id()).goods.IsEmpty());
}

// Earlier versions kept them although no service took them over.
TEST_F(ClosedFeaturesTest, GoodsWithoutAnIdAreOfUseAgain)
{
    Run({"battlePass", "albums"});
    const size_t packs = m_server.Account(m_player.Id()).goods.Count();
    m_server.Change(m_player.Id(), [](Player& player) {
        player.goods.Add(Json::Parse(R"({"gTe":"K","cMRy":2,"quy":3})"))
            .Add(Json::Parse(R"({"gTe":"PP","quy":5})"));
    });
    Run({"battlePass"});
    Run({"battlePass", "albums"});
    const Player player = m_server.Account(m_player.Id());
    EXPECT_EQ(player.goods.Count(), packs + 3);
    const Json album = player.records.at("albums")["albums"][0]["id"];
    for (const Json& pack : player.goods)
        EXPECT_EQ(m_player.Rest()
                      .Ask("/services/collectibles/openPack",
                           Json::Object({{"pId", pack["id"]}, {"aId", album}}))["sts"]
                      .Text(),
                  "S")
            << pack.Write();
    EXPECT_EQ(player.records.at("pass")["crowns"].Int(), 5);
}

TEST_F(ClosedFeaturesTest, WhatAFeatureNeedsRunsWithIt)
{
    m_server.RunFeatures({"battlePass"});
    m_server.Access([](World& world) {
        EXPECT_TRUE(world.IsOffered("missions")) << "Only they bring crowns.";
        EXPECT_FALSE(world.IsOffered("albums"));
    });
}

TEST_F(ClosedFeaturesTest, GemsAreSoldWhileSomethingTakesThem)
{
    const auto areSold = [&] {
        const std::string coinPackages = m_login["ims"]["bPe"].Write();
        const bool hasPage = m_login["ims"]["iZMp"].Has("gems");
        EXPECT_EQ(coinPackages.find(R"("gTe":"G")") != coinPackages.npos, hasPage);
        return hasPage;
    };
    Run({"none"});
    EXPECT_FALSE(areSold());
    Run({"miniGame"});
    EXPECT_TRUE(areSold());
    m_server.Access([](World& world) { world.campaigns.Run({"gem-swap"}); });
    Run({"quests"});
    EXPECT_TRUE(areSold());
}

TEST_F(ClosedFeaturesTest, TheirCampaignsDoNotRun)
{
    m_server.Access([](World& world) { world.campaigns.Run({"all"}); });
    Run({"none"});
    m_server.Access([&](World& world) {
        for (const auto& [name, campaign] : world.campaigns.All())
            for (const auto& [id, zone] : campaign["zones"].Members())
                EXPECT_FALSE(campaign["feature"] && m_login["ims"]["iZMp"].Has(id)) << id;
    });
}

// The features are switched off after the player has won or bought something, and come back later.
TEST_F(ClosedFeaturesTest, WhatWasWonOrPaidWaitsForThePlayer)
{
    Run(AllFeatures());
    m_server.Access([&](World& world) {
        Record(world, "pass").Set("crowns", 10).Set("passes", 1);
        Record(world, "calendar").Set("bought", world.scheduler.Seconds()).Set("claimed", Json::Array());
        Record(world, "race") = Json::Object({{"number", 1},
                                              {"goal", 3},
                                              {"items", 3},
                                              {"start", world.scheduler.Seconds()},
                                              {"finish", world.scheduler.Seconds()},
                                              {"prizes", Json::Array({Wallet::Coins(700)})}});
        const int contest = Seasons(ReadData("contests.json")).At(world.scheduler.Seconds()).id * 10;
        Record(world, "contests")
            .Set("entries",
                 Json::Object({{std::to_string(contest), Json::Object({{"points", 1'000'000'000}})}}));
    });
    Run({"none"});
    EXPECT_FALSE(Leftovers().contains("pass")) << "its season goes on";
    m_server.Advance(std::chrono::hours(24 * 40));
    Run({"none"});
    const auto leftovers = Leftovers();
    EXPECT_EQ(leftovers.at("race").Write(), Wallet::Coins(700).Write());
    for (const char* service : {"pass", "calendar", "contests"})
        EXPECT_TRUE(leftovers.contains(service)) << service;
    const Json steps = ReadData("battlePass.json")["steps"];
    EXPECT_NE(leftovers.at("pass").Write().find(steps[steps.Count() - 2]["paid"]["gTe"].Text()),
              std::string::npos);

    const Json owed = m_login["lOs"]["lst"];
    Run(AllFeatures());
    Run({"none"});
    EXPECT_EQ(m_login["lOs"]["lst"].Write(), owed.Write()) << "nothing is owed twice";
}

}
