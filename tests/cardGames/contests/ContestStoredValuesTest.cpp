/*
 * Checks the contest reminders kept in the preferences as a comma-separated list. Removing old
 * ones keeps only ids that are in both sets: of 5, 6, 7 and 6, 7, 8 there remain 6 and 7.
 */
#include "cardGames/contests/ContestStoredValues.h"

#include "engine/WorldTest.h"

using cardGames::ContestStoredValues;
using engine::data::Preferences;

using ContestStoredValuesTest = WorldTest;

TEST_F(ContestStoredValuesTest, RemindsOfContestsThatAreStillToCome)
{
    engine::SceneObject::Make("state")->Add<cardGames::CardGamesStateController>();
    // Contest 0 counts as reminded with nothing stored.
    EXPECT_TRUE(ContestStoredValues::IsContestRemindMe(0));
    EXPECT_FALSE(ContestStoredValues::IsContestRemindMe(5));
    Preferences::Instance().Set("_ContestRemindMe", std::string("5,6,7"));
    ContestStoredValues::RemovedOldContestRemindMe({6, 7, 8});
    EXPECT_EQ(ContestStoredValues::GetRemindMeContestIdSet(), (std::set{6, 7}));
}
