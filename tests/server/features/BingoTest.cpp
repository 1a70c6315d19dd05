/*
 * Tests bingo on two levels: the rules of a single card directly on BingoCard, and the whole
 * feature through its service. Cheat commands set stocks and complete cards, so the fixture makes
 * the player a tester. A completed card or plan blocks further draws until its prize is collected,
 * which gives the longer tests their rhythm of draw, collect and draw again. Prizes are checked
 * against the coins and gems of the account and not only against the replies.
 */
#include "server/accounts/Wallet.h"
#include "server/features/BingoCard.h"
#include "server/match/MatchTest.h"
#include "support/Prizes.h"

#include <algorithm>

namespace server {

namespace {

BingoCard PlainCard()
{
    // The fixed seed gives the same card each time, and with no extras on it a test can place
    // exactly what it needs.
    Random random(7);
    return {{.lines = 1, .blocked = 0, .magnetPairs = 0, .stars = 0, .crates = 0}, random};
}

class BingoTest : public MatchTest {
protected:
    BingoTest()
    {
        m_server.RunFeatures({"bingo"});
        m_server.Change(m_player.Id(), [](Player& account) { account.isTester = true; });
    }

    Json Ask(const std::string& command, const Json& body = Json::Object()) const
    {
        return m_player.Rest().Ask("/services/bingo/" + command, body);
    }
    Json Progress() const { return Ask("getUserPlanProgress"); }
    // Sets the stock to this quantity and does not add to it. The command works for testers only.
    void Have(const std::string& type, int id, int quantity) const
    {
        Ask("cheat/setBingoInventoryBooster", Json::Object({{"gTe", type}, {"id", id}, {"quy", quantity}}));
    }
    int Error(const std::string& command, const Json& body = Json::Object()) const
    {
        return Ask(command, body)["eNr"].Int();
    }
    int64_t Gems() const { return m_server.Account(m_player.Id()).gems; }
    void Complete(int card) const
    {
        Ask("cheat/completeTiers", Json::Object({{"trIdxs", std::vector{card}}}));
    }
    Json Collect(int card) const { return Ask("collectTierJackpot", Json::Object({{"tIdx", card}})); }

    const Json m_data = ReadData("bingo.json");
    // Must stay below m_data, because members are initialised in the order of their declaration.
    const int64_t m_grandPrize = CoinsIn(m_data["jackpot"]);
};

}

TEST(BingoCardTest, CountsLinesAndTheStarsInThem)
{
    BingoCard card = PlainCard();
    // Tiles are numbered row by row from 0 to 24. Tile 2 lies in the first row and tile 24 is the
    // last corner.
    card.stars = {2, 24};
    for (const int tile : {0, 1, 2, 3})
        card.marked.insert(tile);
    // Tile 2 is marked already, but a star counts only once a line through it is complete.
    EXPECT_EQ(card.CountBingos(), 0);
    card.marked.insert(4);
    EXPECT_EQ(card.CountBingos(), 2) << "the row and its star";
    for (const int tile : {8, 12, 16, 20})
        card.marked.insert(tile);
    EXPECT_EQ(card.CountBingos(), 3) << "the rising diagonal has no star";
    for (int tile = 0; tile < BingoCard::tiles; ++tile)
        card.marked.insert(tile);
    // Five rows, five columns and two diagonals make 12, and the two stars make 14.
    EXPECT_EQ(card.CountBingos(), 14);
}

TEST(BingoCardTest, AHitReachesWhatIsLinkedToTheTile)
{
    BingoCard card = PlainCard();
    card.blocked = {6, 7};
    // Linked in both directions, so a hit on either tile marks the other.
    card.magnets = {{0, 12}, {12, 0}};
    card.AddBomb(12, 1, 100); // reaches 7, 11, 13 and 17
    card.AddBomb(13, 2, 50);  // has run out
    card.crates[11] = Wallet::Coins(5);
    BingoChanges changes;
    // A blocked tile only melts at the first hit and is not marked yet.
    card.Hit(6, 60, changes);
    // Tile 0 pulls in 12 through the magnet, and the bomb on 12 reaches 7, 11, 13 and 17. Tile 7
    // is blocked and just melts, the others are marked, and the crate on 11 pays 5 coins. The bomb
    // on 13 ended at 50, before the time of 60, so a single explosion is counted.
    card.Hit(0, 60, changes);
    EXPECT_EQ(changes.melted, std::vector({6, 7}));
    EXPECT_EQ(changes.daubed, std::vector({0, 12, 11, 13, 17}));
    EXPECT_EQ(changes.exploded.size(), 1u);
    EXPECT_EQ(changes.prizes.Write(), Wallet::Coins(5).Write());
    // Now that the ice is gone, this hit marks tile 6. The next one finds it marked and adds
    // nothing, so the count stays at six.
    card.Hit(6, 60, changes);
    card.Hit(6, 60, changes);
    EXPECT_EQ(changes.daubed.back(), 6);
    EXPECT_EQ(changes.daubed.size(), 6u);
}

// Repeats on paper what the replies say, and compares it with the server's own state.
TEST_F(BingoTest, TheRepliesTellEverythingThatHappens)
{
    // Enough for the whole loop: 20 draws of one ball and 40 draws of five take 220.
    Have("BI", 0, 300);
    Json known = Progress();
    int bombs = 0;
    int exploded = 0;
    int fillings = 0;
    int replacedMinis = 0;
    for (int draw = 0; draw < 60; ++draw) {
        const int64_t coins = Coins(m_player);
        const Json reply = Ask("drawBingoBall", Json::Object({{"dBId", draw % 3 ? 1 : 0}}));
        ASSERT_EQ(reply["sts"].Text(), "S");
        const Json now = Progress();
        EXPECT_EQ(reply["dBs"].Count(), draw % 3 ? 5u : 1u);
        EXPECT_EQ(reply["bIBae"].Int(), known["bIBae"].Int() - (draw % 3 ? 5 : 1));
        int64_t won = 0;
        for (size_t i = 0; i < known["trs"].Count(); ++i) {
            const Json& update = reply["trs"][i];
            // Starts from the card as it was before the draw and applies the reply to it. The
            // result must equal the card that the server shows afterwards.
            BingoCard card(known["trs"][i]);
            for (const Json& tile : update["ubTs"])
                card.blocked.erase(tile.Int());
            for (const Json& tile : update["dTs"]) {
                // A marked tile loses whatever lay on it. New bombs and crates are added after
                // this, or those placed by the same draw could be removed again.
                card.marked.insert(tile.Int());
                card.magnets.erase(tile.Int());
                card.bombs.erase(tile.Int());
                // The extracted node is empty if the tile had no crate. Only coins are added up,
                // because the check below compares coins.
                if (const auto crate = card.crates.extract(tile.Int()))
                    for (const Json& entry : crate.mapped())
                        won += entry["gTe"].Text() == "C" ? entry["quy"].Long() : 0;
            }
            // Adds an entry with a default value, which is enough because only the number of bombs
            // is compared.
            for (const Json& bomb : update["bmTs"])
                card.bombs[bomb["tIdx"].Int()];
            for (const Json& crate : update["cTe"])
                card.crates[crate["tIdx"].Int()] = crate["gLt"];
            const BingoCard actual(now["trs"][i]);
            EXPECT_EQ(card.marked, actual.marked);
            EXPECT_EQ(card.blocked, actual.blocked);
            EXPECT_EQ(card.magnets, actual.magnets);
            EXPECT_EQ(card.bombs.size(), actual.bombs.size());
            EXPECT_EQ(BingoCard::Describe(card.crates).Write(), now["trs"][i]["cTs"].Write());
            EXPECT_EQ(update["nCBs"].Int(), actual.CountBingos());
            EXPECT_EQ(update["tSe"].Text(), now["trs"][i]["tSe"].Text());
            bombs += int(update["bmTs"].Count());
            exploded += int(update["tBTs"].Count());
        }
        // Must be checked before the prizes below are collected, since they change the coins too.
        EXPECT_EQ(Coins(m_player), coins + won);
        EXPECT_EQ(reply["dBTPs"].Int(), now["dBTPs"].Int());
        // Counts the draws whose gain, added to the earlier progress, reaches the target.
        fillings += reply["dBCPs"].Int() + known["dBTPs"].Int() >= known["dBTd"].Int();
        for (const Json& mini : reply["nMTrs"])
            replacedMinis += mini["tTs"].Count() > 0;
        // A completed card or plan would make the next draw fail, so prizes are collected at once.
        for (int i = 0; i < int(now["trs"].Count()); ++i)
            if (now["trs"][size_t(i)]["tSe"].Text() == "C")
                Collect(i);
        if (Progress()["pSe"].Text() == "C")
            Ask("collectPlanJackpot");
        // Read again after collecting, because that can change the cards and the progress.
        known = Progress();
    }
    // The comparisons above would also hold if nothing special ever happened, so each kind of
    // event must have occurred at least once.
    EXPECT_GT(bombs, 0);
    EXPECT_GT(exploded, 0);
    EXPECT_GT(fillings, 0);
    EXPECT_GT(replacedMinis, 0);
}

TEST_F(BingoTest, RefusesWhatThePlayerHasNotEarned)
{
    enum { NoPlan = 1, CannotPay = 3, OutOfTurn = 4 };
    const Json progress = Progress();
    const int blocked = progress["trs"][0]["bTs"][0].Int();
    const auto tile = [](int card, int index) { return Json::Object({{"trIdx", card}, {"teIdx", index}}); };
    // One ball too few for a draw of five.
    Have("BI", 0, 4);
    EXPECT_EQ(Error("drawBingoBall", Json::Object({{"dBId", 1}})), CannotPay);
    EXPECT_EQ(Error("useBlockBreakerBooster", tile(0, blocked)), CannotPay);
    // With a booster of each kind in stock, the refusals that follow are about the chosen tiles
    // and not about the price.
    for (const int id : {1, 2, 3})
        Have("BB", id, 1);
    // Cards run from 0 to 3 and tiles from 0 to 24, so these lie just outside; the last body names
    // no tile at all.
    for (const Json& wrong : {tile(-1, 0), tile(4, 0), tile(0, -1), tile(0, 25), Json::Object()}) {
        EXPECT_EQ(Error("useJokerBooster", wrong), OutOfTurn) << wrong.Write();
        EXPECT_EQ(Error("useBlockBreakerBooster", wrong), OutOfTurn) << wrong.Write();
    }
    // A magnet needs two different free tiles: here are the same tile twice, a blocked one, one
    // beyond the card, and a single one.
    for (const auto& pair : {std::vector{0, 0}, {blocked, 0}, {0, 25}, {0}})
        EXPECT_EQ(Error("useMagnetBooster", Json::Object({{"trIdx", 0}, {"teIdxs", pair}})), OutOfTurn);
    EXPECT_EQ(Error("collectTierJackpot", Json::Object({{"tIdx", 0}})), OutOfTurn);
    EXPECT_EQ(Error("collectTierJackpot", Json::Object({{"tIdx", 99}})), OutOfTurn);
    EXPECT_EQ(Error("collectPlanJackpot"), OutOfTurn);
    // None of the refused requests may have used up a booster.
    EXPECT_EQ(Progress()["iBs"].Write(), Json::Parse(R"([{"gTe":"BB","id":1,"quy":1},
        {"gTe":"BB","id":2,"quy":1},{"gTe":"BB","id":3,"quy":1}])")
                                             .Write());

    Complete(1);
    EXPECT_EQ(Error("drawBingoBall"), OutOfTurn) << "a card waits to be collected";
    m_server.Change(m_player.Id(), [](Player& account) { account.isTester = false; });
    EXPECT_NE(Error("cheat/completeTiers", Json::Object({{"trIdxs", std::vector{0}}})), 0);
    m_server.Change(m_player.Id(), [](Player& account) { account.level = 17; });
    // At level 17 there is no plan for the player, whatever was reached before.
    EXPECT_EQ(Error("getActivePlan"), NoPlan);
}

TEST_F(BingoTest, ATesterCompletesSeveralCardsAtOnce)
{
    Ask("cheat/completeTiers", Json::Object({{"trIdxs", std::vector{0, 2}}}));
    EXPECT_EQ(Collect(0)["eNr"].Int(), 0);
    EXPECT_EQ(Collect(2)["eNr"].Int(), 0);
    // Card 1 was not in the list, so it must be untouched.
    EXPECT_NE(Collect(1)["eNr"].Int(), 0);
}

TEST_F(BingoTest, UsesTheBoosters)
{
    for (const int id : {1, 2, 3})
        Have("BB", id, 2);
    const BingoCard before(Progress()["trs"][0]);
    const int blocked = *before.blocked.begin();
    // Taken before the first booster. Nothing is marked until the joker, so these tiles are still
    // free when the magnet is placed.
    const std::vector<int> free = before.FreeTiles();
    const auto card = [&] { return BingoCard(Progress()["trs"][0]); };

    Ask("useBlockBreakerBooster", Json::Object({{"trIdx", 0}, {"teIdx", blocked}}));
    EXPECT_FALSE(card().blocked.contains(blocked));
    Ask("useMagnetBooster", Json::Object({{"trIdx", 0}, {"teIdxs", std::vector{free[0], free[1]}}}));
    EXPECT_EQ(card().magnets.at(free[0]), free[1]);
    const Json joker = Ask("useJokerBooster", Json::Object({{"trIdx", 0}, {"teIdx", free[1]}}));
    // The joker marks its own tile first and then the one that the magnet links to it.
    EXPECT_EQ(joker["tr"]["dTs"].Write(), Json(std::vector{free[1], free[0]}).Write());
    EXPECT_EQ(joker["bae"].Int(), 1);
    EXPECT_EQ(card().marked, std::set({free[0], free[1]}));
    // The block breaker may have removed the only blocked tile, and then there is nothing to try
    // this on.
    if (!card().blocked.empty()) {
        const int frozen = *card().blocked.begin();
        Ask("useJokerBooster", Json::Object({{"trIdx", 0}, {"teIdx", frozen}}));
        EXPECT_TRUE(card().marked.contains(frozen)) << "a joker breaks the ice";
        EXPECT_FALSE(card().blocked.contains(frozen));
    }
}

TEST_F(BingoTest, PaysEachPrizeOnceAndGoesOnAfterTheGrandOne)
{
    const int required = Ask("getActivePlan")["nTs"].Int();
    for (int i = 0; i < required; ++i) {
        EXPECT_EQ(Progress()["pSe"].Text(), "I");
        const int card = i % 4;
        Complete(card);
        const int64_t coins = Coins(m_player);
        const int64_t gems = Gems();
        const Json goods = Collect(card)["gLt"];
        // The prize is either coins or gems, so the sum of both is compared.
        EXPECT_EQ(Coins(m_player) + Gems(), coins + gems + goods[0]["quy"].Long());
        EXPECT_EQ(Collect(card)["eNr"].Int(), 4);
    }
    EXPECT_EQ(Progress()["pSe"].Text(), "C");
    // Refused with the code for a step out of turn, because the grand prize has to be collected
    // first.
    EXPECT_EQ(Error("drawBingoBall"), 4);
    const int64_t coins = Coins(m_player);
    Ask("collectPlanJackpot");
    EXPECT_EQ(Coins(m_player), coins + m_grandPrize);
    EXPECT_EQ(Error("collectPlanJackpot"), 4);

    EXPECT_EQ(Progress()["pSe"].Text(), "R");
    EXPECT_EQ(Ask("drawBingoBall")["sts"].Text(), "S");
    Complete(2);
    EXPECT_EQ(Collect(2)["sts"].Text(), "S");
    // Cards go on paying after the grand prize, but they do not lead to a second one.
    EXPECT_EQ(Progress()["pSe"].Text(), "R");
}

TEST_F(BingoTest, SettlesASeasonThatEndedUnseen)
{
    const Json plan = Ask("getActivePlan");
    // Stops one prize short. Card 3 is then completed but not collected, so the season ends with
    // its prize open, and the grand prize depends on it.
    for (int i = 0; i < plan["nTs"].Int() - 1; ++i) {
        Complete(0);
        Collect(0);
    }
    Complete(3);
    const int64_t before = Coins(m_player);
    const Json prize = Progress()["trs"][3]["gLt"][0];
    // Advances exactly to the end of the season, where no plan is active.
    m_server.Advance(std::chrono::seconds(
        plan["eDe"].Long() -
        std::chrono::duration_cast<std::chrono::seconds>(m_server.Now().time_since_epoch()).count()));
    EXPECT_EQ(Error("getActivePlan"), 1) << "the pause between two seasons";
    m_server.Advance(24h * 30);
    m_player.SignIn();
    EXPECT_EQ(Coins(m_player), before) << "nothing is paid in silence";
    EXPECT_FALSE(ClaimOwed().IsEmpty());
    // The open card is settled as if it had been collected. That makes the plan complete, so the
    // grand prize is owed along with it.
    EXPECT_EQ(Coins(m_player), before + m_grandPrize + CoinsIn(prize));
    const Json next = Ask("getActivePlan");
    EXPECT_GT(next["pId"].Int(), plan["pId"].Int());
    EXPECT_EQ(Progress()["nATs"].Int(), 0);
    EXPECT_EQ(Progress()["fCd"].Bool(), false);
}

TEST_F(BingoTest, FinishedMatchesBringBalls)
{
    const int before = Progress()["bIBae"].Int();
    const int forAWin = m_data["ballsForWin"].Int();
    Start(tables::toFiftyPoints);
    m_player.Tell("X3", "1,60");
    EXPECT_EQ(Progress()["bIBae"].Int(), before + forAWin);
    Start(tables::toFiftyPoints);
    m_player.Tell("C7");
    EXPECT_EQ(Progress()["bIBae"].Int(), before + forAWin) << "a match that the player has left brings none";
}

// Somebody who plays five matches a day, and wins half of them, earns about 130 balls in a season.
TEST_F(BingoTest, ASeasonCanBeWonWithoutBuyingAnything)
{
    int won = 0;
    constexpr int seasons = 4;
    for (int season = 0; season < seasons; ++season) {
        // Each round starts with a fresh plan, so that no progress carries over from the round
        // before.
        Ask("cheat/purgeUserPlan");
        Have("BI", 0, 140);
        int collected = 0;
        // Draws until a draw is refused. That happens when the balls are used up, but also when
        // the plan is complete, since its grand prize is not collected here.
        for (Json draw; (draw = Ask("drawBingoBall"))["sts"].Text() == "S";)
            for (int i = 0; i < int(draw["trs"].Count()); ++i)
                if (draw["trs"][size_t(i)]["tSe"].Text() == "C")
                    collected += Collect(i)["sts"].Text() == "S";
        won += collected >= Ask("getActivePlan")["nTs"].Int();
    }
    // The draws depend on chance, so half of the seasons is enough.
    EXPECT_GE(won, seasons / 2);
}

}
