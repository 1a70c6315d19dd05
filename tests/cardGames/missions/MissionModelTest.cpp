/*
 * Exercises the list of missions without a world or JSON: missions are built by hand, passed to
 * Update and looked up by id, by type or as daily ones. An update replaces the missions of the
 * types it brings and leaves other types alone. If a type has several missions, the lookup by type
 * prefers one in progress with time left, then an awarded one with time left, and last one that
 * has ended.
 */
#include "cardGames/missions/MissionModel.h"

#include <gtest/gtest.h>

using namespace cardGames;
using Types = Mission::MissionTypes;

namespace {

std::shared_ptr<Mission> MakeMission(Types type, const std::string& id, size_t challenges = 0,
                                     ChallengeStatus status = ChallengeStatus::InProgress)
{
    auto mission = std::make_shared<Mission>();
    mission->missionType = type;
    mission->missionId = id;
    for (size_t i = 0; i < challenges; ++i) {
        mission->challenges.push_back(std::make_shared<Challenge>());
        mission->challenges.back()->status = status;
    }
    return mission;
}

}

TEST(MissionModelTest, ReplacesMissionsByType)
{
    MissionModel model;
    model.Update({MakeMission(Types::Standard, "1"), MakeMission(Types::PlayOnly, "")});
    // This brings Standard alone, so mission "1" goes while the PlayOnly mission stays, which
    // keeps the count at 2.
    model.Update({MakeMission(Types::Standard, "2")});
    EXPECT_EQ(model.missions.size(), 2u);
    EXPECT_FALSE(model.GetMission(1));
    EXPECT_FALSE(model.GetMission(0)) << "an empty id is no number";
    EXPECT_EQ(model.GetMission(2), model.GetMission(Types::Standard));
}

TEST(MissionModelTest, ListsTheChallengesOfTheDailyMissions)
{
    MissionModel model;
    model.Update({MakeMission(Types::Standard, "1", 3), MakeMission(Types::PlayOnly, "2", 2),
                  MakeMission(Types::Standard, "3", 1, ChallengeStatus::Completed)});
    EXPECT_EQ(model.DailyMissions().size(), 2u);
    // The daily missions have 3 and 1 challenges; the 2 of the PlayOnly mission do not count. Of
    // these 4, one is completed, which leaves 3 in progress.
    EXPECT_EQ(model.DailyMissionChallenges().size(), 4u);
    EXPECT_EQ(model.DailyMissionChallengesThatAre(ChallengeStatus::InProgress).size(), 3u);
}

TEST(MissionModelTest, TheMissionsOfAnOfferLeaveTheDailyOnes)
{
    MissionModel model;
    model.Update({MakeMission(Types::Standard, "1"), MakeMission(Types::PlayOnly, "2")});
    model.Update({MakeMission(Types::PlayOnly, "3")});
    ASSERT_EQ(model.DailyMissions().size(), 1u);
    EXPECT_EQ(model.DailyMissions()[0]->missionId, "1");
    ASSERT_EQ(model.missions.size(), 2u);
    EXPECT_EQ(model.missions[1]->missionId, "3");
}

TEST(MissionModelTest, OneThatRunsComesBeforeThoseThatAreOver)
{
    // The end is set relative to the present, so a negative number of seconds makes a mission that
    // is already over.
    const auto make = [](const char* id, int secondsLeft, MissionStatus status) {
        const auto mission = MakeMission(Types::Standard, id, 1);
        mission->endDate = DateTime::LocalNow() + TimeSpan::FromSeconds(secondsLeft);
        mission->SetStatus(status);
        return mission;
    };
    const auto ended = make("1", -60, MissionStatus::InProgress);
    const auto awarded = make("2", 60, MissionStatus::Awarded);
    const auto running = make("3", 60, MissionStatus::InProgress);
    const auto another = make("4", 90, MissionStatus::InProgress);
    MissionModel model;
    model.Update({ended, awarded, running, another});
    // The running mission is third in the list and is still chosen over the two before it. The
    // other running one, with 90 seconds left, does not displace it.
    EXPECT_EQ(model.GetMission(Types::Standard), running);
    EXPECT_EQ(model.DailyMissions().size(), 3u);
    model.Update({ended, awarded});
    EXPECT_EQ(model.GetMission(Types::Standard), awarded);
    model.Update({ended});
    EXPECT_EQ(model.GetMission(Types::Standard), ended);
    // A mission that has ended is still listed when there is no other of its type.
    EXPECT_EQ(model.DailyMissions().size(), 1u);
}
