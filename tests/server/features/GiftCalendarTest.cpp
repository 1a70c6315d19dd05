/*
 * Checks, through the requests of a signed-in player, that a bought gift calendar hands out its
 * gifts by the player's local day. The fixture writes the purchase straight into the "calendar"
 * record, so a test starts on the day of the sale with nothing claimed. The tests then move the
 * server's clock or edit that record, and compare gems, coins or lobby banners. Gifts left
 * unclaimed are collected through ClaimOwed.
 */
#include "server/World.h"
#include "server/match/MatchTest.h"
#include "server/services/Service.h"

namespace server {

namespace {

constexpr const char* day = "calendar-2"; // has gems
constexpr int gems = 15;

class GiftCalendarTest : public MatchTest {
protected:
    GiftCalendarTest()
    {
        m_server.RunFeatures({"giftCalendar"});
        m_player.SignIn();
        m_server.Access([this](World& world) {
            Player& player = *world.players.Find(m_player.Id());
            const int64_t now = world.scheduler.Seconds();
            player.records["calendar"]
                .Set("bought", now)
                .Set("day", player.DayAt(now))
                .Set("claimed", Json::Array());
        });
    }

    int64_t Gems() const { return m_server.Account(m_player.Id()).gems; }
    void Claim() const
    {
        m_player.Rest().Ask("/api/claimDynamicBonus", Json::Object({{"mDa", "calendar+calendar-gifts+"},
                                                                    {"aVe", Json::Object({{"vae", day}})}}));
    }
};

}

TEST_F(GiftCalendarTest, GivesEachDayOnceAndNotBeforeItsTime)
{
    // On the day of the sale calendar-2 is not due, so the first claim pays nothing. A day later
    // it pays 15 gems, and the third claim finds it taken.
    const int64_t before = Gems();
    Claim();
    EXPECT_EQ(Gems(), before);
    m_server.Advance(std::chrono::days(1));
    Claim();
    EXPECT_EQ(Gems(), before + gems);
    Claim();
    EXPECT_EQ(Gems(), before + gems);
}

TEST_F(GiftCalendarTest, GivesWhatItWasSoldWith)
{
    m_server.Access([this](World& world) {
        Player& player = *world.players.Find(m_player.Id());
        // Takes back the fixture's purchase, so that the sale below fills the record. That sale
        // must come before the campaign changes, or the gifts would be the new ones from the
        // start.
        player.records["calendar"].Remove("bought");
        world.Feature("giftCalendar")->OnZoneUsed(player, "calendar-offer", 0);
        Json campaign = world.campaigns.All().at("calendar");
        Json zones = campaign["zones"];
        Json zone = zones["calendar-gifts"];
        Json days = Json::Array();
        for (Json each : zone["dCt"]["cot"])
            days.Add(each.Set("gLt", Wallet::Coins(1)));
        zone.Set("dCt", Json::Object({{"cot", days}}));
        world.campaigns.Add("calendar", campaign.Set("zones", zones.Set("calendar-gifts", zone)));
    });
    const int64_t before = Gems();
    m_server.Advance(std::chrono::days(1));
    Claim();
    EXPECT_EQ(Gems(), before + gems);
    m_server.Advance(std::chrono::days(20));
    // The changed campaign would pay one coin a day, so a rise of more than 1,000 shows the gifts
    // of the sale.
    const int64_t coins = Coins(m_player);
    EXPECT_FALSE(ClaimOwed().IsEmpty());
    EXPECT_GT(Coins(m_player), coins + 1'000);
}

TEST_F(GiftCalendarTest, OpensAWindowEachDayAlsoWhenSummerTimeBegins)
{
    constexpr int halfPastEleven = 23 * 3600 + 1800;
    constexpr int oneHour = 3600;
    m_server.Change(m_player.Id(), [](Player& account) {
        Json& record = account.records["calendar"];
        // Puts the purchase at 23:30 local time. If it fell 36,000 seconds into the UTC day, the
        // offset would be 84,600 - 36,000 = 48,600.
        account.utcOffset = halfPastEleven - int(record["bought"].Long() % secondsOfDay);
        record.Set("day", account.DayAt(record["bought"].Long()));
        // The stored day must be set before this hour is added: local time jumps to 00:30 of the
        // next day while the server's clock stands still.
        account.utcOffset += oneHour;
    });
    const int64_t before = Gems();
    Claim();
    EXPECT_EQ(Gems(), before + gems) << "It is half past midnight.";
}

TEST_F(GiftCalendarTest, LeavesTheLobbyWithItsLastGift)
{
    const auto hasBanner = [&] {
        return m_player.Rest().Ask("/api/ims", Json::Object())["ims"]["iZMp"].Has("calendar-banner");
    };
    m_server.Change(m_player.Id(), [](Player& account) {
        // Leaves gift 6, the last of seven, which keeps the banner although it is not due yet.
        account.records["calendar"].Set("claimed", Json::Array({0, 1, 2, 3, 4, 5}));
        account.level = 10;
    });
    EXPECT_TRUE(hasBanner());
    m_server.Change(m_player.Id(), [](Player& account) {
        account.records["calendar"].Set("claimed", Json::Array({0, 1, 2, 3, 4, 5, 6}));
    });
    EXPECT_FALSE(hasBanner());
}

TEST_F(GiftCalendarTest, OwesThePaidGiftsThatAreLeft)
{
    const int64_t before = Gems();
    m_server.Advance(std::chrono::days(20));
    EXPECT_FALSE(ClaimOwed().IsEmpty());
    const int64_t after = Gems();
    EXPECT_GT(after, before + gems);
    EXPECT_TRUE(ClaimOwed().IsEmpty());
    EXPECT_EQ(Gems(), after);
}

TEST_F(GiftCalendarTest, MakesRoomForTheRaffleWhenNoGiftWaits)
{
    m_server.RunCampaigns({"raffle"});
    m_server.Change(m_player.Id(), [](Player& account) { account.level = 10; });
    const auto shows = [&](const char* banner) {
        return m_player.Rest().Ask("/api/ims", Json::Object())["ims"]["iZMp"].Has(banner);
    };
    EXPECT_TRUE(shows("calendar-banner"));
    // With gift 0 claimed, nothing waits until tomorrow.
    m_server.Change(m_player.Id(),
                    [](Player& account) { account.records["calendar"].Set("claimed", Json::Array({0})); });
    EXPECT_TRUE(shows("raffle-banner"));
}

}
