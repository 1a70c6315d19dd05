#include "engine/WorldTest.h"

#include "cardGames/missions/Mission.h"

using namespace cardGames;
using engine::data::DateTime;
using engine::data::TimeSpan;
using Types = Mission::MissionTypes;

class MissionTest : public WorldTest {
protected:
    MissionTest()
    {
        mission.m_challenges.assign(3, std::make_shared<Challenge>());
        mission.ModelChanged.Add(&listener, [this] { ++changes; });
    }

    engine::Owner listener;
    Mission mission;
    int changes = 0;
};

TEST_F(MissionTest, GoesOnToItsLastChallenge)
{
    mission.SetActive_challenge_index(1);
    mission.IncreaseActiveChallenge();
    EXPECT_EQ(mission.Active_challenge_index(), 2);
    EXPECT_EQ(changes, 2);
    mission.IncreaseActiveChallenge();
    EXPECT_EQ(mission.Active_challenge_index(), 2);
    EXPECT_EQ(changes, 2);
    EXPECT_FALSE(mission.GetChallenge(3));

    mission.SetStatus(mission.Status());
    EXPECT_EQ(changes, 3);
}

TEST_F(MissionTest, Expires)
{
    for (const auto& [seconds, isExpired] : {std::pair(1, false), {0, false}, {-1, true}}) {
        mission.m_end_date = DateTime::LocalNow() + TimeSpan::FromSeconds(seconds);
        EXPECT_EQ(mission.IsExpired(), isExpired) << seconds;
    }
}

TEST_F(MissionTest, KnowsWhereItComesFrom)
{
    struct Case {
        Types type;
        bool isAdHoc, isPurchase;
    };
    const Case cases[] = {{Types::Standard, false, false},
                          {Types::PWF, false, false},
                          {Types::PurchaseOnly, true, true},
                          {Types::PurchaseAndPlay, true, true},
                          {Types::PlayOnly, true, false}};
    for (const auto& [type, isAdHoc, isPurchase] : cases) {
        mission.m_missionType = type;
        EXPECT_EQ(Mission::IsAdHocMission(type), isAdHoc) << int(type);
        EXPECT_EQ(mission.IsPurchaseMission(), isPurchase) << int(type);
    }
}

TEST_F(MissionTest, CopiesChallengesWithoutTheirStamp)
{
    Challenge challenge(ChallengeStatus::InProgress, {5, 9}, 1, 100, 2, 500, BetOperator::Min, nullptr, 3,
                        true);
    challenge.is_stamp_animation_shown = true;
    const Challenge copy(challenge);
    EXPECT_FALSE(copy.is_stamp_animation_shown);
    EXPECT_EQ(copy.m_progress, 3);
    EXPECT_EQ(copy.TotalProgress(), 5);

    Challenge other(7, 8, 9, ChallengeStatus::Locked, nullptr);
    EXPECT_TRUE(Logged("SpadesChallenge Update received: Progress: 8 order: 7 status: Locked"));
    other.CopyStaticData(challenge);
    EXPECT_EQ(other.m_bet, 500);
    EXPECT_EQ(other.m_progress, 8);
    EXPECT_EQ(other.m_status, ChallengeStatus::Locked);
}
