/*
 * Checks values kept in the preferences: a bot tied to a leaderboard, lists of notifications, and
 * times. The lists are stored under the user's id.
 */
#include "dormant/cardGames/services/OtherStoredValues.h"

#include "cardGames/services/CardGamesStateController.h"
#include "engine/WorldTest.h"
#include "engine/data/Preferences.h"

using engine::data::Preferences;
using Values = cardGames::OtherStoredValues;

namespace {

class OtherStoredValuesTest : public WorldTest {
protected:
    engine::Ref<cardGames::CardGamesStateController> m_state =
        engine::SceneObject::Make("state")->Add<cardGames::CardGamesStateController>();
};

}

TEST_F(OtherStoredValuesTest, ABotBelongsToOneLeaderboard)
{
    Values::SetAssignedBotId(7, 3);
    // A negative board is ignored, so the bot 3 of board 7 stays.
    Values::SetAssignedBotId(-1, 4);
    EXPECT_EQ(Values::GetAssignedBotId(7), 3);
    EXPECT_EQ(Values::GetAssignedBotId(-1), 0);
    // Reading has an effect here: asking for board 5 drops the assignment to board 7, so the order
    // of these checks matters.
    EXPECT_EQ(Values::GetAssignedBotId(5), 0);
    EXPECT_EQ(Values::GetAssignedBotId(7), 0) << "another board takes it away";
    // A stored bot that isn't a number reads as 0, like no bot at all.
    Preferences::Instance().Set("AssignedBotId", std::string("7:x"));
    EXPECT_EQ(Values::GetAssignedBotId(7), 0);
}

TEST_F(OtherStoredValuesTest, KeepsListsAndTimes)
{
    EXPECT_TRUE(Values::GetSystemNotificationsIds(7).empty());
    // The id becomes the start of the key, as in 8__SystemNotifications_7, so it is set before the
    // list is written.
    m_state->SetUserId(8);
    Values::AddSystemNotificationsId(7, 4);
    Values::AddSystemNotificationsId(7, 9);
    EXPECT_EQ(Preferences::Instance().Text("8__SystemNotifications_7"), "4,9");
    EXPECT_EQ(Values::GetSystemNotificationsIds(7), (std::vector{4, 9}));

    Values::SetNewUserNotificationSettings();
    m_world.Run(60);
    // The span runs from now to the stored moment, so a minute later it is about -60 seconds.
    EXPECT_NEAR(Values::GetNewUserNotificationSettings().TotalSeconds(), -60, 1);

    EXPECT_EQ(Values::LoadLeaderboardFriendsUpdatedTime(), 0);
    // A value beyond 32 bits, to show that the time is kept whole.
    Values::SaveLeaderboardFriendsUpdatedTime(int64_t(1) << 40);
    EXPECT_EQ(Values::LoadLeaderboardFriendsUpdatedTime(), int64_t(1) << 40);
}
