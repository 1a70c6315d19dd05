#include "engine/WorldTest.h"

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
        offer->m_id = id;
        offer->GameType = gameType;
        return offer;
    }
    std::shared_ptr<RummyWorld> AddWorld(std::vector<std::shared_ptr<cardGames::Match>> offers)
    {
        auto world = std::make_shared<RummyWorld>();
        world->AddPage(std::make_shared<Page>(Page{0, "", "", std::move(offers)}), -1);
        models->m_worlds.push_back(world);
        return world;
    }

    engine::Ref<RummyModelManager> models = engine::SceneObject::Make("Models")->Add<RummyModelManager>();
};

TEST_F(RummyModelManagerTest, FindsOffersById)
{
    const auto first = Offer("1"), second = Offer("1"), cached = Offer("1"), hidden = Offer("2");
    AddWorld({first});
    AddWorld({second});
    models->m_cached_single_matches = {{"1", cached}, {"2", hidden}};
    EXPECT_EQ(models->GetSingleMatch("1"), second);
    EXPECT_EQ(models->GetSingleRummyMatch("2"), hidden);
    EXPECT_FALSE(models->GetSingleMatch("3"));
}

TEST_F(RummyModelManagerTest, TellsWhichGameIsPlayed)
{
    EXPECT_EQ(CurrentGameType(), GameType::Gin);
    EXPECT_EQ(CurrentMeldMode(), AceRankMeldMode::AceLow);
    EXPECT_EQ(models->GetCurrentGameVariant(), Variant::Regular);

    AddWorld({Offer("7", GameType::Contract)});
    models->m_lastTableID = "7";
    EXPECT_EQ(CurrentGameType(), GameType::Contract);
    EXPECT_EQ(CurrentMeldMode(), AceRankMeldMode::AceBoth);

    models->m_active_match = std::make_shared<RummyActiveMatch>(Offer("8"));
    EXPECT_EQ(CurrentGameType(), GameType::Gin);

    models->Object()->Destroy();
    EXPECT_EQ(CurrentGameType(), GameType::Gin) << "without a hub";
}

TEST_F(RummyModelManagerTest, ComparesTheScoresOfTheRunningMatch)
{
    EXPECT_FALSE(models->GetStarsDataInGame().IsMultiplierMatch);

    const auto match = Offer("1");
    match->StarsThresholds = {20, 40};
    match->StarsMultipliers = {1, 2};
    const auto table = std::make_shared<RummyTable>(2, match);
    const auto player = std::make_shared<RummyPlayer>(), opponent = std::make_shared<RummyPlayer>();
    table->SetPlayer(0, player);
    table->SetPlayer(1, opponent);
    models->m_table = table;
    models->m_active_match = std::make_shared<RummyActiveMatch>(match);

    for (const int seat : {0, 1}) {
        table->m_server_to_local_pos = seat;
        for (const auto& [ours, theirs, isBehind] :
             {std::tuple(30, 45, true), {45, 45, false}, {45, 30, false}}) {
            player->Score = ours;
            opponent->Score = theirs;
            const auto stars = models->GetStarsDataInGame();
            EXPECT_EQ(stars.PlayersPoints, ours);
            EXPECT_EQ(stars.OpponentsPoints, theirs);
            EXPECT_EQ(stars.Is2ndPlace, isBehind) << ours << " to " << theirs << " on seat " << seat;
        }
    }
}

TEST_F(RummyModelManagerTest, LooksForStarsInRegularWorlds)
{
    const auto stars = Offer("1");
    stars->StarsThresholds = {20, 40};
    const auto world = AddWorld({Offer("2"), stars});
    world->m_worldType = RummyWorld::WorldTypes::Promo;
    models->HasStarMatches = true;
    EXPECT_FALSE(models->RefreshHasStarMatch());
    world->m_worldType = RummyWorld::WorldTypes::Regular;
    EXPECT_TRUE(models->RefreshHasStarMatch());
    EXPECT_TRUE(models->HasStarMatches);
}

TEST_F(RummyModelManagerTest, ForgetsTheStatisticsOfBothSeats)
{
    models->ClearCachedUsersStats();
    const auto user = std::make_shared<RummyUser>();
    user->m_stats = std::make_shared<cardGames::UserStats>();
    const auto table = std::make_shared<RummyTable>();
    table->SetPlayer(1, std::make_shared<RummyPlayer>(*table, 1, PlayerState::Connected, user));
    models->m_table = table;
    models->ClearCachedUsersStats();
    EXPECT_FALSE(user->m_stats);
}

TEST(RummyMission, TakesUpStoredProgress)
{
    RummyMission mission;
    mission.m_mission_id = "5";
    for (const auto type : {ChallengeType::Earn_Coins, ChallengeType::Level_Up, ChallengeType::Sum_N_Bets}) {
        mission.m_challenges.push_back(std::make_shared<RummyChallenge>(
            cardGames::Challenge(), type, std::make_shared<RummyTableFilterData>()));
    }
    const RummyMission copy(
        mission,
        {MissionStatus::Completed, {4, 5}, {ChallengeStatus::Completed, ChallengeStatus::InProgress}, 1});
    EXPECT_EQ(copy.m_mission_id, "5");
    EXPECT_EQ(copy.Status(), MissionStatus::Completed);
    EXPECT_EQ(copy.GetActiveChallenge(), copy.m_challenges[1]);
    EXPECT_EQ(copy.m_challenges[1]->m_progress, 5);
    EXPECT_EQ(copy.m_challenges[2]->m_progress, 0) << "nothing was stored for it";
    EXPECT_EQ(mission.m_challenges[1]->m_progress, 0);
    EXPECT_EQ(dynamic_cast<RummyChallenge&>(*copy.m_challenges[0]).m_ch_type, ChallengeType::Earn_Coins);
}
