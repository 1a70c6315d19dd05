/*
 * Checks a single mission apart from any controller: stepping through its challenges, expiry, what
 * its type says about its origin, and copying the fixed part of a challenge. The fixture counts
 * ModelChanged notices, which shows the calls that announce a change.
 */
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
        // All three places share one challenge object, so a change to one would show in all.
        m_mission.challenges.assign(3, std::make_shared<Challenge>());
        m_mission.ModelChanged.Add(&m_listener, [this] { ++m_changes; });
    }

    engine::Owner m_listener;
    Mission m_mission;
    int m_changes = 0;
};

TEST_F(MissionTest, GoesOnToItsLastChallenge)
{
    m_mission.SetActiveChallengeIndex(1);
    m_mission.IncreaseActiveChallenge();
    EXPECT_EQ(m_mission.ActiveChallengeIndex(), 2);
    EXPECT_EQ(m_changes, 2);
    // Index 2 is the last of three, so this call neither moves the index nor raises a notice.
    m_mission.IncreaseActiveChallenge();
    EXPECT_EQ(m_mission.ActiveChallengeIndex(), 2);
    EXPECT_EQ(m_changes, 2);
    EXPECT_FALSE(m_mission.GetChallenge(3));

    // Setting the status it already has still raises a notice.
    m_mission.SetStatus(m_mission.Status());
    EXPECT_EQ(m_changes, 3);
}

TEST_F(MissionTest, Expires)
{
    // A mission with 0 seconds left has not expired yet; its end has to lie in the past.
    for (const auto& [seconds, isExpired] : {std::pair(1, false), {0, false}, {-1, true}}) {
        m_mission.endDate = DateTime::LocalNow() + TimeSpan::FromSeconds(seconds);
        EXPECT_EQ(m_mission.IsExpired(), isExpired) << seconds;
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
        m_mission.missionType = type;
        EXPECT_EQ(Mission::IsAdHocMission(type), isAdHoc) << int(type);
        EXPECT_EQ(m_mission.IsPurchaseMission(), isPurchase) << int(type);
    }
}

TEST_F(MissionTest, CopiesWhatAChallengeAsksForWithoutItsProgress)
{
    Challenge challenge(ChallengeStatus::InProgress, {5, 9}, 1, 100, 2, 500, BetOperator::Min, nullptr, 3,
                        true);
    Challenge other(7, 8, 9, ChallengeStatus::Locked, nullptr);
    EXPECT_TRUE(Logged("Update of challenge 7: progress 8, status Locked"));
    // The bet and the thresholds are taken over, so the total becomes 5, the first of 5 and 9.
    // Progress 8 and the locked status stay, even though 8 is above the new total.
    other.CopyStaticData(challenge);
    EXPECT_EQ(other.bet, 500);
    EXPECT_EQ(other.TotalProgress(), 5);
    EXPECT_EQ(other.progress, 8);
    EXPECT_EQ(other.status, ChallengeStatus::Locked);
}
