/*
 * Checks the hub that holds the shared models: which instance counts, who is signed in, finding
 * bonuses, keeping the store, announcing decks and drawing levels for bots. The fixture makes a
 * new hub for each test. A match finds the player's level through it, so the user has to be set
 * before asking whether a table is locked.
 */
#include "engine/WorldTest.h"

#include "common/store/Cashier.h"
#include "support/TestModels.h"

using namespace cardGames;
using common::Bonus;
using common::CollectibleBonus;
using testModels::Models;
using testModels::Player;
class ModelManagerTest : public WorldTest {
protected:
    engine::Ref<Models> m_models = engine::SceneObject::Make("Models")->Add<Models>();
};

TEST_F(ModelManagerTest, TheFirstHubStays)
{
    engine::SceneObject::Make("Second")->Add<Models>();
    EXPECT_EQ(ModelManager::Instance(), m_models.Get());
}

TEST_F(ModelManagerTest, KnowsWhetherSomebodyIsSignedIn)
{
    EXPECT_FALSE(ModelManager::IsUserIDSet());
    auto player = std::make_shared<Player>();
    // A player without an id does not count as signed in; the id given below makes the difference.
    m_models->SetUser(player);
    EXPECT_FALSE(ModelManager::IsUserIDSet());
    player->userId = 7;
    EXPECT_TRUE(ModelManager::IsUserIDSet());
}

TEST_F(ModelManagerTest, LocksTablesByThePlayersLevel)
{
    auto player = std::make_shared<Player>();
    player->SetLevel(5, 0, 0, false);
    m_models->SetUser(player);
    // For level 5, tables from 0 to 5 are open and 6 is locked. A negative level locks a table for
    // this player as well.
    for (const auto& [level, isLocked] : {std::pair(-1, true), {0, false}, {5, false}, {6, true}}) {
        Match match;
        match.minLevel = level;
        EXPECT_EQ(match.IsLocked(), isLocked) << level;
    }
}

TEST_F(ModelManagerTest, FindsBonusesByTypeAndSubType)
{
    const auto bonus = std::make_shared<CollectibleBonus>(Bonus::BonusTypes::Collectible, 7);
    m_models->bonuses = {bonus};
    EXPECT_EQ(m_models->FindBonus(Bonus::BonusTypes::Collectible, 7), bonus);
    // Sub type 0 is no wildcard: it does not find the bonus with sub type 7.
    EXPECT_FALSE(m_models->FindBonus(Bonus::BonusTypes::Collectible, 0));
}

TEST_F(ModelManagerTest, KeepsTheOldStoreAndAnnouncesDecks)
{
    const auto cashier = std::make_shared<common::Cashier>();
    m_models->SetCashier(cashier);
    m_models->SetCashier(nullptr);
    EXPECT_EQ(m_models->cashier, cashier);

    engine::Owner listener;
    int arrivals = 0;
    m_models->OnNewDeckArrived.Add(&listener, [&] { ++arrivals; });
    // Even a count of 0 is announced.
    m_models->SetNewDecks(0);
    EXPECT_EQ(arrivals, 1);
}

TEST_F(ModelManagerTest, InventsOpponentsThatFitTheTable)
{
    // Each row is buy-in, minimum level, lowest and highest bot level. In the last one the table's
    // minimum of 40 leaves 40 as the sole level.
    const int32_t cases[][4] = {
        {499, 0, 5, 25}, {500, 0, 10, 30}, {5999999, 0, 90, 200}, {INT32_MAX, 0, 120, 300}, {100, 40, 40, 40},
    };
    for (const auto& [buyIn, minLevel, lowest, highest] : cases) {
        Match match;
        match.buyIn = buyIn;
        match.minLevel = minLevel;
        std::set<int32_t> levels;
        // Many draws are needed to meet both ends of a range; the widest, 120 to 300, has 181
        // values.
        for (int i = 0; i < 5000; ++i)
            levels.insert(ModelManager::GetRandomBotLevel(match));
        EXPECT_EQ(*levels.begin(), lowest) << buyIn;
        EXPECT_EQ(*levels.rbegin(), highest) << buyIn;
    }
}
