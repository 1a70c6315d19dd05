#include "engine/core/Error.h"
#include "server/Files.h"
#include "server/LocalServer.h"
#include "server/World.h"
#include "server/features/Seasons.h"
#include "support/WireClient.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace server;
using namespace std::chrono_literals;

namespace {

class MarketingService : public testing::Test {
protected:
    MarketingService()
    {
        m_server.AddCampaign("test", Json::Parse(R"({"zones": {
            "gift": {"lasts": 60, "uses": 2, "renews": 600, "acn": {"id": 36, "vas": [{"vae": "a"}]},
                     "dCt": {"cot": [{"gds": 100}]}},
            "sale": {"acn": {"id": 2, "vas": [{"vae": "b"}]}, "dCt": {"cot": [{"gds": 100}]}},
            "door": {"lon": "H1", "chn": ["gift"], "acn": {"id": 4}}}})"));
    }

    Json Run(const std::string& command, const Json& body)
    {
        Json reply;
        m_server.Access([&](World& world) {
            reply = world.api.Run("/api/" + command, *world.players.Find(m_player), body);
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

    LocalServer m_server{{.clock = Clock::Manual(), .ownThread = false}};
    const int m_player = m_server.CreateAccount("device", {.coins = 0});
};

}

TEST_F(MarketingService, GivesNothingForARequestThatDoesNotMatchItsZone)
{
    EXPECT_FALSE(Use("claimDynamicBonus", "sale", "b")) << "what is for sale cannot be claimed";
    EXPECT_FALSE(Use("imsExchange", "sale", "b"));
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "b"));
    m_server.RunCampaigns({"none"});
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(m_server.Account(m_player).coins, 0);
}

TEST_F(MarketingService, KeepsNoGiftForAPlayerWhoWasNotSentIt)
{
    const auto keptAfterShowing = [this] {
        Run("trackImsImpression", Json::Object({{"mDa", "welcome-back+welcome-back+0"}}));
        WireClient client(m_server);
        return client.SignIn(Json::Object({{"dId", "device"}}))["lOs"]["lst"].Count();
    };
    EXPECT_EQ(keptAfterShowing(), 0U);
    m_server.RunCampaigns({"welcome-back"});
    EXPECT_EQ(keptAfterShowing(), 1U);
}

TEST_F(MarketingService, AGiftThatWasOnlyShownDoesNotReplaceTheNextOne)
{
    m_server.RunCampaigns({"welcome-back"});
    Run("trackImsImpression", Json::Object({{"mDa", "welcome-back+welcome-back+0"}}));
    m_server.Advance(7 * 24h);
    WireClient client(m_server);
    const Json login = client.SignIn(Json::Object({{"dId", "device"}}));
    EXPECT_EQ(login["lOs"]["lst"].Count(), 1U);
    EXPECT_TRUE(login["ims"]["iZMp"].Has("welcome-back"));
    EXPECT_EQ(client.SignIn(Json::Object({{"dId", "device"}}))["lOs"]["lst"][0]["gLt"].Write(),
              login["lOs"]["lst"][0]["gLt"].Write())
        << "it is paid once";
}

TEST_F(MarketingService, KeepsAGiftWhoseFeaturePausesAtTheNextSignIn)
{
    m_server.RunFeatures({"miniGame"});
    m_server.Change(m_player, [](Player& account) { account.level = 20; });
    const Seasons seasons(ReadData("miniGame.json"));
    const auto now = [this] {
        return std::chrono::floor<std::chrono::seconds>(m_server.Now().time_since_epoch()).count();
    };
    while (!seasons.IsRunning(now()))
        m_server.Advance(1h);
    EXPECT_TRUE(Offers()["iZMp"].Has("climb-ticket"));
    Run("trackImsImpression", Json::Object({{"mDa", "climb-ticket+climb-ticket+"}}));
    while (seasons.IsRunning(now()))
        m_server.Advance(1h);
    WireClient client(m_server);
    const Json login = client.SignIn(Json::Object({{"dId", "device"}}));
    EXPECT_EQ(login["lOs"]["lst"][0]["gLt"][0]["gTe"].Text(), "T");
    EXPECT_EQ(login["lOs"]["lst"].Count(), 1U);
}

// An open game goes on at the server that replaces a killed one, and asks for a table that it was offered.
TEST_F(MarketingService, TheTablesOfCampaignsAreKnownBeforeAnybodySignsIn)
{
    m_server.Access([](World& world) {
        for (const int table : {9101, 9122})
            EXPECT_TRUE(world.rooms.Find(table)) << table;
    });
}

TEST_F(MarketingService, OffersOutfitsUntilThePlayerOwnsAllOfThem)
{
    m_server.RunCampaigns({"tailor"});
    for (const Json& entry : ReadData("campaigns/tailor.json")["zones"]["tailor"]["dCt"]["cot"]) {
        EXPECT_TRUE(Offers()["iZMp"].Has("tailor"));
        m_server.Grant(m_player, entry["gLt"]);
    }
    EXPECT_FALSE(Offers()["iZMp"].Has("tailor"));
}

TEST_F(MarketingService, KeepsTheLimitsOfAZoneUntilTheyAreRenewed)
{
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(Offers()["iZMp"]["gift"]["uLt"].Write(), R"({"cot":1,"max":2})");
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(Offers()["rIZs"].Write(), R"(["gift","door"])") << "a banner goes with its popup";

    m_server.Advance(600s);
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    m_server.Advance(60s);
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(m_server.Account(m_player).coins, 300);
}

TEST_F(MarketingService, SendsNoAdBreaksUntilTheRemovalOfAdsHasEnded)
{
    m_server.RunCampaigns({"ad-break", "test"});
    const auto has = [this](const std::string& zone) { return Offers()["iZMp"].Has(zone); };
    EXPECT_TRUE(has("ad-break"));
    m_server.Access([&](World& world) {
        Player& tester = *world.players.Find(m_player);
        tester.isTester = true;
        EXPECT_EQ(world.api.Run("/services/admin//resetAds", tester, Json::Object())["sts"].Text(), "S");
    });
    EXPECT_EQ(Offers()["rIZs"].Write(), R"(["ad-break"])");
    EXPECT_TRUE(has("gift"));
    m_server.Advance(24h);
    EXPECT_TRUE(has("ad-break"));
}

// A player who comes once or four times a day for four weeks, plays a match each time, and looks at
// everything that opens by itself.
TEST(CampaignCalendar, InterruptsSeldomAndShowsEveryCampaignInTurn)
{
    const std::vector<std::string> moments[] = {{"1", "12"}, {"11", "6", "43", "44"}}; // before and after it
    constexpr int claimDynamicBonus = 36;
    const Campaigns campaigns;
    std::set<std::string> gifts;
    for (const auto& [name, campaign] : campaigns.All())
        for (const auto& [id, zone] : campaign["zones"].Members())
            if (zone["acn"]["id"].Int() == claimDynamicBonus)
                gifts.insert(id);
    for (const int visitsADay : {1, 4}) {
        SCOPED_TRACE(visitsADay);
        LocalServer server({.campaigns = {"everyday"},
                            .features = {"albums", "contests", "miniGame", "missions", "battlePass", "piggy"},
                            .clock = Clock::Manual(),
                            .seed = 7,
                            .ownThread = false});
        const int player = server.CreateAccount("device", {.level = 20, .coins = 1'000'000, .ginGames = 100});
        server.Change(player, [](Player& account) { account.statistics.winStreak = 1; });
        const auto run = [&](const std::string& command, const Json& body) {
            Json reply;
            server.Access([&](World& world) {
                reply = world.api.Run("/api/" + command, *world.players.Find(player), body);
            });
            return reply["ims"];
        };
        std::set<std::string> shown, sent;
        for (int day = 0; day < 28; ++day) {
            SCOPED_TRACE(day);
            std::vector<std::string> today;
            for (int visit = 0; visit < visitsADay; ++visit) {
                const size_t before = today.size();
                for (const auto& events : moments) {
                    const size_t atOnce = today.size();
                    Json offers = run("ims", Json::Object());
                    for (const std::string& event : events) {
                        for (const auto& [id, zone] : offers["iZMp"].Members())
                            sent.insert(id);
                        for (const Json& decision : offers["evs"][event]["des"])
                            for (const Json& zone : decision["iZs"]) {
                                today.push_back(zone.Text());
                                offers = run("trackImsImpression",
                                             Json::Object({{"mDa", offers["iZMp"][zone.Text()]["mDa"]}}));
                            }
                    }
                    EXPECT_LE(today.size(), atOnce + 1);
                    server.Advance(10min);
                    run("claimDynamicBonus", Json::Parse(R"({"mDa": "inn-gift+inn-gift+",
                                                             "aVe": {"vae": "inn-gift"}})"));
                }
                const auto isGift = [&](const std::string& id) { return gifts.contains(id); };
                EXPECT_LE(std::count_if(today.begin() + ptrdiff_t(before), today.end(), isGift), 1);
                EXPECT_LE(std::count_if(today.begin() + ptrdiff_t(before), today.end(), std::not_fn(isGift)),
                          1);
                server.Advance(visitsADay > 1 ? 160min : 0min);
            }
            const auto news =
                std::ranges::count_if(today, [&](const std::string& id) { return !gifts.contains(id); });
            EXPECT_LE(news, 2);
            EXPECT_EQ(std::set(today.begin(), today.end()).size(), today.size()) << "something came twice";
            shown.insert(today.begin(), today.end());
            server.Advance(24h - visitsADay * (visitsADay > 1 ? 180min : 20min));
        }
        for (const auto& [name, campaign] : campaigns.All()) {
            if (campaign["feature"])
                continue;
            const Json& zones = campaign["zones"];
            for (const auto& [event, decisions] : campaign["events"].Members())
                for (const Json& decision : decisions)
                    for (const Json& zone : decision["iZs"])
                        EXPECT_TRUE(shown.contains(zone.Text()) || zones[zone.Text()]["lon"] ||
                                    event == "4" || event == "5")
                            << name << " has never been shown";
            for (const auto& [id, zone] : zones.Members())
                EXPECT_TRUE(sent.contains(id) || zone["follows"]) << id << " has never been sent";
        }
    }
}

TEST(CampaignCalendar, ANewPlayersFirstPopupIsNoOffer)
{
    LocalServer server({.campaigns = {"lucky-wheel"}, .clock = Clock::Manual(), .ownThread = false});
    server.RunCampaigns({"everyday", "lucky-wheel"});
    const int player = server.CreateAccount("device", {.ginGames = 2, .contractGames = 0});
    const auto popups = [&] {
        size_t count = 0;
        server.Access([&](World& world) {
            const Json reply = world.api.Run("/api/ims", *world.players.Find(player), Json::Object());
            for (const char* event : {"1", "11"})
                count += reply["ims"]["evs"][event]["des"].Count();
        });
        return count;
    };
    EXPECT_EQ(popups(), 0u);
    server.Change(player, [](Player& account) { account.ginGames = 3; });
    EXPECT_GT(popups(), 0u);

    server.Change(player, [](Player& account) { account.ginGames = 50; });
    server.RunCampaigns({"rate-us"});
    EXPECT_EQ(popups(), 0u) << "it takes a win";
    server.Change(player, [](Player& account) { account.statistics.winStreak = 1; });
    EXPECT_EQ(popups(), 1u);
}

TEST(CampaignCalendar, HasOneOrTwoCampaignsADayThatShareNoPlace)
{
    const Campaigns campaigns;
    const CampaignCalendar calendar;
    constexpr int64_t day = 24 * 3600;
    for (size_t i = 0; i < calendar.Days(); ++i) {
        std::set<std::string> always, places;
        for (const Json& name : ReadData("campaignCalendar.json")["always"])
            always.insert(name.Text());
        size_t own = 0;
        for (const std::string& name : calendar.CampaignsAt(int64_t(i) * day)) {
            own += !always.contains(name);
            for (const auto& [id, zone] : campaigns.All().at(name)["zones"].Members())
                if (const std::string place = zone["lon"].Text(); !always.contains(name) && !place.empty())
                    EXPECT_TRUE(places.insert(place).second || place == "M1") << id << " on day " << i;
        }
        EXPECT_TRUE(own == 1 || own == 2) << i;
    }
}

// No feature that spends gems is open on the level from which they are sold.
TEST(CampaignCalendar, GemsAreOfUseOnEveryDay)
{
    LocalServer server({.campaigns = {"everyday"}, .clock = Clock::Manual(), .ownThread = false});
    const int level = ReadData("store.json")["gemsFromLevel"].Int();
    const int player = server.CreateAccount("device", {.level = level, .gems = 1000, .ginGames = 60});
    for (size_t i = 0; i < CampaignCalendar().Days(); ++i) {
        SCOPED_TRACE(i);
        server.Access([&](World& world) {
            Player& account = *world.players.Find(player);
            const Json offers = world.api.Run("/api/ims", account, Json::Object())["ims"];
            const bool isBesideStore = offers["iZMp"].Has("gem-shelf");
            EXPECT_TRUE(isBesideStore || offers["evs"]["6"]["des"].Count() > 0);
            const std::string zone = isBesideStore ? "gem-shelf+gem-shelf-swap+" : "gem-swap+gem-swap+";
            const Json entry = Json::Object({{"mDa", zone}, {"aVe", Json::Object({{"vae", "swap-500"}})}});
            EXPECT_EQ(world.api.Run("/api/imsExchange", account, entry)["sts"].Text(), "S");
        });
        server.Advance(24h);
    }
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
