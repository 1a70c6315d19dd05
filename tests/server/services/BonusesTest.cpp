/*
 * Claims bonuses as a client would and compares the answers with the coins in the account. Time
 * passes only by Advance on a manual clock, so limits, waits and streaks can be tested to the
 * second. A sign-in lists the bonuses on offer in "bDa", and a claim answers with "bAd" if it was
 * paid. Several tests read their tokens or waiting times from the latest sign-in, so the order of
 * signing in, claiming and advancing matters.
 */
#include "server/Files.h"
#include "server/World.h"
#include "server/accounts/ReferralCode.h"
#include "support/WireClient.h"

namespace server {

namespace {

using namespace std::chrono_literals;

// The client keeps using the server, so m_server is declared first: it is made before the client
// and destroyed after it. Both exist by the time the constructor signs in.
class BonusesTest : public testing::Test {
protected:
    BonusesTest() { m_client.SignIn(Json::Object({{"dId", "phone"}})); }

    // Also checks on each claim that the coins grow exactly when the answer reports an award, so a
    // test that uses only the result covers both.
    bool Pays(std::vector<Json::Member> claim)
    {
        const int64_t before = m_server.Account(m_client.player).coins;
        const bool isAwarded = bool(m_client.Ask("/api/claimBonus", Json::Object(std::move(claim)))["bAd"]);
        EXPECT_EQ(m_server.Account(m_client.player).coins > before, isAwarded);
        return isAwarded;
    }

    // The clock starts at a midnight of UTC, a whole number of days, so the hours that a test
    // advances are also the time of day. The fixed seed makes the draws repeatable.
    LocalServer m_server{{.clock = Clock::Manual(86'400 * 20'000), .seed = 7}};
    WireClient m_client{m_server};
};

TEST_F(BonusesTest, EachTypeIsPaidAsOftenAsItsLimitAllows)
{
    struct Case {
        int type;
        int today;
        int tomorrow;
    };
    const Case cases[] = {{11, 1, 0}, {16, 5, 5}, {19, 1, 1}, {8, 50, 50},
                          {4, 0, 0},  {10, 0, 0}, {999, 0, 0}};
    const auto sender = [](int number) { return Json::Array().Add(std::to_string(number)); };
    // A pointer to member picks the column of the table, and each pass stands for one day. A type
    // with 1 and 0, like 11, is paid once and not again on the next day.
    for (const auto day : {&Case::today, &Case::tomorrow}) {
        for (const Case& each : cases) {
            int paid = 0;
            // Each claim names a new sender, because a gift from the same one would be refused
            // before the limit of 50 is reached. The bound of 60 ends the loop if a limit fails to
            // work.
            while (paid < 60 && Pays({{"bTe", each.type}, {"sId", sender(paid)}}))
                ++paid;
            EXPECT_EQ(paid, each.*day) << "type " << each.type;
        }
        m_server.Advance(24h);
        m_client.SignIn(Json::Object({{"dId", "phone"}}));
    }
}

TEST_F(BonusesTest, AFriendsNextGiftIsPaidAlsoOnTheSameDay)
{
    const auto coinsFor = [this](const char* senders) {
        const int64_t before = m_server.Account(m_client.player).coins;
        Pays({{"bTe", 8}, {"sId", Json::Parse(senders)}});
        return m_server.Account(m_client.player).coins - before;
    };
    EXPECT_EQ(coinsFor(R"(["Anna"])"), 250);
    m_server.Advance(5min); // Until then it would be a repeated request.
    EXPECT_EQ(coinsFor(R"(["Anna"])"), 0) << "the first answer may have been lost";
    // It is now 10:05 on the same day. Anna's next gift counts again, so two senders bring 2 *
    // 250.
    m_server.Advance(10h);
    EXPECT_EQ(coinsFor(R"(["Anna", "Ben"])"), 500);
}

TEST_F(BonusesTest, WhatIsOwedIsOfferedUntilItHasBeenPaidOnce)
{
    constexpr int general = 5;
    m_server.Change(m_client.player, [](Player& account) {
        Wallet::Owe(account, Wallet::Coins(700));
        // Owing nothing must not become an offer: the loop below expects the 700 coins and, right
        // after them, the 2 * 77 of the grant.
        Wallet::Owe(account, {});
    });
    m_server.Grant(m_client.player,
                   Json::Parse(R"([{"gTe":"V","vTe":"C","vae":77,"quy":2}])")); // for no table
    std::string token;
    for (const int64_t coins : {700, 2 * 77}) {
        // Signing in twice shows that an offer which was seen but not claimed is made again. The
        // token is taken from the second login.
        m_client.SignIn(Json::Object({{"dId", "phone"}}));
        const Json login = m_client.SignIn(Json::Object({{"dId", "phone"}}));
        const auto offer = std::ranges::find_if(
            login["bDa"], [](const Json& bonus) { return bonus["bTe"].Int() == general; });
        ASSERT_NE(offer, login["bDa"].end());
        EXPECT_EQ(Wallet::CoinsIn((*offer)["rGs"]), coins);
        token = (*offer)["bTn"].Text();
        EXPECT_TRUE(Pays({{"bTe", general}, {"bTn", token}}));
    }
    m_server.Advance(5min); // Until then it would be a repeated request.
    EXPECT_FALSE(Pays({{"bTe", general}, {"bTn", token}}));
}

TEST_F(BonusesTest, FriendsAreInvitedForCoinsAsLongAsTheyBringSome)
{
    constexpr int invite = 10;
    const auto isOffered = [&] {
        const Json login = m_client.SignIn(Json::Object({{"dId", "phone"}}));
        return std::ranges::any_of(login["bDa"],
                                   [](const Json& bonus) { return bonus["bTe"].Int() == invite; });
    };
    for (int joined = 1; joined <= 11; ++joined) {
        // The offer is looked up before each friend joins, so the last turn still finds it with
        // ten friends.
        EXPECT_TRUE(isOffered()) << joined;
        const int joiner = m_server.CreateAccount("friend " + std::to_string(joined));
        m_server.Access([&](World& world) {
            // The new account makes the request and names the inviting player in "frd".
            world.api.Run("/api/addInvitedFriend", *world.players.Find(joiner),
                          Json::Object({{"frd", m_client.player}}));
        });
    }
    EXPECT_TRUE(isOffered()) << "the coins wait";
    EXPECT_TRUE(Pays({{"bTe", invite}}));
    EXPECT_FALSE(isOffered());
}

TEST_F(BonusesTest, TheDailyBonusReturnsAtThePlayersMidnight)
{
    constexpr int daily = 12;
    // The daily bonus is listed even while it has to wait; "nSIl" then holds the seconds until it
    // returns, and "nSp" is the day of the streak.
    const auto signIn = [&](int utcOffset) {
        const Json login = m_client.SignIn(Json::Object({{"dId", "phone"}, {"uOt", utcOffset}}));
        return *std::ranges::find(login["bDa"], daily, [](const Json& bonus) { return bonus["bTe"].Int(); });
    };
    m_server.Advance(20h); // It is 21 o'clock where the player is.
    constexpr int oneHour = 3600;
    signIn(oneHour);
    EXPECT_TRUE(Pays({{"bTe", daily}}));
    EXPECT_EQ(signIn(oneHour)["nSIl"].Int(), 3 * oneHour);
    EXPECT_FALSE(Pays({{"bTe", daily}}));
    // That makes it 23:00 in UTC, but midnight for a player one hour ahead, so the second day
    // begins.
    m_server.Advance(3h);
    EXPECT_EQ(signIn(oneHour)["nSp"].Int(), 2);
    EXPECT_TRUE(Pays({{"bTe", daily}}));

    m_server.Advance(2 * 24h - 1s);
    EXPECT_EQ(signIn(oneHour)["nSp"].Int(), 3) << "the last second of the next day";
    m_server.Advance(1s);
    EXPECT_EQ(signIn(oneHour)["nSp"].Int(), 1);

    // Nobody passes one midnight after the other by setting the clock.
    signIn(9 * oneHour);
    // The move to nine hours ahead has been accepted; another one right after it is ignored, and
    // the account keeps the first.
    signIn(10 * oneHour);
    EXPECT_EQ(m_server.Account(m_client.player).utcOffset, 9 * oneHour);

    // The player flies over the date line, and comes back on the morning after the last claim.
    EXPECT_TRUE(Pays({{"bTe", daily}}));
    // The claim was made at 8:00 nine hours ahead of UTC. 41 hours later it is 8:00 on the next
    // date eight hours behind UTC, so the streak goes on.
    m_server.Advance(41h);
    EXPECT_EQ(signIn(-8 * oneHour)["nSp"].Int(), 2);
    EXPECT_TRUE(Pays({{"bTe", daily}}));
    EXPECT_EQ(signIn(-8 * oneHour)["nSp"].Int(), 3);
}

// The streak holds if the claim and the return lie on the same or following dates in either zone.
// In the first case the claim is at 20:00 on day 1 at home. 27 hours later it is 7:00 on day 3 in
// the new zone, but 23:00 on day 2 at home, which is in time.
TEST_F(BonusesTest, AFlightEndsNoStreakIfThePlayerIsInTimeInEitherZone)
{
    const struct {
        int from; // hours ahead of UTC
        int claimedAt;
        int to;
        int hoursLater;
        int nextDay;
    } cases[] = {
        {1, 20, 9, 27, 2},                   // at breakfast of the day after next
        {1, 20, 9, 43, 2},                   // late on that day
        {1, 20, 9, 44, 1}, {1, 8, 9, 39, 2}, // late on the next day at home
        {1, 8, 9, 40, 1},  {-5, 20, 1, 29, 2}, {1, 20, -8, 36, 2}, {1, 20, -8, 60, 1},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        const auto signIn = [&](int zone) {
            // A device of its own gives each case a new account, without the streak of the case
            // before.
            const std::string device = "phone " + std::to_string(&each - cases);
            const Json login = m_client.SignIn(Json::Object({{"dId", device}, {"uOt", zone * 3600}}));
            return *std::ranges::find(login["bDa"], 12, [](const Json& bonus) { return bonus["bTe"].Int(); });
        };
        const int claim = 24 + each.claimedAt - each.from; // in hours after a midnight of UTC
        m_server.Advance(std::chrono::hours(claim));
        signIn(each.from);
        EXPECT_TRUE(Pays({{"bTe", 12}}));
        m_server.Advance(std::chrono::hours(each.hoursLater));
        EXPECT_EQ(signIn(each.to)["nSp"].Int(), each.nextDay);
        // Fills up to five whole days, so that the next case starts at a midnight of UTC again.
        m_server.Advance(std::chrono::hours(5 * 24 - claim - each.hoursLater));
    }
}

TEST_F(BonusesTest, EachDayOfTheDailyBonusPaysItsAmountAndThePrizeDrawn)
{
    const Json data = ReadData("bonuses.json");
    // Goes one day beyond the length of the streak, where the modulo below expects the first
    // amount again.
    for (size_t day = 0; day <= data["streak"].Count(); ++day) {
        m_client.SignIn(Json::Object({{"dId", "phone"}}));
        const int64_t before = m_server.Account(m_client.player).coins;
        const Json awarded = m_client.Ask("/api/claimBonus", Json::Object({{"bTe", 12}}))["bAd"];
        EXPECT_EQ(m_server.Account(m_client.player).coins - before,
                  data["streak"][day % data["streak"].Count()].Long() +
                      data["dailyPrizes"][size_t(awarded["gIx"].Int())].Long())
            << day;
        m_server.Advance(24h);
    }
}

// The date may have been wrong at the last claim, or is wrong now.
TEST_F(BonusesTest, NoWaitIsLongerThanItsPeriod)
{
    // This is 365 days after the start of the clock. Neither wait may last that long: the hourly
    // bonus has to return within an hour and the daily one within a day, though the stored date is
    // left as it is.
    const int64_t nextYear = 86'400 * 20'365;
    m_server.Change(m_client.player, [&](Player& player) {
        player.records["bonuses"].Set("nextHourly", nextYear).Set("nextDaily", nextYear);
    });
    EXPECT_FALSE(Pays({{"bTe", 1}}));
    EXPECT_FALSE(Pays({{"bTe", 12}}));
    EXPECT_EQ(m_server.Account(m_client.player).records["bonuses"]["nextDaily"].Long(), nextYear)
        << "with the right date the streak goes on";
    m_server.Advance(1h);
    EXPECT_TRUE(Pays({{"bTe", 1}}));
    EXPECT_FALSE(Pays({{"bTe", 12}}));
    m_server.Advance(23h);
    EXPECT_TRUE(Pays({{"bTe", 12}}));
}

TEST_F(BonusesTest, GuessingCodesIsStoppedForTheHour)
{
    const std::string other = ReferralCode(m_server.CreateAccount("tablet"));
    EXPECT_FALSE(Pays({{"bTe", 25}, {"iCe", ReferralCode(m_client.player)}})) << "the player's own code";
    // With the player's own code above, these nine make ten wrong codes. From then on even right
    // ones are refused, as the same two codes are paid an hour later. Bonuses that need no code
    // are not held up.
    for (int guess = 1; guess < 10; ++guess)
        EXPECT_FALSE(Pays({{"bTe", 5}, {"bTn", "guess"}}));
    EXPECT_FALSE(Pays({{"bTe", 5}, {"bTn", "marrowfell"}}));
    const Json refusal = m_client.Ask("/api/claimBonus", Json::Object({{"bTe", 25}, {"iCe", other}}));
    EXPECT_EQ(refusal["eNr"].Int(), 4) << "a right code is not called wrong";
    for (const int withoutCode : {1, 12})
        EXPECT_TRUE(Pays({{"bTe", withoutCode}}));

    m_server.Advance(1h);
    m_client.SignIn(Json::Object({{"dId", "phone"}}));
    // The capital letter makes no difference: the login test below gets its offer with the code in
    // small letters.
    EXPECT_TRUE(Pays({{"bTe", 5}, {"bTn", "Marrowfell"}}));
    EXPECT_TRUE(Pays({{"bTe", 25}, {"iCe", other}}));
}

TEST_F(BonusesTest, TheCodeOfALoginCountsAsAGuess)
{
    const auto isOffered = [&](const char* code) {
        const Json login = m_client.SignIn(Json::Object({{"dId", "phone"}, {"bTn", code}}));
        return std::ranges::any_of(login["bDa"], [](const Json& bonus) { return bonus.Has("bTn"); });
    };
    for (int guess = 0; guess < 9; ++guess) {
        EXPECT_FALSE(isOffered("guess"));
        EXPECT_FALSE(isOffered("")) << "a login without a code is no guess";
    }
    // After nine wrong codes the right one is still offered. The tenth wrong one closes the hour,
    // for logins and for claims alike. Had the empty codes counted, the limit would have been
    // passed long before.
    EXPECT_TRUE(isOffered("marrowfell"));
    EXPECT_FALSE(isOffered("guess"));
    EXPECT_FALSE(isOffered("marrowfell"));
    EXPECT_FALSE(Pays({{"bTe", 5}, {"bTn", "marrowfell"}}));
}

}

}
