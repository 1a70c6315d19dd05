/*
 * Checks missions and their challenges in two ways. The tests with the fixture play matches, claim
 * prizes and move the clock of a running server, then read the progress from the replies and from
 * the message that follows a match. The Challenges tests at the end call the counting functions
 * directly with made-up match reports. SetChallenges and the cheatMission request put a mission
 * into a chosen state, so that a single match or purchase reaches the step under test.
 */
#include "server/World.h"
#include "server/features/Challenges.h"
#include "server/match/MatchTest.h"
#include "server/services/Service.h"

namespace server {

namespace {

class MissionsTest : public MatchTest {
protected:
    MissionsTest()
    {
        m_server.RunFeatures({"missions"});
        m_server.Change(m_player.Id(), [](Player& account) {
            account.isTester = true;
            account.coins = 1'000'000;
        });
    }

    // The daily mission stands first in msns. Tests that need the other, changing mission read
    // index 1.
    Json Daily() const { return Ask()["msns"][0]; }
    Json Ask() const { return m_player.Rest().Ask("/api/getChallenges", Json::Object(), false); }
    Json Claim(const Json& mission, int order) const
    {
        // `order` is the oId of the challenge, which counts from 1 and travels as text.
        return m_player.Rest().Ask(
            "/api/claimChallengePrize",
            Json::Object({{"mId", mission["mId"].Text()}, {"oId", std::to_string(order)}}));
    }
    // Returns what the client is told about the missions.
    Json Play(int table, bool wins = true, bool withVoucher = false)
    {
        Start(table, {.firstMover = North}, withVoucher);
        m_player.Tell("X3", wins ? "1,60" : "2,60");
        // The ninth field of the player's next message holds a packed object. Its chs lists the
        // challenges that the match has moved and is empty if there are none.
        return WirePlayer::Unpack(Parsed(m_player.Next())[8])["chs"];
    }
    // Puts other challenges into the daily mission.
    void SetChallenges(const std::string& challenges)
    {
        // Asking first makes sure that a daily mission is running, since the edit below needs one
        // in the record.
        Daily();
        m_server.Change(m_player.Id(), [&](Player& account) {
            Json run = account.records["missions"]["daily"];
            // Replaces the challenges alone, so the mission keeps its id and its times.
            run.Set("mission", Json(run["mission"]).Set("chs", Json::Parse(challenges)));
            account.records["missions"].Set("daily", run);
        });
    }
};

}

TEST_F(MissionsTest, OpensOneChallengeAfterTheOtherAndPaysEachOnce)
{
    // The first challenge takes two victories. The second starts locked, as "L", and takes one
    // match.
    SetChallenges(R"([
        {"oId": 1, "tId": 2, "thd": [2], "uCPs": 0, "cSs": "I", "bet": 100, "bOr": "N", "gLt": [{"gTe": "C", "quy": 700}]},
        {"oId": 2, "tId": 1, "thd": [1], "uCPs": 0, "cSs": "L", "bet": 100, "bOr": "N", "gLt": [{"gTe": "C", "quy": 900}]}])");
    EXPECT_EQ(Play(tables::toFiftyPoints)[0]["uCPs"].Int(), 1);
    // Progress is 1 of 2, so the claim is refused.
    EXPECT_EQ(Claim(Daily(), 1)["sts"].Text(), "F");
    const Json update = Play(tables::toFiftyPoints)[0];
    EXPECT_EQ(
        std::tuple(update["mSs"].Text(), update["oId"].Int(), update["uCPs"].Int(), update["sts"].Text()),
        std::tuple("I", 1, 2, "C"));
    // The second challenge opens as soon as the first is complete, before its prize is claimed.
    EXPECT_EQ(Daily()["cCId"].Int(), 2);

    const int64_t coins = Coins(m_player);
    EXPECT_EQ(Claim(Daily(), 1)["cBe"].Long(), coins + 700);
    EXPECT_EQ(Claim(Daily(), 1)["sts"].Text(), "F");

    // A defeat is enough here, because task 1 counts matches played.
    Play(tables::rummy51, false);
    EXPECT_EQ(Daily()["mSs"].Text(), "C");
    Claim(Daily(), 2);
    EXPECT_EQ(Daily()["mSs"].Text(), "A");
    // Both prizes are taken, so another victory has nothing left to report.
    EXPECT_TRUE(Play(tables::toFiftyPoints).IsEmpty());
}

TEST_F(MissionsTest, BringCrownsFromTheLevelOnThatOpensTheRoad)
{
    m_server.RunFeatures({"missions", "battlePass"});
    int opening = 0;
    // Asks the feature for its level, so the test holds when that level changes.
    m_server.Access([&](const World& world) { opening = world.Feature("battlePass")->Level(); });
    const auto crownsAt = [&](int level) {
        m_server.Change(m_player.Id(), [&](Player& account) { account.level = level; });
        int count = 0;
        for (const Json& challenge : Daily()["chs"])
            for (const Json& good : challenge["gLt"])
                count += good["gTe"].Text() == "PP";
        return count;
    };
    // The lower level must come first, so that the mission begins without crowns. Reaching the
    // level then has to add one to each challenge, and asking again must not add a second.
    EXPECT_EQ(crownsAt(opening - 1), 0);
    EXPECT_EQ(crownsAt(opening), int(Daily()["chs"].Count())) << "also in the mission that runs already";
    EXPECT_EQ(crownsAt(opening), int(Daily()["chs"].Count())) << "once each";
}

TEST_F(MissionsTest, TheNextDayBringsAnotherMissionAndTheNextLoginWhatWasLeft)
{
    SetChallenges(R"([{"oId": 1, "tId": 2, "thd": [1], "uCPs": 0, "cSs": "I", "bet": 100, "bOr": "N",
                       "gLt": [{"gTe": "C", "quy": 700}]}])");
    // One victory completes the challenge, whose 700 coins stay unclaimed until the mission has
    // ended.
    Play(tables::toFiftyPoints);
    const Json today = Ask();
    const int64_t rest = today["nMDIl"].Long();
    EXPECT_EQ(today["msns"][0]["eDIl"].Long(), rest);
    // The remainder is 32,400 seconds, so the change comes nine hours into a day, whichever day it
    // is.
    EXPECT_EQ(today["nMDe"].Long() % (24 * 3600), 9 * 3600);

    const int64_t coins = Coins(m_player);
    m_server.Advance(std::chrono::seconds(rest));
    EXPECT_GT(Daily()["mId"].Int(), today["msns"][0]["mId"].Int());
    // The old mission can no longer be claimed by its id. Its prize waits for the next login
    // instead.
    EXPECT_EQ(Claim(today["msns"][0], 1)["sts"].Text(), "F");
    EXPECT_EQ(Coins(m_player), coins);
    ClaimOwed();
    EXPECT_EQ(Coins(m_player), coins + 700);
}

TEST_F(MissionsTest, CountsOnlyMatchesAtItsTablesThatThePlayerHasFinished)
{
    const Json& active = Daily()["chs"][0];
    EXPECT_GT(active["bet"].Long(), 100);
    EXPECT_TRUE(Play(tables::toFiftyPoints).IsEmpty()) << "the buy-in is too low";

    // Starts at 1 and not 0, so that the check after the player quits would notice lost progress
    // as well as added progress.
    SetChallenges(R"([{"oId": 1, "tId": 1, "thd": [3], "uCPs": 1, "cSs": "I", "bet": 100, "bOr": "N"}])");
    Start(tables::toFiftyPoints);
    m_player.Tell("C7");
    EXPECT_EQ(Daily()["chs"][0]["uCPs"].Int(), 1);

    SetChallenges(R"([{"oId": 1, "tId": 32, "thd": [3], "uCPs": 0, "cSs": "I", "bet": 100, "bOr": "N"}])");
    WirePlayer other(m_server, account);
    StartAgainst(other, tables::toFiftyPoints);
    other.Tell("C7");
    EXPECT_EQ(Daily()["chs"][0]["uCPs"].Int(), 1) << "The round that the opponent has left is won.";
}

TEST_F(MissionsTest, CountsTheCoinsThatTheResultsShow)
{
    // The target of 1,000 keeps the challenge open through all three matches, whose progress runs
    // 0, 100, 300.
    SetChallenges(R"([{"oId": 1, "tId": 4, "thd": [1000], "uCPs": 0, "cSs": "I", "bet": 100, "bOr": "N"}])");
    EXPECT_EQ(Play(tables::toFiftyPoints, false)[0]["uCPs"].Int(), 0);
    EXPECT_EQ(Play(tables::toFiftyPoints)[0]["uCPs"].Int(), 100) << "without the player's own buy-in";

    // With a voucher the player stakes no coins, so the whole pot of 200 counts. Without one, 200
    // less the buy-in of 100 counts.
    m_server.Grant(m_player.Id(), Json::Parse(R"([{"gTe": "V", "vae": 100, "quy": 1}])"));
    EXPECT_EQ(Play(tables::toFiftyPoints, true, true)[0]["uCPs"].Int(), 100 + 200) << "a voucher paid it";
}

TEST_F(MissionsTest, KeepsTheChestOfAnEndedMissionUntilItIsClaimed)
{
    m_server.Change(m_player.Id(), [](Player& account) { account.level = 20; });
    const Json mission = Ask()["msns"][1];
    // The oIds count from 1, so the number of challenges is also the id of the last one.
    // Completing that one completes the mission.
    const int64_t last = int64_t(mission["chs"].Count());
    m_player.Rest().Ask("/api/cheatMission",
                        Json::Object({{"mId", mission["mId"]}, {"oId", last}, {"cPs", 1'000'000}}));
    m_server.Advance(std::chrono::days(9));
    EXPECT_EQ(Ask()["mAGs"][0]["mId"].Int(), mission["mId"].Int());

    // Read after the nine days, so that the chest alone makes the difference between the balances.
    const int64_t coins = Coins(m_player);
    const Json claim = Json::Object({{"mId", mission["mId"]}});
    EXPECT_EQ(m_player.Rest().Ask("/api/claimMissionPrize", claim)["cBe"].Long(),
              coins + mission["gLt"][0]["quy"].Long());
    EXPECT_EQ(m_player.Rest().Ask("/api/claimMissionPrize", claim)["sts"].Text(), "F");
}

TEST_F(MissionsTest, AnExchangeCountsAsAPurchaseButNotForTheErrands)
{
    constexpr int errands = 3, harvestHome = 4;
    m_server.RunCampaigns({"gem-swap"});
    m_server.Change(m_player.Id(), [](Player& account) {
        account.level = 20;
        // Set once, so these gems have to last for the exchanges of both rounds below.
        account.gems = 1000;
    });
    for (const int type : {errands, harvestHome}) {
        Json mission;
        // Moves on in half days until the wanted type is running. The mission starts out empty, so
        // the clock moves before the first look.
        while (mission["mTe"].Int() != type) {
            m_server.Advance(12h);
            mission = Ask()["msns"][1];
        }
        // The challenge that asks for a purchase is the first of the errands and the second of the
        // harvest home. Jumping to it with a progress of 0 leaves it to the exchange to move it.
        const int purchase = type == errands ? 1 : 2;
        m_player.Rest().Ask("/api/cheatMission",
                            Json::Object({{"mId", mission["mId"]}, {"oId", purchase}, {"cPs", 0}}));
        const Json reply = m_player.Rest().Ask(
            "/api/imsExchange", Json::Parse(R"({"mDa": "gem-swap+gem-swap+", "aVe": {"vae": "swap-500"}})"));
        EXPECT_EQ(reply["chs"].Count(), type == harvestHome ? 1u : 0u);
        // The balance in the reply leaves out the coins of the completed challenge, which the
        // client adds itself. With 5,000 coins and a prize of 300, cBe says 5,000 while the
        // account holds 5,300.
        const int64_t addedByClient = type == harvestHome ? Wallet::CoinsIn(reply["chs"][0]["rGs"]) : 0;
        EXPECT_EQ(addedByClient > 0, type == harvestHome);
        EXPECT_EQ(reply["cBe"].Long() + addedByClient, Coins(m_player));
    }
}

TEST_F(MissionsTest, TheBarnSupperTakesGemsOnEachOfItsDays)
{
    constexpr int harvestHome = 4;
    m_server.RunCampaigns({"everyday"});
    int days = 0;
    // The clock moves in the loop's header, so the days skipped by `continue` pass as well.
    for (int day = 0; day < 21; ++day, m_server.Advance(24h)) {
        m_server.Change(m_player.Id(), [](Player& account) {
            account.level = 20;
            // Filled up again for each day, since the exchange takes gems.
            account.gems = 6;
            account.records.erase("missions"); // It begins again.
        });
        const Json mission = Ask()["msns"][1];
        if (mission["mTe"].Int() != harvestHome)
            continue;
        ++days;
        m_player.Rest().Ask("/api/cheatMission",
                            Json::Object({{"mId", mission["mId"]}, {"oId", 2}, {"cPs", 0}}));
        const Json offers = m_player.Rest().Ask("/api/ims", Json::Object())["ims"]["iZMp"];
        // The popup names the offer that follows it, which is looked up in the same list. Its own
        // mDa and first value are then sent back, as a client would do.
        const Json& exchange = offers[offers["harvest-home-popup"]["chn"][0].Text()];
        const Json reply = m_player.Rest().Ask(
            "/api/imsExchange", Json::Object({{"mDa", exchange["mDa"]}, {"aVe", exchange["acn"]["vas"][0]}}));
        EXPECT_EQ(reply["chs"][0]["sts"].Text(), "A") << "day " << day;
        // The reply to the exchange already carries the popup of the next step.
        EXPECT_EQ(reply["ims"]["iZMp"]["harvest-home-popup"]["src"].Text(),
                  "Offers/harvest-home-matches.bundle");
    }
    // Without this check the test would also pass if the harvest home had not come up at all.
    EXPECT_GE(days, 6);
}

TEST_F(MissionsTest, StaysClosedBelowItsLevel)
{
    m_server.Change(m_player.Id(), [](Player& account) { account.level = 5; });
    EXPECT_TRUE(Ask()["msns"].IsEmpty());
    EXPECT_FALSE(Ask().Has("nMDe"));
}

// --- the tasks

namespace {

struct TaskCase {
    // The expected numbers are the progress after one match that starts from a progress of 1.
    Task task;
    int64_t afterVictory; // at a table of stars, with a gap of 60 points and one round won with gin
    int64_t afterDefeat;
};

}

TEST(Challenges, AdvanceByWhatTheirTaskAsksFor)
{
    // Copies the offer, so that nothing refers to the temporary Rooms after this line.
    const TableOffer table = *Rooms().Find(tables::stars);
    const MatchReport victory{.table = table,
                              .hasWon = true,
                              .points = 60,
                              .rounds = 2,
                              .roundsWon = 2,
                              .roundsWonWithGin = 1,
                              .stars = 3,
                              .coinsWon = 3000,
                              .hasLevelledUp = true};
    const MatchReport defeat{.table = table, .points = 10, .rounds = 3, .roundsWon = 1};
    // The player leaves this match before any points or rounds are counted.
    const MatchReport flight{.table = table, .hasQuit = true};
    // Each number is 1 plus what the match adds: EarnCoins gives 1 + 3,000 = 3,001, WinStars 1 + 3
    // = 4, and SumOfBuyIns 1 + 1,500 = 1,501 even after a defeat. The tasks "in a row" fall back
    // to 0 when the match is lost. The first entry names the type for the others.
    for (const TaskCase& each : {
             TaskCase{Task::PlayGames, 2, 2},
             {Task::WinGames, 2, 1},
             {Task::WinGamesInARow, 2, 0},
             {Task::EarnCoins, 3001, 1},
             {Task::WinGamesWithPoints, 2, 1},
             {Task::WinGamesWithinRounds, 2, 1},
             {Task::SumOfBuyIns, 1501, 1501},
             {Task::WinGamesWithMultiplier, 2, 1},
             {Task::WinGamesWithMultiplierInARow, 2, 0},
             {Task::WinStars, 4, 1},
             {Task::WinRounds, 3, 2},
             {Task::WinRoundsWithGin, 2, 1},
             {Task::LevelUp, 2, 1},
         }) {
        SCOPED_TRACE(int(each.task));
        // thd holds the target, 5, and then the condition that some tasks add, 2. The victory
        // meets it with 60 points, with two rounds and with a multiplier of 2.
        const Json challenge =
            Json::Object({{"tId", int(each.task)}, {"thd", Json::Array({5, 2})}, {"uCPs", 1}, {"bet", 1500}});
        EXPECT_EQ(ProgressAfterMatch(challenge, victory), each.afterVictory);
        EXPECT_EQ(ProgressAfterMatch(challenge, defeat), each.afterDefeat);
        // An upper bound, because quitting may also break a row and bring the progress to 0. The
        // buy-in counts even then.
        EXPECT_LE(ProgressAfterMatch(challenge, flight), each.task == Task::SumOfBuyIns ? 1501 : 1);
        EXPECT_TRUE(CountsAt(challenge, table));
        // None of the tasks above asks for a purchase, so one must leave the progress at 1.
        EXPECT_EQ(ProgressAfterPurchase(challenge), 1);
    }
}

TEST(Challenges, CountOnlyWhereTheyCanBeMet)
{
    const Rooms rooms;
    const auto counts = [&](Task task, const char* comparison, int64_t bet, int tableId) {
        return CountsAt(
            Json::Object(
                {{"tId", int(task)}, {"thd", Json::Array({1, 3})}, {"bet", bet}, {"bOr", comparison}}),
            *rooms.Find(tableId));
    };
    // The buy-in here is 1,500. "N" makes the bet a minimum, so 1,500 counts and 1,501 does not.
    // "M" makes it a maximum, so 1,499 is already too low.
    EXPECT_TRUE(counts(Task::PlayGames, "N", 1500, tables::stars));
    EXPECT_FALSE(counts(Task::PlayGames, "N", 1501, tables::stars));
    EXPECT_TRUE(counts(Task::PlayGames, "M", 1500, tables::stars));
    EXPECT_FALSE(counts(Task::PlayGames, "M", 1499, tables::stars));
    EXPECT_FALSE(counts(Task::PlayGames, "E", 1000, tables::stars));
    EXPECT_FALSE(counts(Task::WinGamesWithMultiplier, "N", 100, tables::stars))
        << "its stars bring 2x at most";
    // A minimum of 100 would admit both tables, but without stars or gin these tasks could not
    // advance there.
    EXPECT_FALSE(counts(Task::WinStars, "N", 100, tables::toFiftyPoints));
    EXPECT_FALSE(counts(Task::WinRoundsWithGin, "N", 100, tables::rummy51));
}

}
