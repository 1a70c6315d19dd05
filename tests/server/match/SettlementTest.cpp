/*
 * Checks who pays what when a match begins, ends, is called off or is cut short by a killed
 * server. Tests set balances, scores and vouchers, begin a match, and compare the accounts with
 * the start and end messages. The stake leaves the account at the start and is settled once, so
 * nothing later may move those coins again. The StakeTest cases keep accounts in files, and two of
 * them start further servers from copies taken during a match.
 */
#include "server/match/MatchTest.h"

#include "server/World.h"
#include "support/Prizes.h"
#include "support/TemporaryFolder.h"

#include <filesystem>

namespace server {

namespace {

// Builds a grant of count vouchers of one value. more is pasted in as raw JSON, so it has to begin
// with a comma.
Json Vouchers(int value, int count, const std::string& more = "")
{
    return Json::Parse(R"([{"gTe":"V","vae":)" + std::to_string(value) + R"(,"quy":)" +
                       std::to_string(count) + more + "}]");
}

class SettlementTest : public MatchTest {};

}

TEST_F(SettlementTest, SideGamesMoveCoinsFromTheLoserToTheWinner)
{
    // Marks the cases in which the loser leaves; the gap that counts is then the 30:0 set before
    // the start.
    constexpr int quits = 0;
    // At coinsForPoints a gap of 40 costs 750 + 40 * 15 = 1,350, while 150 * 15 = 2,250 is cut to
    // 1,500. At stars a gap of 19 costs the buy-in once, 20 costs 1.5 times as much and 200 twice.
    // The balance limits the loss too: of 800 coins, 50 are left after the buy-in of 750.
    const struct {
        int table;
        int64_t losersCoins;
        int gap;
        int64_t loss;
        const char* key;
        double value;
        bool isCapped;
    } cases[] = {
        {tables::toFiftyPoints, 5000, 40, 100, "xPt", 66, false},
        {tables::toFiftyPoints, 5000, quits, 100, "xPt", 0, false},
        {tables::coinsForPoints, 5000, 40, 750 + 600, "c4PPt", -600, false},
        {tables::coinsForPoints, 5000, 150, 750 + 1500, "c4PPt", -1500, true},
        {tables::coinsForPoints, 800, 40, 800, "c4PPt", -50, true},
        {tables::coinsForPoints, 5000, quits, 750 + 30 * 15, "c4PPt", -450, false},
        {tables::stars, 5000, 19, 1500, "pSFMr", 1, false},
        {tables::stars, 5000, 20, 2250, "pSTLs", 2250, false},
        {tables::stars, 5000, 200, 3000, "pSFMr", 2, false},
        {tables::stars, 2000, 200, 2000, "pSTLs", 2000, true},
        {tables::stars, 5000, quits, 2250, "pSFMr", 1.5, false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        WirePlayer winner(m_server, account);
        WirePlayer loser(m_server, {.level = 20, .coins = one.losersCoins, .isTester = true});
        m_server.PrepareMatch({.firstMover = North, .scores = {30, 0}});
        winner.Join(one.table);
        loser.Join(one.table);
        const Json start = WirePlayer::Unpack(Parsed(loser.Await("C3"))[8]);
        const int64_t buyIn = loser.Match().table.buyIn;

        Json end;
        if (one.gap == quits) {
            // The start message already names the price of leaving: at stars the whole sum,
            // elsewhere what comes on top of the buy-in.
            EXPECT_EQ(one.table == tables::stars ? start["pSQPs"].Long() : buyIn + start["qPy"].Long(),
                      one.loss);
            end = WirePlayer::Unpack(Parsed(loser.Tell("C7"))[2]);
        } else {
            loser.Tell("X3", "2," + std::to_string(one.gap));
            end = WirePlayer::Unpack(Parsed(loser.Next())[8]);
        }
        EXPECT_EQ(end[one.key].Double(-1), one.value);
        // The two flags must add up to exactly one for a capped loss, so setting both would fail.
        EXPECT_EQ(end["mRe"].Int() + end["pSMRe"].Int(), one.isCapped);
        EXPECT_EQ(end["cBe"].Long(), one.losersCoins - one.loss);

        // Nothing that happens afterwards settles the match again.
        loser.Tell("C7");
        loser.Reconnect();
        winner.Disconnect();
        m_server.Advance(5min);
        EXPECT_EQ(Coins(loser), one.losersCoins - one.loss);
        EXPECT_EQ(Coins(winner), startCoins + one.loss);
    }
}

// At 200:0 leaving would cost more than the loser had at the start, so that balance, the buy-in
// plus 100, is lost in full. The 25,000 granted in between must remain.
TEST_F(SettlementTest, CoinsThatArriveDuringAMatchAreNotAtStake)
{
    for (const auto& [table, buyIn] : {std::pair(tables::coinsForPoints, 750), {tables::stars, 1500}}) {
        WirePlayer winner(m_server, account);
        WirePlayer loser(m_server, {.level = 20, .coins = buyIn + 100});
        m_server.PrepareMatch({.firstMover = North, .scores = {200, 0}});
        winner.Join(table);
        loser.Join(table);
        loser.Await("C3");
        m_server.Grant(loser.Id(), Wallet::Coins(25'000));
        loser.Tell("C7");
        EXPECT_EQ(Coins(loser), 25'000);
        EXPECT_EQ(Coins(winner), startCoins + buyIn + 100);
    }
}

TEST_F(SettlementTest, AWinBringsExperienceLevelsAndStatistics)
{
    int xpOfNextLevel = 0;
    m_server.Access([&](World& world) {
        Player& account = *world.players.Find(m_player.Id());
        account.isTester = true;
        account.level = 4;
        // The account is 50 short of the mark, so the 60 that the end reports are enough for level
        // 5.
        account.xp = world.wallet.ExperienceOfLevel(4) - 50;
        xpOfNextLevel = world.wallet.ExperienceOfLevel(5);
    });
    Start(tables::toFiftyPoints);
    m_player.Tell("X3", "1,10");
    const Json end = WirePlayer::Unpack(Parsed(m_player.Next())[8]);
    EXPECT_EQ(end["lUp"]["lel"].Int(), 5);
    EXPECT_EQ(end["lUp"]["xTd"].Int(), xpOfNextLevel);
    EXPECT_EQ(end["xp"].Int(), 60);
    const Json& rewards = end["lUp"]["bAd"]["rGs"];
    EXPECT_EQ(end["cBe"].Long(), startCoins + 100 + rewards[0]["quy"].Long());
    EXPECT_EQ(rewards[1]["gTe"].Text(), "CD");

    // The second match is lost by leaving. It counts as a contract game and sets the streak back
    // to 0, while the best streak stays at 1.
    Start(tables::rummy51);
    m_player.Tell("C7");
    const Player saved = m_server.Account(m_player.Id());
    EXPECT_EQ(saved.ginGames, account.ginGames + 1);
    EXPECT_EQ(saved.contractGames, account.contractGames + 1);
    EXPECT_EQ(std::tuple(saved.statistics.gamesWon, saved.statistics.winStreak,
                         saved.statistics.bestWinStreak, saved.statistics.roundsWon),
              std::tuple(1, 0, 1, 1));
}

// The first three vouchers fail for one reason each: 250 is not the buy-in of 100, one is limited
// to kind O, and one has run out after 60 s. C1{4,100} names the missing coins.
TEST_F(SettlementTest, AFittingVoucherPaysInsteadOfCoins)
{
    constexpr int oklahoma = 9001;
    m_server.Access([](World& world) {
        world.rooms.Add(Json(world.rooms.Find(tables::oneRound)->json).Set("tId", oklahoma).Set("gVt", "O"));
    });
    m_server.Change(m_player.Id(), [](Player& account) { account.coins = 0; });
    m_server.Grant(m_player.Id(), Vouchers(250, 1));
    m_server.Grant(m_player.Id(), Vouchers(100, 1, R"(,"gVt":["O"])"));
    m_server.Grant(m_player.Id(), Vouchers(100, 1, R"(,"tLt":60)"));
    m_server.Advance(2min);
    EXPECT_EQ(m_player.Join(tables::toFiftyPoints, true), "C1{4,100}");

    m_server.Grant(m_player.Id(), Vouchers(100, 2));
    // Even a fitting voucher is not used unless the join asks for it.
    EXPECT_EQ(m_player.Join(tables::toFiftyPoints, false), "C1{4,100}");
    EXPECT_EQ(m_player.Join(tables::toFiftyPoints, true), "C1{0}");
    const Json start = WirePlayer::Unpack(Parsed(m_player.Await("C3"))[8]);
    // The voucher that ran out is no longer listed, so the new pair stands at index 2, with one of
    // the two left.
    const Json left = m_player.SignIn()["vLt"][2];
    EXPECT_EQ(start["vId"].Text(), left["vId"].Text());
    EXPECT_EQ(left["quy"].Int(), 1);
}

TEST_F(SettlementTest, TheStoreNoLongerSellsTheDeckOfANewLevel)
{
    // The sign-in and the end of a match carry the store in the same shape, so this reads the same
    // pack from both.
    const auto coinsWithDeck = [](const Json& reply) {
        return CoinsIn(reply["ims"]["bPe"]["pks"][3]["gLt"]);
    };
    m_server.Access([&](World& world) {
        Player& account = *world.players.Find(m_player.Id());
        account.isTester = true;
        account.level = 24;
        account.xp = world.wallet.ExperienceOfLevel(24) - 1;
    });
    const int64_t before = coinsWithDeck(m_player.SignIn());
    Start(tables::oneRound);
    m_player.Tell("X3", "1,10");
    EXPECT_GT(coinsWithDeck(WirePlayer::Unpack(Parsed(m_player.Next())[8])), before);
}

// Joining does not reserve the buy-in. With 30 of the 100 coins left, the search ends with a
// message that names the missing 70.
TEST_F(SettlementTest, CoinsSpentDuringTheSearchCancelIt)
{
    m_player.Join(tables::toFiftyPoints);
    m_server.Change(m_player.Id(), [](Player& account) { account.coins = 30; });
    EXPECT_EQ(m_player.Await("C"), "C1{4,70}");
    EXPECT_FALSE(m_server.MatchOf(m_player.Id()));
}

TEST(StakeTest, ComesBackOnceAfterTheServerWasKilled)
{
    namespace fs = std::filesystem;
    const TemporaryFolder folder;
    const auto optionsFor = [&](const std::string& file) {
        return LocalServer::Options{
            .accounts = folder.path + file, .clock = Clock::Manual(), .ownThread = false};
    };
    LocalServer running(optionsFor("/running.json"));
    WirePlayer withCoins(running, {.coins = 100});
    WirePlayer withVoucher(running, {.coins = 0});
    running.Grant(withVoucher.Id(), Vouchers(100, 1, R"(,"tLt":600)"));
    withCoins.Join(tables::oneRound);
    withVoucher.Join(tables::oneRound, true);
    withCoins.Await("C3");
    EXPECT_EQ(running.Account(withCoins.Id()).coins, 0);
    EXPECT_EQ(fs::status(folder.path + "/running.json").permissions(),
              fs::perms::owner_read | fs::perms::owner_write);

    // The copy shows the accounts during the match, with both stakes taken. The first start gives
    // them back, and the second must not do so again, or withCoins would have 200.
    fs::copy(folder.path + "/running.json", folder.path + "/killed.json");
    for (int start = 0; start < 2; ++start) {
        const LocalServer restarted(optionsFor("/killed.json"));
        EXPECT_EQ(restarted.Account(withCoins.Id()).coins, 100);
        EXPECT_EQ(restarted.Account(withVoucher.Id()).goods[0]["quy"].Int(), 1);
    }

    // Leaving settles the match, so a start from this copy has no stake to return.
    withCoins.Tell("C7");
    fs::copy(folder.path + "/running.json", folder.path + "/settled.json");
    LocalServer restarted(optionsFor("/settled.json"));
    EXPECT_EQ(restarted.Account(withCoins.Id()).coins, 0);
    EXPECT_TRUE(restarted.Account(withVoucher.Id()).goods.IsEmpty());
    WirePlayer next(restarted, {.coins = 100});
    next.Join(tables::oneRound);
    next.Await("C3");
    EXPECT_GT(next.Match().id, withVoucher.Match().id) << "no reconnect mixes up two matches";
}

TEST(StakeTest, AVoucherThatEndedDuringTheSearchStillEndsWhenItComesBack)
{
    const TemporaryFolder folder;
    const auto start = [&](const std::string& file) {
        return std::make_unique<LocalServer>(LocalServer::Options{
            .accounts = folder.path + file, .clock = Clock::Manual(), .ownThread = false});
    };
    const auto running = start("/running.json");
    WirePlayer player(*running, {.coins = 0});
    running->Grant(player.Id(), Vouchers(100, 2, R"(,"tLt":60)"));
    // One second is left when the search begins, and the voucher ends before the match does. The
    // returned one makes the count 2 again and must keep its expiry, or it would last for ever.
    running->Advance(59s);
    player.Join(tables::oneRound, true);
    ASSERT_NE(player.Await("C3"), "silence");

    std::filesystem::copy(folder.path + "/running.json", folder.path + "/killed.json");
    const auto restarted = start("/killed.json");
    const Json voucher = restarted->Account(player.Id()).goods[0];
    EXPECT_EQ(voucher["quy"].Int(), 2);
    EXPECT_TRUE(voucher.Has("expires")) << voucher.Write();
}

// The join is accepted, but the start of the match has to be saved. When that fails, code 5
// follows, no match exists and the coins are untouched.
TEST(StakeTest, AMatchThatCannotBeSavedDoesNotBegin)
{
    namespace fs = std::filesystem;
    const TemporaryFolder folder;
    const std::string data = folder.path + "/data", lost = folder.path + "/lost";
    fs::create_directory(data);
    LocalServer server(
        {.accounts = data + "/accounts.json", .testers = true, .clock = Clock::Manual(), .ownThread = false});
    WirePlayer player(server, {.coins = 1000});
    fs::rename(data, lost); // No file can be written now.
    EXPECT_EQ(player.Join(tables::oneRound), "C1{0}");
    EXPECT_EQ(player.Await("C"), "C1{5}");
    EXPECT_FALSE(server.MatchOf(player.Id()));
    EXPECT_EQ(server.Account(player.Id()).coins, 1000);

    // With the folder back, a match can begin and be won. It is moved away again before the
    // answer, so the rematch fails without costing the winner anything.
    fs::rename(lost, data);
    EXPECT_EQ(player.Join(tables::oneRound), "C1{0}");
    ASSERT_NE(player.Await("C3"), "silence");
    player.Tell("X3", "1,10"); // wins the match
    const int64_t coins = server.Account(player.Id()).coins;
    fs::rename(data, lost);
    player.Tell("CE", "1,0");
    EXPECT_EQ(player.Await("C2"), "silence") << "nor does a rematch";
    EXPECT_EQ(server.Account(player.Id()).coins, coins);
}

}
