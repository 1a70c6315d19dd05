/*
 * Runs marketing commands by their wire names against a server inside the test and checks which
 * campaign zones a player is offered, what claims and exchanges bring, and which gifts stay owed.
 * The fixture tests share a made-up campaign and one account. They change the time, the account or
 * the running campaigns and then ask for the offers again, because the answer depends on these
 * three. The calendar tests use the campaign files themselves, and several step through them day
 * by day. The last test damages a valid campaign text in one place at a time and expects the check
 * to name the mistake.
 */
#include "engine/core/Error.h"
#include "server/Files.h"
#include "server/LocalServer.h"
#include "server/World.h"
#include "server/features/Seasons.h"
#include "server/services/CampaignCheck.h"
#include "support/ErrorText.h"
#include "support/WireClient.h"

#include <gtest/gtest.h>

using namespace server;
using namespace std::chrono_literals;

namespace {

// Members are built in the order of their declaration, so the server has to stay above the player,
// whose account it creates. The body of the constructor runs after both: the campaign is added
// when the account already exists.
class MarketingService : public testing::Test {
protected:
    MarketingService()
    {
        // Each zone serves a different rule. "gift" pays 100 coins at most twice, lasts 60 seconds
        // and is renewed after 600. "sale" has the action id 2 instead of 36, so a claim must not
        // fit it. "door" has no goods and names "gift" in its chn, so it should vanish together
        // with it.
        m_server.AddCampaign("test", Json::Parse(R"({"zones": {
            "gift": {"lasts": 60, "uses": 2, "renews": 600, "acn": {"id": 36, "vas": [{"vae": "a"}]},
                     "dCt": {"cot": [{"gds": 100}]}},
            "sale": {"acn": {"id": 2, "vas": [{"vae": "b"}]}, "dCt": {"cot": [{"gds": 100}]}},
            "door": {"lon": "H1", "chn": ["gift"], "acn": {"id": 4}}}})"));
    }

    // Calls the API directly, without a client or a session, so the tests can act for the player
    // without signing in. The result of Find is dereferenced unchecked: the account must exist.
    Json Run(const std::string& command, const Json& body)
    {
        Json reply;
        m_server.Access([&](World& world) {
            reply = world.api.Run("/api/" + command, *world.players.Find(m_player), body);
        });
        return reply;
    }
    // Sends the mDa as campaign, zone and a number, such as "test+gift+0", with the chosen value
    // in aVe. It tells only whether the status was "S", so where a refusal is expected, the rest
    // of the request should be right, or it may fail for another reason.
    bool Use(const std::string& command, const std::string& zone, const std::string& value)
    {
        const Json body =
            Json::Object({{"mDa", "test+" + zone + "+0"}, {"aVe", Json::Object({{"vae", value}})}});
        return Run(command, body)["sts"].Text() == "S";
    }
    Json Offers() { return Run("ims", Json::Object())["ims"]; }
    // Read from the account itself, not from a reply, so looking at it asks the API nothing.
    Json Owed() const { return m_server.Account(m_player).owed; }

    LocalServer m_server{{.clock = Clock::Manual(), .ownThread = false}};
    const int m_player = m_server.CreateAccount("device", {.coins = 0});
};

}

TEST_F(MarketingService, GivesNothingForARequestThatDoesNotMatchItsZone)
{
    EXPECT_FALSE(Use("claimDynamicBonus", "sale", "b")) << "what is for sale cannot be claimed";
    EXPECT_FALSE(Use("imsExchange", "sale", "b"));
    // Here the command fits the zone and only the value is wrong, as "gift" knows just "a".
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "b"));
    m_server.RunCampaigns({"none"});
    // The very request that succeeds in the tests below. With the campaign no longer running it
    // has to be refused.
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(m_server.Account(m_player).coins, 0);
}

TEST_F(MarketingService, ShowsWhatThePlayerWillGet)
{
    m_server.AddCampaign("stall", Json::Parse(R"({"zones": {"stall": {
        "acn": {"id": 2, "vas": [{"vae": "stall", "ePId": "com.vantrellgames.marrowfell.9.99_stall"}]},
        "dCt": {"cot": [{"cot": 9.99, "gLt": [{"gTe": "C", "quy": 5000}, {"gTe": "I", "id": 501},
                                              {"gTe": "CD", "id": "2"}]}]}}}})"));
    // Asks for new offers at each call, because the goods are expected to change with what the
    // player owns.
    const auto shown = [this] { return Offers()["iZMp"]["stall"]["dCt"]["cot"][0]["gLt"]; };
    EXPECT_EQ(Wallet::CoinsIn(shown()), 5000);
    // The campaign gives only the id "2"; the name has to be added by the server.
    EXPECT_EQ(shown()[2]["cDNe"].Text(), "Heather");
    // Once the player owns item 501, the offer holds coins in its place: 5,000 of the stall and
    // 20,000 for the item make 25,000. The list gets shorter by one, which moves "CD" from index 2
    // to index 1.
    m_server.Grant(m_player, Json::Parse(R"([{"gTe": "I", "id": 501}])"));
    EXPECT_EQ(Wallet::CoinsIn(shown()), 25'000);
    EXPECT_EQ(shown()[1]["gTe"].Text(), "CD");
}

TEST_F(MarketingService, KeepsNoGiftForAPlayerWhoWasNotSentIt)
{
    // The impression has to come before the sign-in, after which a gift that was shown but not
    // claimed is owed. The client signs in with "device", the id of the fixture's account, so this
    // happens to m_player and not to a new guest.
    const auto keptAfterShowing = [this] {
        Run("trackImsImpression", Json::Object({{"mDa", "welcome-back+welcome-back+0"}}));
        WireClient client(m_server);
        client.SignIn(Json::Object({{"dId", "device"}}));
        return Owed().Count();
    };
    EXPECT_EQ(keptAfterShowing(), 0U);
    // Exactly the same steps now leave one gift, so the zero above was due to the campaign that
    // did not run.
    m_server.RunCampaigns({"welcome-back"});
    EXPECT_EQ(keptAfterShowing(), 1U);
}

TEST_F(MarketingService, AGiftThatWasOnlyShownDoesNotReplaceTheNextOne)
{
    m_server.RunCampaigns({"welcome-back"});
    Run("trackImsImpression", Json::Object({{"mDa", "welcome-back+welcome-back+0"}}));
    // After a week the zone is due again while its first gift is still unclaimed. The sign-in must
    // do both: keep the old gift as owed and offer the new one.
    m_server.Advance(7 * 24h);
    Offers(); // The player has gone on playing.
    WireClient client(m_server);
    const Json login = client.SignIn(Json::Object({{"dId", "device"}}));
    EXPECT_EQ(Owed().Count(), 1U);
    EXPECT_TRUE(login["ims"]["iZMp"].Has("welcome-back"));
    client.SignIn(Json::Object({{"dId", "device"}}));
    EXPECT_EQ(Owed().Count(), 1U) << "it is paid once";
}

TEST_F(MarketingService, GivesTicketsOnlyWhileAClimbTakesThem)
{
    m_server.RunFeatures({"miniGame"});
    m_server.Change(m_player, [](Player& account) { account.level = 20; });
    const Seasons seasons(ReadData("miniGame.json"));
    int offers = 0;
    // Looks at 28 days in steps of six hours, which makes 112 samples. An offer is checked against
    // the seasons only when it is there; a running season without an offer is no failure.
    for (int hours = 0; hours < 28 * 24; hours += 6) {
        m_server.Advance(6h);
        // The seasons are asked in whole seconds, so the finer time of the clock is rounded down
        // first.
        const auto now = std::chrono::floor<std::chrono::seconds>(m_server.Now().time_since_epoch()).count();
        if (!Offers()["iZMp"].Has("climb-ticket"))
            continue;
        ++offers;
        EXPECT_TRUE(seasons.IsRunning(now)) << hours;
    }
    // Without this the test would also pass if the ticket were never offered and the loop checked
    // nothing.
    EXPECT_GT(offers, 0);
}

TEST_F(MarketingService, KeepsAGiftWhoseFeaturePausesAtTheNextSignIn)
{
    m_server.RunFeatures({"miniGame"});
    m_server.Change(m_player, [](Player& account) { account.level = 20; });
    const Seasons seasons(ReadData("miniGame.json"));
    const auto now = [this] {
        return std::chrono::floor<std::chrono::seconds>(m_server.Now().time_since_epoch()).count();
    };
    // The gift must be shown while a season runs and the sign-in must come after it has ended, so
    // the clock goes hour by hour to the start and, further down, to the end.
    while (!seasons.IsRunning(now()))
        m_server.Advance(1h);
    EXPECT_TRUE(Offers()["iZMp"].Has("climb-ticket"));
    Run("trackImsImpression", Json::Object({{"mDa", "climb-ticket+climb-ticket+"}}));
    while (seasons.IsRunning(now()))
        m_server.Advance(1h);
    WireClient client(m_server);
    client.SignIn(Json::Object({{"dId", "device"}}));
    ASSERT_EQ(Owed().Count(), 1U);
    // The feature has stopped, yet the ticket itself is owed, not a substitute in coins.
    EXPECT_EQ(Owed()[0]["gLt"][0]["gTe"].Text(), "T");
}

// An open game goes on at the server that replaces a killed one, and asks for a table that it was offered.
TEST_F(MarketingService, TheTablesOfCampaignsAreKnownBeforeAnybodySignsIn)
{
    m_server.Access([](World& world) {
        for (const int table : {9101, 9122})
            EXPECT_TRUE(world.rooms.Find(table)) << table;
    });
}

// Grants the goods of the tailor entry by entry. Before each grant the zone must still be offered,
// and its first entry must still be an item: unlike the stall above, it does not turn what is
// owned into coins. Only after the last grant does the zone go.
TEST_F(MarketingService, OffersOutfitsUntilThePlayerOwnsAllOfThem)
{
    m_server.RunCampaigns({"tailor"});
    for (const Json& entry : ReadData("campaigns/tailor.json")["zones"]["tailor"]["dCt"]["cot"]) {
        EXPECT_TRUE(Offers()["iZMp"].Has("tailor"));
        EXPECT_EQ(Offers()["iZMp"]["tailor"]["dCt"]["cot"][0]["gLt"][0]["gTe"].Text(), "I")
            << "the popup marks what the player owns";
        m_server.Grant(m_player, entry["gLt"]);
    }
    EXPECT_FALSE(Offers()["iZMp"].Has("tailor"));
}

// Follows one zone through its numbers: two uses, 60 seconds of life, renewal after 600 seconds.
// The clock stands still between the calls to Advance, so the first three claims fall in the same
// second and the third can fail only for the used-up limit.
TEST_F(MarketingService, KeepsTheLimitsOfAZoneUntilTheyAreRenewed)
{
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(Offers()["iZMp"]["gift"]["uLt"].Write(), R"({"cot":1,"max":2})");
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_EQ(Offers()["rIZs"].Write(), R"(["gift","door"])") << "a banner goes with its popup";

    // The renewal brings back both uses. One is taken at once; 60 seconds later the other is still
    // left, but the zone has lasted its time and refuses it.
    m_server.Advance(600s);
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    m_server.Advance(60s);
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "a"));
    // Three claims succeeded, two before the renewal and one after it, at 100 coins each.
    EXPECT_EQ(m_server.Account(m_player).coins, 300);
}

TEST_F(MarketingService, RenewsItsZonesInTimeAfterTheDateWasAhead)
{
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
    // Moves the start and the last showing 30 days into the future, as if the server's date had
    // been wrong when they were written. Taken literally, the zone would be renewed only after 30
    // days and 600 seconds.
    m_server.Change(m_player, [](Player& account) {
        Json& record = account.records["marketing"];
        const int64_t ahead = record["gift"]["start"].Long() + 30 * 24 * 3600;
        record.Set("gift", Json(record["gift"]).Set("start", ahead).Set("shown", ahead));
    });
    WireClient client(m_server);
    client.SignIn(Json::Object({{"dId", "device"}}));
    EXPECT_FALSE(Use("claimDynamicBonus", "gift", "a")) << "a corrected date brings nothing twice";
    // The usual 600 seconds are enough again, so the future start must have been brought back to
    // the present. The uses stay spent until then, as the claim before shows.
    m_server.Advance(600s);
    EXPECT_TRUE(Use("claimDynamicBonus", "gift", "a"));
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
    // Only the ad break is withdrawn; the gift of the other running campaign stays. A day later
    // the break is offered again.
    EXPECT_EQ(Offers()["rIZs"].Write(), R"(["ad-break"])");
    EXPECT_TRUE(has("gift"));
    m_server.Advance(24h);
    EXPECT_TRUE(has("ad-break"));
}

// A player who comes once or four times a day for four weeks, plays a match each time, and looks at
// everything that opens by itself.
TEST(CampaignCalendar, InterruptsSeldomAndShowsEveryCampaignInTurn)
{
    // Each list holds the events of one moment, asked in this order. The events 4 and 5 are not
    // among them, which is why zones of theirs are excused at the end.
    const std::vector<std::string> moments[] = {{"1", "12"}, {"11", "6", "43", "44"}}; // before and after it
    constexpr int claimDynamicBonus = 36;
    const Campaigns campaigns;
    std::set<std::string> gifts;
    // Collects the zones that can be claimed for nothing, because the limits below count gifts and
    // other popups separately.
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
                // Marks where this visit begins in the list of the day, so that the visit and the
                // whole day can be judged from the same list.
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
                    // One moment may open one popup at most, however many of its events have
                    // decisions.
                    EXPECT_LE(today.size(), atOnce + 1);
                    server.Advance(10min);
                    // The answer is ignored, as the gift may not be ready at each moment.
                    run("claimDynamicBonus", Json::Parse(R"({"mDa": "inn-gift+inn-gift+",
                                                             "aVe": {"vae": "inn-gift"}})"));
                }
                const auto isGift = [&](const std::string& id) { return gifts.contains(id); };
                // A visit has two moments and so room for two popups, but they must differ in
                // kind: one gift and one that is no gift.
                EXPECT_LE(std::count_if(today.begin() + ptrdiff_t(before), today.end(), isGift), 1);
                EXPECT_LE(std::count_if(today.begin() + ptrdiff_t(before), today.end(), std::not_fn(isGift)),
                          1);
                server.Advance(visitsADay > 1 ? 160min : 0min);
            }
            const auto news =
                std::ranges::count_if(today, [&](const std::string& id) { return !gifts.contains(id); });
            // The limit for a whole day is two popups that are no gifts, even with four visits.
            EXPECT_LE(news, 2);
            EXPECT_EQ(std::set(today.begin(), today.end()).size(), today.size()) << "something came twice";
            shown.insert(today.begin(), today.end());
            // Fills the day up to 24 hours, so that each round begins at the same time of day.
            // Four visits have taken 4 * 180 minutes and leave 12 hours; a single one has taken 20
            // minutes and leaves 23 hours and 40 minutes.
            server.Advance(24h - visitsADay * (visitsADay > 1 ? 180min : 20min));
        }
        for (const auto& [name, campaign] : campaigns.All()) {
            // Campaigns tied to a feature are left out, since they need not run within these four
            // weeks.
            if (campaign["feature"])
                continue;
            const Json& zones = campaign["zones"];
            // A zone named by an event must have opened at least once, unless it has a lon of its
            // own or belongs to an event that this player never asks for. The loop after it is
            // wider: it wants each zone to have been sent, except those that follow another.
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
    // Counts the decisions for the events 1 and 11 in a fresh reply. Nothing is reported as shown,
    // so counting does not use a popup up.
    const auto popups = [&] {
        size_t count = 0;
        server.Access([&](World& world) {
            const Json reply = world.api.Run("/api/ims", *world.players.Find(player), Json::Object());
            for (const char* event : {"1", "11"})
                count += reply["ims"]["evs"][event]["des"].Count();
        });
        return count;
    };
    // Two gin games are not enough for a popup, the third brings the first one.
    EXPECT_EQ(popups(), 0u);
    server.Change(player, [](Player& account) { account.ginGames = 3; });
    EXPECT_GT(popups(), 0u);

    // With 50 games played, the number of games can no longer be what holds the popup back; only
    // the missing win is left.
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
        // Asks for the days from Days() to 2 * Days() - 1, counted from second zero. With 28 days,
        // i = 0 would stand for second 28 * 86,400 = 2,419,200.
        for (const std::string& name : calendar.CampaignsAt(int64_t(i + calendar.Days()) * day)) {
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
    // Taken from the store's data, so the test follows if gems are sold from another level.
    const int level = ReadData("store.json")["gemsFromLevel"].Int();
    const int player = server.CreateAccount("device", {.level = level, .gems = 1000, .ginGames = 60});
    for (size_t i = 0; i < CampaignCalendar().Days(); ++i) {
        SCOPED_TRACE(i);
        server.Access([&](World& world) {
            Player& account = *world.players.Find(player);
            const Json offers = world.api.Run("/api/ims", account, Json::Object())["ims"];
            const bool isBesideStore = offers["iZMp"].Has("gem-shelf");
            EXPECT_TRUE(isBesideStore || offers["evs"]["6"]["des"].Count() > 0);
            // The swap is offered either beside the store or as a popup of event 6, under
            // different campaigns and zones. The value "swap-500" is the same in both, so one
            // request serves for either day.
            const std::string zone = isBesideStore ? "gem-shelf+gem-shelf-swap+" : "gem-swap+gem-swap+";
            const Json entry = Json::Object({{"mDa", zone}, {"aVe", Json::Object({{"vae", "swap-500"}})}});
            EXPECT_EQ(world.api.Run("/api/imsExchange", account, entry)["sts"].Text(), "S");
        });
        server.Advance(24h);
    }
}

TEST(Campaigns, AreRefusedIfTheyContradictThemselvesOrOtherData)
{
    // This text must be valid as it stands, since the cases differ from it in one place only. The
    // price 2.99 is also part of the product id, and a case below changes one without the other.
    const std::string campaign = R"({"feature": "albums", "events": {"1": [{"id": 1, "iZs": ["fair"]}]},
        "zones": {"fair": {"src": "Offers/top-up.bundle", "uses": 1, "acn": {"id": 2, "vas": [
            {"vae": "fair", "ePId": "com.vantrellgames.marrowfell.2.99_fair"}]},
        "dCt": {"cot": [{"cot": 2.99, "gLt": [{"gTe": "C", "quy": 250000}, {"gTe": "I", "id": 501},
                                              {"gTe": "CD", "id": "1"}, {"gTe": "K", "cMRy": 3}]}]}}}})";
    const struct {
        std::string part, changed, message;
    } cases[] = {
        {"", "", ""},
        {R"("feature")", R"("afterLosses": 3, "feature")", "\"afterLosses\""},
        {"albums", "album", "\"album\""},
        {R"(["fair"])", R"(["fare"])", "\"fare\""},
        {R"("fair": {)", R"("tailor": {)", "no zone \"fair\""},
        {R"("uses": 1)", R"("use": 1)", "zone \"fair\": there is no member \"use\""},
        {R"("uses": 1)", R"("lasts": -60)", "-60"},
        {"top-up.bundle", "top-upp.bundle", "top-upp.bundle"},
        {R"("vae": "fair")", R"("vae": "tailor-hat")", "tailor.json"},
        {"com.vantrellgames.marrowfell.2.99_fair", "fair", "\"fair\""},
        {"2.99_fair", "9.99_fair", "9.99_fair"},
        {R"([{"cot")", R"([{"cot": 1.99}, {"cot")", "each entry"},
        {R"("gLt")", R"("glt")", "no goods"},
        {"250000", R"("250.000")", "250.000"},
        {R"("C")", R"("COINS")", "COINS"},
        {R"("quy")", R"("qty")", "\"qty\""},
        {R"("gTe")", R"("gte")", "no such goods"},
        {R"(, "cMRy": 3)", "", "cMRy"},
        {"501", "999", "999"},
        {R"("CD", "id": "1")", R"("CD", "id": "9")", "\"9\""},
    };
    LocalServer server({.clock = Clock::Manual(), .ownThread = false});
    // Replaces the first occurrence of the part only. A part that is missing from the campaign
    // makes replace throw std::out_of_range, so after an edit of the text above the cases have to
    // be adapted.
    for (const auto& [part, changed, message] : cases) {
        SCOPED_TRACE(changed);
        std::string text = campaign;
        server.AddCampaign("village-fair", Json::Parse(text.replace(text.find(part), part.size(), changed)));
        const std::string error = ErrorText([&] { server.Access(CheckCampaigns); });
        EXPECT_NE(error.find(message), std::string::npos) << error;
        // For the first case, which changes nothing, the search above finds an empty message in
        // any text. This line is what demands that no error names the file.
        EXPECT_EQ(error.starts_with("campaigns/village-fair.json"), !message.empty()) << error;
    }
    EXPECT_THROW(server.RunCampaigns({"misspelt"}), engine::Error);
}
