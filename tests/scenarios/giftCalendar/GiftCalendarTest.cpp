// The gift calendar, from its banner to the second day's gift.
#include "cardGames/comm/CardGamesCommManager.h"
#include "server/features/Seasons.h"
#include "server/net/MakeZip.h"
#include "support/ChangeReply.h"
#include "support/PlatformScenario.h"
#include "support/Prizes.h"

#include <regex>

namespace {

constexpr double hour = 3600;

class GiftCalendar : public Platform {
protected:
    void Open()
    {
        m_game.Click("GiftCalendarBanner/ActionButton");
        m_game.Wait("IMSGiftCalendarPopup/Calendar");
    }
    // Waits for the offer's button to go, which also proves that the client has taken in the
    // purchase. Tests that inject a fault into the purchase rely on this.
    void Buy()
    {
        m_game.Click("Calendar/Activate");
        m_game.Click("TestStoreDialog/Buy");
        m_game.WaitGone("Calendar/Activate");
    }
    // Reads the sale's length from the server's data, so the tests follow the calendar's real
    // plan. If the current season's sale is over, it counts to the end of the next one. With a
    // sale of 48 hours, 50 hours into a season, the result is the time to the next season's start
    // plus 48 hours. A sale that ends this very second counts as over, so the current season never
    // yields 0.
    static double SecondsUntilSaleEnds()
    {
        const server::Json data = server::ReadData("giftCalendar.json");
        const server::Seasons seasons(data);
        const int64_t now = engine::Clock::UnixSeconds();
        const int64_t length = data["saleHours"].Long() * int64_t(hour);
        const server::Season season = seasons.At(now);
        const bool isOver = season.start + length <= now;
        return double((isOver ? seasons.After(season, 1) : season).start + length - now);
    }
    // The notifications that the device will still show.
    static int64_t Reminders()
    {
        // A reminder that was shown is no longer pending, which matters to tests that let days
        // pass: six scheduled and two shown leave 4.
        const Texts events = Reported("notifications");
        return std::ranges::count(events, "scheduled") - std::ranges::count(events, "cancelled") -
               std::ranges::count(events, "shown");
    }
    // Flips the switch, whatever its state, so callers must keep track of whether notifications
    // are on. It leaves the lobby free for the next click.
    void ClickNotificationsSwitch()
    {
        m_game.Click("OpenMenu");
        m_game.Click("Entries/Settings");
        m_game.Click("SettingsPopup/Notifications");
        m_game.Key(Key::Back);
        m_game.WaitGone("SettingsPopup");
    }

    // Expected amounts are taken from the campaign's data. The first index is the day less one, so
    // day 2 is at index 1.
    const server::Json m_gifts =
        server::ReadData("campaigns/calendar.json")["zones"]["calendar-gifts"]["dCt"]["cot"];
    const int64_t m_firstGift = server::CoinsIn(m_gifts[0]["gLt"]);
};

TEST_F(GiftCalendar, IsBoughtAndOpensAWindowEachDay)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    // Taken before the purchase, so the later checks also show that neither buying nor pressing a
    // locked day changes the coins.
    const int64_t before = Account().coins;
    Save("banner");
    Open();
    Save("offer");
    m_game.Click("Calendar/Info");
    m_game.Wait("GiftCalendarInfoPopup");
    Save("info");
    m_game.Click("GiftCalendarInfoPopup/CloseButton");
    EXPECT_EQ(Reminders(), 0);
    Buy();
    Save("bought");
    EXPECT_EQ(Reminders(), 6) << "one for each locked day";
    m_game.Click("Day[Day 2]/Claim"); // is locked
    m_game.Run(1);
    EXPECT_EQ(Account().coins, before);

    // Without this part of the reply, the client is not told the new state of the windows and must
    // close day 1 on its own, which the check of CanClick below proves.
    m_server.Inject({.where = "/api/claimDynamicBonus", // tells only the gift
                     .change = ChangeReply([](Json& reply) { reply.Remove("ims"); })});
    // Empties the record of requests, so that the one click counted below belongs to this claim
    // and not to the steps before it.
    m_server.TakeReceived();
    m_game.Click("Day[Day 1]/Claim");
    m_game.Wait("GeneralBonusPopup");
    EXPECT_EQ(Sent("/tracking/clicks").size(), 1);
    m_game.WaitGone("GeneralBonusPopup");
    m_game.Wait("IMSGiftCalendarPopup/Calendar");
    m_game.Run(1);
    EXPECT_EQ(Account().coins, before + m_firstGift);
    EXPECT_FALSE(m_game.CanClick("Day[Day 1]/Claim"));
    Save("collected");
    m_game.Click("IMSGiftCalendarPopup/closeBtn");
    m_game.WaitGone("IMSGiftCalendarPopup");

    // This is 36 seconds before midnight, so the next window has to light up while the popup is
    // open. The wait of 60 seconds covers the change of day.
    ComeBackAfter(11.99 * hour); // from noon
    Open();
    m_game.WaitUntil(
        [this] { return m_game.Text("Calendar/Header") == "Click the lit window to take its gift"; },
        "the next day", 60);
    Save("next-day");
    const int64_t gems = Account().gems;
    m_game.Click("Day[Day 2]/Claim");
    m_game.WaitUntil([&] { return Account().gems == gems + m_gifts[1]["gLt"][0]["quy"].Long(); }, "the gift");
}

TEST_F(GiftCalendar, RemindsOnlyItsOwnerAndOnlyWhileNotificationsAreOn)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}, .testAccounts = true});
    // A second account that is tied to the Google identity of this device, so the Google login at
    // the end switches to it. Its 4321 coins make it easy to tell in the header.
    m_server.Change(m_server.CreateAccount("another device", {.level = 12, .coins = 4321}),
                    [](server::Player& other) {
                        other.identities.push_back("eUy3:" + engine::device::StandInId("Google_user_id.txt"));
                    });
    // Notifications start switched on, so this turns them off before the purchase.
    ClickNotificationsSwitch();
    EXPECT_EQ(Reported("push", "subscribed"), (Texts{"true", "false"}));
    Open();
    Buy();
    m_game.Key(Key::Back);
    m_game.WaitGone("IMSGiftCalendarPopup");
    // Buying while notifications are off schedules nothing. Turning them on afterwards must
    // schedule all six from the calendar that is already owned.
    EXPECT_EQ(Reminders(), 0);
    ClickNotificationsSwitch();
    EXPECT_EQ(Reminders(), 6);
    EXPECT_EQ(Reported("push", "subscribed").back(), "true");
    ClickNotificationsSwitch();
    EXPECT_EQ(Reminders(), 0);
    ClickNotificationsSwitch();

    // All three refusals are needed for the deletion to fail for good, after which the client has
    // to bring the reminders back.
    m_server.Inject({.where = "/api/revokeUser", .times = 3, .status = 503});
    common::CommManager::Instance().As<cardGames::CardGamesCommManager>()->DeleteUserAccount();
    // Checked before the game runs on, so the reminders must be withdrawn when the deletion is
    // asked for and not when it is answered.
    EXPECT_EQ(Reminders(), 0) << "the account may be deleted from now on";
    m_game.Click("MessagePopup[Your account is still there*]/OK", 20);
    EXPECT_EQ(Reminders(), 6);

    m_game.Minimise();
    m_game.Skip(SecondsUntilSaleEnds() + hour); // The other player's login then brings no calendar.
    m_game.Restore();
    WaitForLobby();
    // Some windows are still locked after the skip, so reminders remain. Without them, the final
    // check for 0 would prove nothing about the change of player.
    EXPECT_GT(Reminders(), 0);
    m_game.Click("SocialButtons/Google");
    m_game.Click("MessagePopup/OK"); // "You are now playing as ..."
    m_game.Wait("Header/CoinsText", "4,321");
    EXPECT_EQ(Reminders(), 0);
}

TEST_F(GiftCalendar, IsAnnouncedIfThePlayerHasLeftBeforeItWasPaidFor)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    for (const int seconds : {35, 5}) // for both attempts
        m_server.Inject({.where = "/api/purchase", .delay = std::chrono::seconds(seconds)});
    Open();
    m_game.Click("Calendar/Activate");
    m_game.Click("TestStoreDialog/Buy");
    // The first answer is due after 35 seconds, so at 31 the payment is still open and Back leaves
    // before its outcome is known. The message must then find the player outside the calendar.
    m_game.Run(31);
    m_game.Key(Key::Back);
    m_game.Wait("MessagePopup", "Your purchase is here.*");
}

TEST_F(GiftCalendar, OpensAlsoIfTheAnswerToThePurchaseWasLost)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    // The server carries out the purchase, but its answer does not arrive. Buy still waits for the
    // offer to go, so the client has to learn of the purchase in another way.
    m_server.Inject({.where = "/api/purchase", .cutAfter = true});
    Open();
    Buy();
    m_game.Click("Day[Day 1]/Claim");
    m_game.Wait("GeneralBonusPopup");
}

TEST_F(GiftCalendar, IsSoldOnceAndOpensAlsoIfTheServerShowsItLate)
{
    // Puts another calendar in front of the plans in the login's answer, so a client that simply
    // takes the first one picks the wrong calendar. The inserted text ends with a comma and so
    // needs at least one plan after it. An answer without the list passes unchanged.
    const auto withFormerCalendar = [](std::string answer) { // whose last gifts still wait
        const std::string plans = R"("fes":[)";
        if (const size_t place = answer.find(plans); place != std::string::npos)
            answer.insert(place + plans.size(),
                          R"({"fTy":"GCAL","pId":7,"sDe":1,"eDe":4000000000,"pSs":"I","iZe":"calendar-gifts",
                              "sSe":[{"sts":"O","gLt":[{"gTe":"C","quy":5}]}]},)");
        return answer;
    };
    // Must come before StartInLobby, which logs in.
    m_server.Inject({.where = "/api/login", .change = withFormerCalendar});
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    const auto withoutOffers = [](const std::string& answer) {
        Json reply = Json::Parse(answer);
        return reply.Set("purchase", Json(reply["purchase"]).Remove("ims")).Write();
    };
    // Together these leave the client with a paid calendar that it cannot show: the purchase's
    // answer lacks the offers, and the next three requests for them fail.
    m_server.Inject({.where = "/api/purchase", .change = withoutOffers});
    m_server.Inject({.where = "/api/ims", .times = 3, .status = 503});
    Open();
    m_game.Click("Calendar/Activate");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("MessagePopup", "*Your calendar is paid.*");
    Save("paid");
    m_game.Click("MessagePopup/OK");
    m_game.Run(1);
    // Checked both here and after opening the popup again, because the calendar must not be
    // offered a second time while the server's news is late.
    EXPECT_FALSE(m_game.IsVisible("Calendar/Activate"));
    if (!m_game.IsVisible("IMSGiftCalendarPopup"))
        Open();
    EXPECT_FALSE(m_game.IsVisible("Calendar/Activate"));
    // The long wait leaves time for the client to ask again after the three failures.
    m_game.Click("Day[Day 1]/Claim", 60);
    m_game.Wait("GeneralBonusPopup");
}

TEST_F(GiftCalendar, ShowsTheDaysThatTheServerHasOpened)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    Open();
    // Keeps the first plan alone, with its first four windows. The changed parts are put back from
    // the inside out: days into the plan, the plan into the offers, the offers into the purchase,
    // and that into the reply. Leaving out one of these steps would lose the change.
    const auto withFewerDays = [](const std::string& answer) {
        Json reply = Json::Parse(answer), purchase = reply["purchase"], offers = purchase["ims"];
        Json plan = offers["fes"][size_t(0)], days = Json::Array();
        for (size_t i = 0; i < 4; ++i)
            days.Add(plan["sSe"][i]);
        offers.Set("fes", Json::Array({plan.Set("sSe", days)}));
        return reply.Set("purchase", purchase.Set("ims", offers)).Write();
    };
    m_server.Inject({.where = "/api/purchase", .change = withFewerDays});
    Buy();
    m_game.Run(1);
    // The number of windows must follow the server's answer and not a fixed layout.
    EXPECT_EQ(m_game.Count("Day/Claim"), 4);
    Save("fewer-days");
}

TEST_F(GiftCalendar, AGiftThatComesLateIsCreditedOnce)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    Open();
    Buy();
    ComeBackAfter(24 * hour);
    const int64_t gems = Account().gems;
    // Delays only the first claim. Its 6 seconds outlast the single second before Back, so the
    // popup closes while the gift is still on its way, and the second round presses the same
    // window again.
    m_server.Inject({.where = "/api/claimDynamicBonus", .delay = std::chrono::seconds(6)});
    for (int i = 0; i < 2; ++i) {
        Open();
        m_game.Click("Day[Day 2]/Claim");
        m_game.Run(1);
        m_game.Key(Key::Back);
        m_game.WaitGone("IMSGiftCalendarPopup");
    }
    // Lets the delayed answer arrive as well. If both answers were credited, the gems would rise
    // by twice the gift.
    m_game.Run(8);
    EXPECT_EQ(Account().gems, gems + m_gifts[1]["gLt"][0]["quy"].Long());
    ExpectBalancesOfServer();
}

TEST_F(GiftCalendar, ClosesTheWindowOfAGiftWhoseAnswerWasLost)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    // The faults are used in this order: the first lets the server grant the gift but loses the
    // answer, and the second refuses the repeated claim. The client must take that refusal as a
    // sign that the window is done, and not offer it again.
    const std::string claim = "/api/claimDynamicBonus";
    m_server.Inject({.where = claim, .cutAfter = true});
    m_server.Inject({.where = claim, .reply = R"({"claimDynamicBonus": {"sts": "F", "eNr": 802}})"});
    Open();
    Buy();
    m_game.Click("Day[Day 1]/Claim");
    m_game.Run(5);
    EXPECT_FALSE(m_game.CanClick("Day[Day 1]/Claim"));
}

TEST_F(GiftCalendar, SaysSoAfterTheLastGift)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    Open();
    Buy();
    // Marks six windows as taken behind the client's back. With six locked days and day 1 there
    // are seven in all, so the claim of day 1 is the last one.
    m_server.Change(app::Driver::playerId, [](server::Player& account) {
        account.records["calendar"].Set("claimed", server::Json::Array({1, 2, 3, 4, 5, 6}));
    });
    m_game.Click("Day[Day 1]/Claim");
    m_game.Wait("GeneralBonusPopup");
    m_game.Wait("Calendar/Header", "Every window is open, and every gift is yours");
    EXPECT_FALSE(m_game.IsVisible("Calendar/Timer"));
    Save("finished");
}

TEST_F(GiftCalendar, GiftsThatAreLeftComeWithTheNextVisit)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    Open();
    Buy();
    const server::Seasons seasons(server::ReadData("giftCalendar.json"));
    const int64_t now = engine::Clock::UnixSeconds();
    // Returns 30 seconds before the season ends, with day 1 bought but not taken. The calendar
    // then runs out while its popup is open, well within the wait of 60 seconds.
    ComeBackAfter(double(seasons.At(now).end - now - 30));
    Open();
    m_game.Wait("MessagePopup", "*come with your next visit.", 60);
    Save("end");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("IMSGiftCalendarPopup");
    // Starts a new visit without letting more time pass, so the gift must come from the login
    // itself and not from a click on a window.
    ComeBackAfter(0);
    m_game.Wait("GeneralBonusPopup");
}

TEST_F(GiftCalendar, CountsDownAlsoOnABannerWithoutATimeOfItsOwn)
{
    // Removes each such object from the login's answer, with the comma after it. The pattern stops
    // at the first closing brace, so it fits objects that hold no others: "vLt":{"a":1}, vanishes
    // whole.
    m_server.Inject({.where = "/api/login", .change = [](const std::string& answer) {
                         return std::regex_replace(answer, std::regex(R"("vLt":\{[^}]*\},?)"), "");
                     }});
    // The banner's bundle now holds a bare object without any text, so the TimerText awaited below
    // has to be added by the client. Both faults are set before the login, as the lobby loads its
    // banners from there.
    m_server.Inject(
        {.where = "/content/Banners/gift-calendar.bundle",
         .reply = MakeZip({{"Content.xml", R"(<object name="GiftCalendarBanner" size="300 112"/>)"}})});
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    m_game.Wait("GiftCalendarBanner/TimerText");
}

TEST_F(GiftCalendar, LeavesTheOpenLobbyWhenItsSaleEnds)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    // The banner is there 30 seconds before the end and must go within 40, without a new login or
    // a click.
    ComeBackAfter(SecondsUntilSaleEnds() - 30);
    m_game.Wait("GiftCalendarBanner");
    m_game.WaitGone("GiftCalendarBanner", 40);
}

TEST_F(GiftCalendar, OpensForABuyerWhoPaysWhenTheSaleHasJustEnded)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    // Opens the store's dialog while the sale still runs and answers it 5 seconds after the end.
    // The remaining time is read again before the wait, because the clicks use some of it: with 27
    // seconds left, it runs for 32.
    const auto decideAfterTheEnd = [this](const char* choice) {
        ComeBackAfter(SecondsUntilSaleEnds() - 30);
        Open();
        m_game.Click("Calendar/Activate");
        m_game.Run(SecondsUntilSaleEnds() + 5);
        m_game.Click(choice);
    };
    // Whoever cancels after the end has nothing left to buy, so the calendar closes instead of
    // returning to its offer.
    decideAfterTheEnd("TestStoreDialog/Cancel");
    m_game.Click("PurchaseFailedPopup/Buttons/OK");
    m_game.WaitGone("IMSGiftCalendarPopup");

    // The first sale is over by now, so the same steps lead to the end of the next season's sale.
    // Here the payment was begun in time, and the windows must open although the sale has ended.
    decideAfterTheEnd("TestStoreDialog/Buy");
    m_game.Click("Day[Day 1]/Claim");
    m_game.Wait("GeneralBonusPopup");
}

TEST_F(GiftCalendar, GivesTheWindowsBackIfAClaimOrThePurchaseFails)
{
    StartInLobby({.level = 12, .features = {"giftCalendar"}});
    Open();
    m_game.Click("Calendar/Activate");
    m_game.Click("TestStoreDialog/Cancel");
    m_game.Click("PurchaseFailedPopup/Buttons/OK");
    m_game.Wait("IMSGiftCalendarPopup/Calendar");
    Buy();
    // Taken after the purchase and before the refused claim, so the sum at the end allows for
    // exactly one gift from the two clicks.
    const int64_t before = Account().coins;
    m_server.Inject(
        {.where = "/api/claimDynamicBonus", .reply = R"({"claimDynamicBonus": {"sts": "F", "eNr": 1}})"});
    m_game.Click("Day[Day 1]/Claim");
    m_game.Click("MessagePopup/OK");
    m_game.Wait("IMSGiftCalendarPopup/Calendar");
    m_game.Click("Day[Day 1]/Claim");
    m_game.WaitUntil([&] { return Account().coins == before + m_firstGift; }, "the gift");
}

}
