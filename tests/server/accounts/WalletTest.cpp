/*
 * Grants goods to a bare Player, charges them again, and compares coins, gems and the stored
 * goods. Goods travel as JSON arrays in which gTe selects the kind and quy the quantity, taken as
 * 1 where it is missing. The scheduler's manual clock decides which vouchers are over and what was
 * won in the current season. A function given to the wallet plays the services that handle some
 * kinds themselves.
 */
#include "server/accounts/Wallet.h"

#include "server/net/Scheduler.h"
#include "support/Prizes.h"

namespace server {

class WalletTest : public testing::Test {
protected:
    // Has to be declared before the wallet, which is constructed with it. The function below uses
    // m_wallet too, but only when a grant calls it, and by then the wallet is complete.
    Scheduler m_scheduler{Clock::Manual()};
    // A service turns each "K" into two packs, and takes "PP" into its record.
    Wallet m_wallet{m_scheduler, [this](Player& owner, const Json& entry, Json& granted) {
                        if (entry["gTe"].Text() == "K")
                            for (int i = 0; i < 2; ++i)
                                granted.Add(
                                    m_wallet.Keep(owner, Json(entry).Set("id", Wallet::NewId(owner))));
                        // True means that the service has dealt with the entry and the wallet must
                        // not store it. What the service adds to granted is what the player is
                        // told; for "PP" that is nothing.
                        return entry["gTe"].Text() == "K" || entry["gTe"].Text() == "PP";
                    }};
    Player m_player{.coins = 100, .gems = 5};
};

TEST_F(WalletTest, ChargesAllOrNothing)
{
    // Equal goods stack: the player now has three of T 1 and one of T 2.
    m_wallet.Grant(m_player,
                   Json::Parse(R"([{"gTe":"T","id":1,"quy":2},{"gTe":"T","id":1},{"gTe":"T","id":2}])"));
    for (const char* tooMuch :
         {R"([{"gTe":"C","quy":60},{"gTe":"C","quy":60}])", R"([{"gTe":"C","quy":60},{"gTe":"G","quy":6}])",
          R"([{"gTe":"T","id":2},{"gTe":"T","id":1,"quy":4}])", R"([{"gTe":"I","id":1}])"})
        EXPECT_FALSE(m_wallet.Charge(m_player, Json::Parse(tooMuch))) << tooMuch;

    // This needs all 100 coins and the T 2, so it also proves that the refused charges took
    // nothing. The negative amount must not pay out: the gems stay at 5.
    EXPECT_TRUE(m_wallet.Charge(
        m_player, Json::Parse(R"([{"gTe":"C","quy":100},{"gTe":"G","quy":-7},{"gTe":"T","id":2}])")));
    EXPECT_EQ(std::pair(m_player.coins, m_player.gems), (std::pair<int64_t, int64_t>(0, 5)));
    EXPECT_EQ(m_wallet.Owned(m_player, "T").Write(), R"([{"gTe":"T","id":1,"quy":3}])");
}

TEST_F(WalletTest, StacksOnlyWhatIsTheSame)
{
    // The first and third entry differ only in the order of their members and become one stack of
    // 5. Another cMRy or an additional id keeps goods apart, which makes three stacks.
    m_wallet.Grant(m_player, Json::Parse(R"([{"gTe":"X","cMRy":3},{"gTe":"X","cMRy":5,"quy":2},
        {"gTe":"X","quy":4,"cMRy":3},{"gTe":"X","cMRy":3,"id":8}])"));
    EXPECT_EQ(m_player.goods.Count(), 3u);
    EXPECT_TRUE(m_wallet.Charge(m_player, Json::Parse(R"([{"gTe":"X","cMRy":3,"quy":5}])")));
    // The stack of 5 is used up. The X with the id 8 also has cMRy 3, but does not count as the
    // same.
    EXPECT_FALSE(m_wallet.Charge(m_player, Json::Parse(R"([{"gTe":"X","cMRy":3}])")));
}

TEST_F(WalletTest, ServicesTakeTheirKindsOfGoods)
{
    const Json told = m_wallet.Grant(m_player, Json::Parse(R"([{"gTe":"K","cMRy":3},{"gTe":"PP","quy":5}])"));
    // One "K" came back as two packs with ids of their own, and "PP" is not mentioned.
    EXPECT_EQ(told.Write(),
              R"([{"gTe":"K","cMRy":3,"id":"1","quy":1},{"gTe":"K","cMRy":3,"id":"2","quy":1}])");
    EXPECT_EQ(m_player.goods.Write(), told.Write());
    EXPECT_EQ(m_player.transfers, 2);
}

TEST_F(WalletTest, PaysAdditionalCoinsAndNotTheirPercentage)
{
    m_wallet.Grant(m_player, Json::Parse(R"([{"gTe":"AC","id":2,"quy":50,"":1250}])"));
    // The 100 coins of the fixture and the entry's 1250. The quy of 50 adds nothing.
    EXPECT_EQ(m_player.coins, 1350);
}

TEST_F(WalletTest, PaysCoinsForWhatNobodyNeedsTwice)
{
    const Json hat = Json::Parse(R"([{"gTe":"I","id":501}])");
    const int64_t coins = ReadData("levels.json")["coinsForDouble"].Long();
    m_scheduler.Advance(std::chrono::seconds(10));
    const int64_t season = m_scheduler.Seconds();
    EXPECT_EQ(m_wallet.Grant(m_player, hat)[0]["gTe"].Text(), "I");
    EXPECT_EQ(CoinsIn(m_wallet.WithoutDoubles(m_player, hat)), coins);
    // The hat was granted in the very second in which the season begins, and that already counts
    // as won in it.
    EXPECT_EQ(CoinsIn(m_wallet.WithoutDoubles(m_player, hat, season)), 0) << "was won in this season";

    EXPECT_EQ(CoinsIn(m_wallet.Grant(m_player, hat)), coins);
    // Only the second Grant has paid. WithoutDoubles merely works out what would be given, or the
    // sum would be higher.
    EXPECT_EQ(m_player.coins, 100 + coins);
    EXPECT_EQ(m_wallet.Owned(m_player, "I").Write(), R"([{"gTe":"I","id":501,"quy":1}])");

    const Json hatAndCoins = Wallet::Sum(hat, Wallet::Coins(500));
    // The coins for the double and the 500 have to end up in one entry, not two.
    EXPECT_EQ(m_wallet.Grant(m_player, hatAndCoins).Write(), Wallet::Coins(coins + 500).Write());
}

TEST_F(WalletTest, VouchersCountDownAndExpire)
{
    const Json voucher = m_wallet.Grant(m_player, Json::Parse(R"([{"gTe":"V","vae":100,"tLt":60}])"));
    m_scheduler.Advance(std::chrono::seconds(59));
    EXPECT_EQ(m_wallet.Owned(m_player, "V")[0]["tLt"].Int(), 1);
    m_scheduler.Advance(std::chrono::seconds(1));
    EXPECT_TRUE(m_wallet.Owned(m_player, "V").IsEmpty()) << "The client takes no time left for no end.";
    // A voucher that is over disappears from the plain list at once, but can be found for another
    // graceOfSearch seconds by those who ask for it.
    m_scheduler.Advance(std::chrono::seconds(Wallet::graceOfSearch - 1));
    EXPECT_EQ(m_wallet.Owned(m_player, "V", Wallet::graceOfSearch).Count(), 1U);
    m_scheduler.Advance(std::chrono::seconds(1));
    EXPECT_TRUE(m_wallet.Owned(m_player, "V", Wallet::graceOfSearch).IsEmpty());
    EXPECT_FALSE(m_wallet.Charge(m_player, voucher));

    m_wallet.Grant(m_player, Json::Parse(R"([{"gTe":"V","vae":200,"tLt":60}])"));
    // This goes back to second 59 after the first grant. The first voucher has one second left
    // again, so it must not have been deleted when it ran out.
    m_scheduler.Advance(-std::chrono::seconds(Wallet::graceOfSearch + 1));
    EXPECT_EQ(m_wallet.Owned(m_player, "V").Count(), 2U) << "The date was wrong, and is right again.";
}

TEST_F(WalletTest, ManyExpiredVouchersDisplaceNoValidOne)
{
    m_wallet.Grant(m_player, Json::Parse(R"([{"gTe":"V","vae":500}])"));
    for (int i = 0; i < 30; ++i)
        m_wallet.Grant(m_player, Json::Parse(R"([{"gTe":"V","vae":100,"tLt":60}])"));
    m_scheduler.Advance(std::chrono::seconds(600));
    m_wallet.Grant(m_player, Json::Parse(R"([{"gTe":"V","vae":700},{"gTe":"V","vae":800}])"));
    // Those worth 500, 700 and 800 remain. The first was granted before the 30 short ones and has
    // to outlast them.
    EXPECT_EQ(m_wallet.Owned(m_player, "V").Count(), 3U);
}

TEST_F(WalletTest, SeveralLevelsAtOnceBringAllTheirRewards)
{
    EXPECT_FALSE(m_wallet.GrantExperience(m_player, m_wallet.ExperienceOfLevel(1) - 1));
    // One point completes level 1, after the call above stopped just short of it, and 7 points
    // shall be left over at the end.
    int xp = 1 + 7;
    int64_t coins = 100;
    for (int level = 2; level <= 7; ++level) {
        // Levels 2 to 6 have to be completed, so their experience is added. Level 7 is only
        // reached: it brings its coins but costs nothing here.
        xp += level < 7 ? m_wallet.ExperienceOfLevel(level) : 0;
        coins += CoinsForLevel(level);
    }
    const Json levelUp = m_wallet.GrantExperience(m_player, xp);
    EXPECT_EQ(std::pair(m_player.level, m_player.xp), std::pair(7, 7));
    EXPECT_EQ(m_player.coins, coins);
    EXPECT_EQ(levelUp["bAd"]["rGs"].Count(), 3u);
    EXPECT_EQ(m_wallet.Owned(m_player, "CD").Count(), 1u);
    EXPECT_EQ(m_wallet.Owned(m_player, "I").Count(), 1u);
}

// Vouchers that were paid for have no end.
TEST(Wallet, ASumKeepsHowLongVouchersLast)
{
    // The won voucher lasts 604,800 seconds, which is 7 days. Stacked with the paid one, it would
    // either become endless or give the paid one an end.
    const Json paid = Json::Parse(R"([{"gTe": "V", "vae": 5000, "vTe": "C", "quy": 2}])");
    const Json won = Json::Parse(R"([{"gTe": "V", "vae": 5000, "vTe": "C", "quy": 1, "tLt": 604800}])");
    for (const Json& sum : {Wallet::Sum(paid, won), Wallet::Sum(won, paid)}) {
        EXPECT_EQ(sum.Count(), 2u);
        // A second won voucher has the same time left as the first and joins it, so there are
        // still two entries.
        EXPECT_EQ(Wallet::Sum(sum, won).Count(), 2u);
    }
}

}
