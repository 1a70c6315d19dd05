/*
 * Tests a bank that saves up coins from finished matches until the player buys it. The tests fill
 * it by winning matches or by writing the stored amount, move the server's clock, and compare what
 * the bank shows with what a purchase pays. A purchase names the bank it was made for, so a test
 * can keep an old reply and buy from it after the next bank has begun.
 */
#include "server/match/MatchTest.h"

#include "engine/data/Crypto.h"
#include "support/Prizes.h"

namespace server {

namespace {

// The replies give the state as a number that is compared with these, so their order matters.
enum State { Accumulating, Full, Asleep };

class PiggyTest : public MatchTest {
protected:
    PiggyTest()
    {
        m_server.RunFeatures({"piggy"});
        // The lowest level with a bank; the last test shows that 8 gets none.
        m_server.Change(m_player.Id(), [](Player& account) { account.level = 9; });
    }

    Json Bank() const { return m_player.Rest().Ask("/services/piggy/getPiggy", Json::Object()); }
    Json Deposit() const { return m_player.Rest().Ask("/services/piggy/endGameSingle", Json::Object()); }
    // Does not begin a bank by itself, so the tests ask for Bank() first.
    void SetCoins(int64_t coins)
    {
        m_server.Change(m_player.Id(),
                        [=](Player& account) { account.records["piggy"].Set("coins", coins); });
    }

    void Win()
    {
        // X3 ends the match at once with a win, which is meant for testers, so the flag is set
        // before it.
        m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
        Start(tables::toFiftyPoints);
        m_player.Tell("X3", "1,60");
    }
    void Quit()
    {
        Start(tables::toFiftyPoints);
        m_player.Tell("C7");
    }

    // Takes the bank as it was shown at some moment, which may be long past. Each call has a new
    // transaction number, and the receipt is a hash over product and transaction, so two purchases
    // of the same bank count as two.
    Json Buy(const Json& bank)
    {
        const std::string product = bank["ePId"].Text();
        const std::string transaction = std::to_string(++m_transactions);
        const std::string receipt =
            engine::data::ToHex(engine::data::Sha1("test-store:" + product + ':' + transaction));
        return m_player.Rest().Ask(
            "/api/purchase",
            Json::Object({{"ePId", product}, {"pId", bank["pId"]}, {"tId", transaction}, {"rct", receipt}}));
    }

private:
    int m_transactions = 0;
};

}

TEST_F(PiggyTest, FillsWithFinishedMatchesUntilItIsFull)
{
    const Json before = Bank();
    EXPECT_EQ(std::pair(before["pSe"].Int(), before["cBe"].Long()),
              std::pair(int(Accumulating), before["iCs"].Long()));
    Win();
    const Json deposit = Deposit();
    EXPECT_GT(deposit["pCDa"].Long(), 0);
    EXPECT_EQ(deposit["pTCs"].Long(), before["cBe"].Long() + deposit["pCDa"].Long());
    EXPECT_EQ(Deposit().Write(), deposit.Write()) << "asking adds nothing";
    Quit();
    // A match that was given up adds nothing.
    EXPECT_EQ(Deposit()["pCDa"].Long(), 0);

    // There is room for a single coin, so the win adds 1 and not its usual amount, and the bank is
    // full.
    SetCoins(before["cap"].Long() - 1);
    Win();
    EXPECT_EQ(std::pair(Deposit()["pCDa"].Long(), Deposit()["pSe"].Int()), std::pair(int64_t(1), int(Full)));
    Win();
    EXPECT_EQ(Deposit()["pCDa"].Long(), 0);
    EXPECT_EQ(Bank()["cBe"].Long(), before["cap"].Long());
}

TEST_F(PiggyTest, APurchasePaysItOnceAndLetsItSleepUntilTheCooldownIsOver)
{
    // Four fifths of the cap, which is more than the half that brings the voucher. Multiplying
    // first keeps the division from losing more than a fraction of a coin.
    const int64_t inside = Bank()["cap"].Long() * 4 / 5;
    SetCoins(inside);
    const Json bank = Bank();
    const int64_t coins = Coins(m_player);
    const Json bought = Buy(bank);
    EXPECT_EQ(bought["cBe"].Long(), coins + inside);
    EXPECT_EQ(bought["rGs"].Count(), 2u) << "the coins, and a voucher for a bank that is half full";
    EXPECT_EQ(std::pair(Bank()["pSe"].Int(), Bank()["cBe"].Long()), std::pair(int(Asleep), int64_t(0)));

    m_server.Advance(20h);
    const Json next = Bank();
    EXPECT_EQ(std::pair(next["pSe"].Int(), next["pPId"].Int()),
              std::pair(int(Accumulating), bank["pPId"].Int() + 1));

    // The store may confirm a purchase when the next bank has begun. It pays for the one that was seen.
    EXPECT_EQ(Buy(bank)["cBe"].Long(), coins + 2 * inside);
    // The late purchase must not empty the new bank or put it to sleep.
    EXPECT_EQ(Bank()["pSe"].Int(), Accumulating);
}

TEST_F(PiggyTest, BecomesABetterBuyWithEachMatch)
{
    const Json empty = Bank();
    // The price stays the same while the contents grow from the first coins to one below the cap.
    SetCoins(empty["cap"].Long() - 1);
    const Json nearlyFull = Bank();
    EXPECT_EQ(nearlyFull["cOt"].Double(), empty["cOt"].Double());

    // A match was finished before the store confirmed the purchase.
    const int64_t coins = Coins(m_player);
    // The reply from before the match is used, yet the purchase pays what the bank holds now.
    EXPECT_EQ(Buy(empty)["cBe"].Long(), coins + nearlyFull["cBe"].Long());
}

TEST_F(PiggyTest, KeepsItsOfferWhenTheDataChange)
{
    const Json first = Bank();
    m_server.Change(m_player.Id(), [](Player& account) { // It began with other data.
        Json& bank = account.records["piggy"];
        bank.Set("offer", Json(bank["offer"])
                              .Set("price", 1.49)
                              .Set("product", "com.vantrellgames.marrowfell.1.49_piggy_0"));
    });
    // Price and product come from the stored offer and not from the current data, and a purchase
    // with that product still has to be accepted.
    const Json bank = Bank();
    EXPECT_EQ(std::pair(bank["cOt"].Double(), bank["cap"].Long()), std::pair(1.49, first["cap"].Long()));
    const int64_t coins = Coins(m_player);
    EXPECT_EQ(Buy(bank)["cBe"].Long(), coins + bank["cBe"].Long());
    EXPECT_EQ(Bank()["pSe"].Int(), Asleep);
}

// Otherwise, who plays at the same hour each day would meet a sleeping one every week.
TEST_F(PiggyTest, AnotherOneBeginsAtOnceWhenNobodyHasBoughtItHoweverLate)
{
    // Without delay and after 90 days the number rises by just one, so banks that nobody saw are
    // not counted.
    for (const auto delay : {0h, 24h * 90}) {
        const Json first = Bank();
        m_server.Advance(std::chrono::seconds(first["eDe"].Long()) + delay);
        const Json next = Bank();
        EXPECT_EQ(std::pair(next["pSe"].Int(), next["pPId"].Int()),
                  std::pair(int(Accumulating), first["pPId"].Int() + 1));
    }
}

TEST_F(PiggyTest, KeepsItsSavingsThroughASignInOnAWrongDate)
{
    Bank();
    Win();
    const Json saved = Bank();
    // Asking for the bank on the wrong date shows another one with less in it. Back on the right
    // date, the first must return with its number and coins. The second step back repeats this
    // with a bank that was already restored once.
    for (const auto error : {24h * 400, -24h * 400, -24h * 400}) {
        m_server.Advance(error);
        EXPECT_LT(Bank()["cBe"].Long(), saved["cBe"].Long());
        m_server.Advance(-error);
        const Json bank = Bank();
        EXPECT_EQ(std::pair(bank["pPId"].Int(), bank["cBe"].Long()),
                  std::pair(saved["pPId"].Int(), saved["cBe"].Long()));
    }
}

// The last evening then shows the countdown, at whatever hour the bank began.
TEST_F(PiggyTest, EndsAtThePlayersMidnightAfterAWeekOrTwoDaysWhenItIsFull)
{
    const auto expectMidnightAfter = [this](int64_t days) {
        const Json bank = Bank();
        EXPECT_GE(bank["eDe"].Long(), days * secondsOfDay);
        EXPECT_LE(bank["eDe"].Long(), (days + 1) * secondsOfDay);
        m_server.Change(m_player.Id(), [](Player& account) {
            EXPECT_EQ((account.records["piggy"]["until"].Long() + account.utcOffset) % secondsOfDay, 0);
        });
    };
    // This is -12,600 seconds, three and a half hours behind UTC, so the player's midnight is at
    // 3:30 UTC. It is set before the first Bank(), which fixes the end.
    m_server.Change(m_player.Id(), [](Player& account) { account.utcOffset = -7 * 3600 / 2; });
    expectMidnightAfter(7);
    m_server.Advance(6 * 24h);
    // Six days on, between one and two days are left. Filling the bank moves its end to between
    // two and three days from now.
    SetCoins(Bank()["cap"].Long() - 1);
    Win();
    ASSERT_EQ(Bank()["pSe"].Int(), Full);
    expectMidnightAfter(2);
}

TEST_F(PiggyTest, AFullOneNeverEndsEarlierThanItSaidBefore)
{
    const int64_t left = Bank()["eDe"].Long();
    SetCoins(Bank()["cap"].Long() - 1);
    Win();
    ASSERT_EQ(Bank()["pSe"].Int(), Full);
    // A new bank has at least seven days left, and the shorter time of a full one must not replace
    // them. The 60 seconds allow for the time the match takes.
    EXPECT_NEAR(double(Bank()["eDe"].Long()), double(left), 60);
}

TEST_F(PiggyTest, PaysTheBoostThatItShows)
{
    m_server.Advance(24h * 7);
    Json bank = Bank();
    ASSERT_GT(bank["cMr"].Double(), 1);
    // cMSDe counts the seconds until the boost starts and turns negative once it has; cMEDe counts
    // those until it ends.
    m_server.Advance(std::chrono::seconds(bank["cMSDe"].Long() + 1));
    bank = Bank();
    ASSERT_LT(bank["cMSDe"].Long(), 0);
    const int64_t coins = Coins(m_player);
    // Half as much again, rounded down: 1,001 coins would pay 3,003 / 2 = 1,501.
    const int64_t boosted = bank["cBe"].Long() * 3 / 2;
    m_server.Advance(std::chrono::seconds(bank["cMEDe"].Long() + 1));
    Bank(); // may promise the next weekend's boost
    EXPECT_EQ(Buy(bank)["cBe"].Long(), coins + boosted) << "The store confirms it after the weekend.";
    // Far enough that another bank has begun. The old reply must still pay its coins with the
    // boost, for the second time.
    m_server.Advance(std::chrono::seconds(bank["cMEDe"].Long() + 3600));
    EXPECT_GT(Bank()["pPId"].Int(), bank["pPId"].Int());
    EXPECT_EQ(Buy(bank)["cBe"].Long(), coins + 2 * boosted) << "The store confirms this one late.";
}

TEST_F(PiggyTest, GivesNothingBelowItsLevel)
{
    m_server.Change(m_player.Id(), [](Player& account) { account.level = 8; });
    EXPECT_EQ(std::pair(Bank()["sts"].Text(), Bank()["pSe"].Int()), std::pair(std::string("S"), int(Asleep)));
    EXPECT_EQ(Deposit()["eNr"].Int(), 1);
    // Written by hand and not taken from a reply, as if a purchase arrived for an account without
    // a bank. The player still gets the coins of the store's first package.
    const Json paid =
        Json::Object({{"ePId", "com.vantrellgames.marrowfell.0.99_piggy_1"}, {"pId", "piggy-1"}});
    EXPECT_EQ(CoinsIn(Buy(paid)["rGs"]), CoinsIn(ReadData("store.json")["bPe"]["pks"][0]["gLt"]))
        << "the price buys coins where there is no bank";
}

}
