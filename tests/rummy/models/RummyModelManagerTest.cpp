/*
 * Checks what the model manager derives from the worlds, table and active match it holds, and how
 * a mission is copied with stored progress. Offer and AddWorld build the smallest lobby a test
 * needs, and AddWorld puts it straight into the manager. The tests then set the manager's public
 * fields and ask again, which shows which source wins when several could answer. Several of them
 * ask first with nothing set, because the manager must answer before a match exists.
 */
#include "engine/WorldTest.h"

#include "engine/device/CrashReports.h"

#include "rummy/missions/RummyMission.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyPlayer.h"

using namespace rummy;
using cardGames::ChallengeStatus;
using cardGames::MissionStatus;
using cardGames::Page;

class RummyModelManagerTest : public WorldTest {
protected:
    static std::shared_ptr<RummySitAndGoMatch> Offer(const std::string& id, GameType gameType = GameType::Gin)
    {
        auto offer = std::make_shared<RummySitAndGoMatch>();
        offer->id = id;
        offer->gameType = gameType;
        return offer;
    }
    std::shared_ptr<RummyWorld> AddWorld(std::vector<std::shared_ptr<cardGames::Match>> offers)
    {
        auto world = std::make_shared<RummyWorld>();
        world->AddPage(std::make_shared<Page>(Page{0, "", "", std::move(offers)}), -1);
        m_models->worlds.push_back(world);
        return world;
    }

    engine::Ref<RummyModelManager> m_models = engine::SceneObject::Make("Models")->Add<RummyModelManager>();
};

TEST_F(RummyModelManagerTest, FindsOffersById)
{
    // Three offers share the id 1 to show the order of precedence: the later world beats the
    // earlier one, and both beat the cache. The cache still answers for id 2, which no world has.
    const auto first = Offer("1"), second = Offer("1"), cached = Offer("1"), hidden = Offer("2");
    AddWorld({first});
    AddWorld({second});
    m_models->cachedSingleMatches = {{"1", cached}, {"2", hidden}};
    EXPECT_EQ(m_models->GetSingleMatch("1"), second);
    EXPECT_EQ(m_models->GetSingleRummyMatch("2"), hidden);
    EXPECT_FALSE(m_models->GetSingleMatch("3"));
}

TEST_F(RummyModelManagerTest, CrashReportsTellOfTheSignedInPlayerAlone)
{
    // Nothing hands this object to the manager; constructing it is enough for it to receive the
    // values. The map keeps the last value per key, so a later report for another player would
    // overwrite the first.
    struct Reports : engine::device::CrashReports {
        void SetPlayerId(const std::string&) override {}
        void SetValue(const std::string& key, const std::string& value) override { values[key] = value; }
        void ReportError(const std::string&, const std::string&) override {}
        std::map<std::string, std::string> values;
    } reports;
    const auto player = std::make_shared<RummyUser>();
    // The coins are set before the user is signed in and the level after it. Both must arrive, so
    // signing in reports the present values and later changes are followed.
    player->SetCoins(500);
    m_models->SetUser(player);
    player->SetLevel(7, 100, 0, true);
    // This user is never given to the manager, so neither 60 nor 9000 may show up in the reports.
    RummyUser opponent;
    opponent.SetLevel(60, 100, 0, true);
    opponent.SetCoins(9000);
    EXPECT_EQ(reports.values, (std::map<std::string, std::string>{{"balance", "500"}, {"level", "7"}}));
}

TEST_F(RummyModelManagerTest, TellsWhichGameIsPlayed)
{
    // With neither a match nor a last table, the answers fall back to Gin and Regular.
    EXPECT_EQ(m_models->CurrentGameType(), GameType::Gin);
    EXPECT_EQ(m_models->GetCurrentGameVariant(), Variant::Regular);

    AddWorld({Offer("7", GameType::Contract)});
    m_models->lastTableID = "7";
    EXPECT_EQ(m_models->CurrentGameType(), GameType::Contract);

    // The active match goes before the last table. Offer 8 is in no world, so its type must come
    // from the match itself.
    m_models->activeMatch = std::make_shared<RummyActiveMatch>(Offer("8"));
    EXPECT_EQ(m_models->CurrentGameType(), GameType::Gin);
}

TEST_F(RummyModelManagerTest, ComparesTheScoresOfTheRunningMatch)
{
    EXPECT_FALSE(m_models->GetStarsDataInGame().isMultiplierMatch);

    const auto match = Offer("1");
    match->starsThresholds = {20, 40};
    match->starsMultipliers = {1, 2};
    const auto table = std::make_shared<RummyTable>();
    const auto player = std::make_shared<RummyPlayer>(), opponent = std::make_shared<RummyPlayer>();
    // Players are stored by local place: ours at 0, the opponent at 1. Changing serverToLocalPos
    // below therefore must not swap the two scores.
    table->SetPlayer(0, player);
    table->SetPlayer(1, opponent);
    m_models->table = table;
    m_models->activeMatch = std::make_shared<RummyActiveMatch>(match);

    for (const int seat : {0, 1}) {
        table->serverToLocalPos = seat;
        // Equal scores do not put us behind: 30 to 45 is second place, 45 to 45 is not.
        for (const auto& [ours, theirs, isBehind] :
             {std::tuple(30, 45, true), {45, 45, false}, {45, 30, false}}) {
            player->score = ours;
            opponent->score = theirs;
            const auto stars = m_models->GetStarsDataInGame();
            EXPECT_EQ(stars.playersPoints, ours);
            EXPECT_EQ(stars.opponentsPoints, theirs);
            EXPECT_EQ(stars.is2ndPlace, isBehind) << ours << " to " << theirs << " on seat " << seat;
        }
    }
}

TEST_F(RummyModelManagerTest, LooksForStarsInRegularWorlds)
{
    const auto stars = Offer("1");
    stars->starsThresholds = {20, 40};
    const auto world = AddWorld({Offer("2"), stars});
    world->worldType = RummyWorld::WorldTypes::Promo;
    // The flag starts as true, so the false below shows that the answer is worked out from the
    // worlds and not read from the flag. Star tables in a Promo world do not count.
    m_models->hasStarMatches = true;
    EXPECT_FALSE(m_models->RefreshHasStarMatch());
    world->worldType = RummyWorld::WorldTypes::Regular;
    EXPECT_TRUE(m_models->RefreshHasStarMatch());
    EXPECT_TRUE(m_models->hasStarMatches);
}

TEST_F(RummyModelManagerTest, ForgetsTheStatisticsOfBothSeats)
{
    // No table is set yet, and the call must cope with that.
    m_models->ClearCachedUsersStats();
    const auto user = std::make_shared<RummyUser>();
    user->stats = std::make_shared<cardGames::UserStats>();
    const auto table = std::make_shared<RummyTable>();
    // Seat 0 was given no player, so the clearing has to step over it and still reach seat 1. It
    // acts on the shared user, which is why the test can look at its own pointer.
    table->SetPlayer(1, std::make_shared<RummyPlayer>(*table, 1, PlayerState::Connected, user));
    m_models->table = table;
    m_models->ClearCachedUsersStats();
    EXPECT_FALSE(user->stats);
}

TEST(RummyMission, TakesUpStoredProgress)
{
    RummyMission mission;
    mission.missionId = "5";
    for (const auto type : {ChallengeType::EarnCoins, ChallengeType::LevelUp, ChallengeType::SumNBets}) {
        mission.challenges.push_back(std::make_shared<RummyChallenge>(
            cardGames::Challenge(), type, std::make_shared<RummyTableFilterData>()));
    }
    // Progress is matched to challenges by position. Two entries are stored for three challenges:
    // the second gets 5 and the third starts at 0.
    const RummyMission copy(
        mission,
        {MissionStatus::Completed, {4, 5}, {ChallengeStatus::Completed, ChallengeStatus::InProgress}, 1});
    EXPECT_EQ(copy.missionId, "5");
    EXPECT_EQ(copy.Status(), MissionStatus::Completed);
    EXPECT_EQ(copy.GetActiveChallenge(), copy.challenges[1]);
    EXPECT_EQ(copy.challenges[1]->progress, 5);
    EXPECT_EQ(copy.challenges[2]->progress, 0) << "nothing was stored for it";
    // The copy has challenges of its own, so stored progress does not leak back into the original
    // mission.
    EXPECT_EQ(mission.challenges[1]->progress, 0);
    // Copying must keep the derived type. If a plain Challenge were made, this cast to a reference
    // would throw std::bad_cast.
    EXPECT_EQ(dynamic_cast<RummyChallenge&>(*copy.challenges[0]).chType, ChallengeType::EarnCoins);
}
