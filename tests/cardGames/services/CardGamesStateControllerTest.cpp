/*
 * Checks what CardGamesStateController and the stored values beside it remember for a player: new
 * avatar items, the notifications of the day, and the defaults before anything is stored. An item
 * is kept as a letter for its type followed by its id, so types with the same letter share their
 * entries. The count of notifications belongs to one day and is zero again on the next.
 */
#include "cardGames/services/CardGamesStateController.h"

#include "cardGames/albums/AlbumStoredValues.h"
#include "cardGames/quests/QuestStoredValues.h"
#include "engine/WorldTest.h"

using namespace cardGames;
using engine::data::DateTime;
using Type = CardGamesStateController::ItemType;

namespace {

class CardGamesStateTest : public WorldTest {
protected:
    engine::Ref<CardGamesStateController> m_state =
        engine::SceneObject::Make("state")->Add<CardGamesStateController>();
};

}

TEST_F(CardGamesStateTest, KnowsNewAvatarItemsByTypeAndId)
{
    EXPECT_TRUE(m_state->AddNewAvatarItemId("12", Type::Hair));
    EXPECT_TRUE(m_state->AddNewAvatarItemId("12", Type::Face));
    EXPECT_FALSE(m_state->AddNewAvatarItemId("12", Type::Hair));
    EXPECT_TRUE(m_state->AddNewAvatarItemId("12", Type::Body));
    EXPECT_FALSE(m_state->AddNewAvatarItemId("12", Type::Accessory)) << "they share a letter";
    m_state->RemoveNewAvatarItemIds({"12", "13"}, Type::Hair);
    // Removing 13, which was not added, does no harm; the entries of Face and Body are left.
    EXPECT_EQ(m_state->GetNewAvatarItemIdsWithPrefix(), (std::set<std::string>{"A12", "F12"}));
    m_state->RemoveNewAvatarItemIds({"12"}, Type::Face);
    // One removal is enough, since the Accessory was refused as a duplicate.
    m_state->RemoveNewAvatarItemIds({"12"}, Type::Body);
    EXPECT_TRUE(m_state->GetNewAvatarItemIdsWithPrefix().empty());
}

TEST_F(CardGamesStateTest, CountsNotificationsOfTheDay)
{
    const DateTime now = DateTime::LocalNow();
    // With no time stored, the last notification counts as a day ago.
    EXPECT_NEAR((now - m_state->GetLastLocalNotificationTime()).TotalDays(), 1, 0.001);
    m_state->SetLastLocalNotificationTime(now);
    EXPECT_LT((now - m_state->GetLastLocalNotificationTime()).TotalSeconds(), 1);

    EXPECT_EQ(m_state->GetLocalPushDailyCount(), 0);
    m_state->ChangeLocalPushCount(5);
    EXPECT_EQ(m_state->GetLocalPushDailyCount(), 5);
    // 86,400,000 milliseconds are 24 hours, which moves the wall clock to the next day.
    engine::Clock::SetWall(engine::Clock::UnixMilliseconds() + 86'400'000);
    EXPECT_EQ(m_state->GetLocalPushDailyCount(), 0);
}

TEST_F(CardGamesStateTest, NewPlayersHaveDefaults)
{
    EXPECT_EQ(m_state->LoadSendGiftsJson(), "{}");
    EXPECT_EQ(AlbumStoredValues::ShouldShowAlbumTimesUp(), 1);
    EXPECT_FALSE(QuestStoredValues::GetShouldShowQuestUnlocked());
}
