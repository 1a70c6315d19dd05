// The gift calendar, from its banner to the second day's gift.
#include "support/PlatformScenario.h"
#include "support/Prizes.h"

namespace {

constexpr double hour = 3600;

class Calendar : public Platform {
protected:
    void Open()
    {
        game.Click("GiftCalendarBanner/ActionButton");
        game.Wait("IMSGiftCalendarPopup/Calendar");
    }
    // Returns only when the offer's button has gone, so that the next step finds the windows and
    // not the offer.
    void Buy()
    {
        game.Click("Calendar/Activate");
        game.Click("TestStoreDialog/Buy");
        game.WaitGone("Calendar/Activate");
    }
    // The notifications that the device will still show.
    static int64_t Reminders()
    {
        // The log keeps past events, so what is still pending is a difference: six scheduled and
        // none cancelled leave 6.
        const Texts events = Reported("notifications");
        return std::ranges::count(events, "scheduled") - std::ranges::count(events, "cancelled");
    }

    // The expected gifts come from the campaign's data, so no amount is repeated here. Index 0 is
    // day 1.
    const server::Json gifts =
        server::ReadData("campaigns/calendar.json")["zones"]["calendar-gifts"]["dCt"]["cot"];
    const int64_t firstGift = server::CoinsIn(gifts[0]["gLt"]);
};

TEST_F(Calendar, IsBoughtAndOpensAWindowEachDay)
{
    StartInLobby({.level = 12, .features = {"calendar"}});
    // Taken before the purchase, so the check after the click on the locked day also shows that
    // buying the calendar brings no coins.
    const int64_t before = Account().coins;
    Save("banner");
    Open();
    Save("offer");
    game.Click("Calendar/Info");
    game.Wait("GiftCalendarInfoPopup");
    Save("info");
    game.Click("GiftCalendarInfoPopup/CloseButton");
    EXPECT_EQ(Reminders(), 0);
    Buy();
    Save("bought");
    EXPECT_EQ(Reminders(), 6) << "one for each locked day";
    game.Click("Day[Day 2]/Claim"); // is locked
    game.Run(1);
    EXPECT_EQ(Account().coins, before);

    game.Click("Day[Day 1]/Claim");
    game.Wait("GeneralBonusPopup");
    game.WaitGone("GeneralBonusPopup");
    game.Wait("IMSGiftCalendarPopup/Calendar");
    game.Run(1);
    EXPECT_EQ(Account().coins, before + firstGift);
    EXPECT_FALSE(game.CanClick("Day[Day 1]/Claim"));
    Save("collected");
    game.Click("IMSGiftCalendarPopup/closeBtn");
    game.WaitGone("IMSGiftCalendarPopup");

    // Noon plus 11.99 hours is 36 seconds before midnight, as 0.01 hours are 36 seconds. The popup
    // opens while it is still the first day and has to light the next window by itself, within the
    // 60 seconds below.
    ComeBackAfter(11.99 * hour); // from noon
    Open();
    game.WaitUntil([this] { return game.Text("Calendar/Header") == "Click the lit window to take its gift"; },
                   "the next day", 60);
    Save("next-day");
    const int64_t gems = Account().gems;
    game.Click("Day[Day 2]/Claim");
    game.WaitUntil([&] { return Account().gems == gems + gifts[1]["gLt"][0]["quy"].Long(); }, "the gift");
}

TEST_F(Calendar, GivesTheWindowsBackIfAClaimOrThePurchaseFails)
{
    StartInLobby({.level = 12, .features = {"calendar"}});
    Open();
    game.Click("Calendar/Activate");
    game.Click("TestStoreDialog/Cancel");
    game.Click("PurchaseFailedPopup/Buttons/OK");
    game.Wait("IMSGiftCalendarPopup/Calendar");
    Buy();
    const int64_t before = Account().coins;
    // Refuses the first claim only. The window must then take a second click, and that claim
    // reaches the server and pays the gift.
    server.Inject(
        {.where = "/api/claimDynamicBonus", .reply = R"({"claimDynamicBonus": {"sts": "F", "eNr": 1}})"});
    game.Click("Day[Day 1]/Claim");
    game.Click("MessagePopup/OK");
    game.Wait("IMSGiftCalendarPopup/Calendar");
    game.Click("Day[Day 1]/Claim");
    game.WaitUntil([&] { return Account().coins == before + firstGift; }, "the gift");
}

}
