/*
 * Checks how avatar items are listed by type and gender and how one is drawn at random. The
 * fixture is also the player that the item data asks for level and possessions. Draws for a player
 * depend on level and ownership, those for a bot on the level passed in and the item's chance.
 */
#include "engine/WorldTest.h"

#include "common/avatars/MAvatarData.h"

using namespace common;
using Gender = MAvatarData::GenderType;
using Type = MAvatarData::ItemType;

namespace {

MavatarItem MakeItem(const std::string& id, Type type, Gender gender, const std::string& inventoryId = "",
                     int32_t minLevel = 0, float botPercentage = 0)
{
    MavatarItem item(id, type);
    item.gender = gender;
    item.inventoryID = inventoryId;
    item.minLevel = minLevel;
    item.botRandomPercentage = botPercentage;
    return item;
}

}

class MAvatarDataTest : public WorldTest, public MAvatarData::Player {
protected:
    size_t Count(Type type, Gender gender)
    {
        // The items come in several lists, so their sizes are added up.
        size_t count = 0;
        for (const auto* items : m_data.GetItemCategories(type, gender))
            count += items->size();
        return count;
    }
    // Every id that comes up in many draws.
    std::set<std::string> Drawn(bool isBot, int32_t botLevel = 0)
    {
        std::set<std::string> ids;
        // Enough draws that an item with an even chance is practically certain to appear. With no
        // suitable item the draw gives one with an empty id, which the tests see as "".
        for (int i = 0; i < 300; ++i)
            ids.insert(m_data.GetRandomItem(Gender::Male, Type::Hair, isBot, botLevel)->id);
        return ids;
    }

    int32_t PlayerLevel() const override { return 1; }
    bool PlayerOwns(const std::string& inventoryId) const override { return inventoryId == m_ownedId; }

    std::string m_ownedId;
    MAvatarData m_data{this};
};

TEST_F(MAvatarDataTest, ListsItemsByTypeAndGender)
{
    const auto both = MakeItem("both", Type::Hair, Gender::Unisex, "5");
    m_data.AddItemToModel(both);
    // A known id is ignored even with another type, so Face stays empty.
    m_data.AddItemToModel(MakeItem("both", Type::Face, Gender::Male)); // known already
    m_data.AddItemToModel(MakeItem("hers", Type::Hair, Gender::Female, "5"));
    // Costumes are listed for both genders: this one counts for Male below.
    m_data.AddItemToModel(MakeItem("suit", Type::Costume, Gender::Female));
    EXPECT_EQ(Count(Type::Hair, Gender::Male), 1u);
    EXPECT_EQ(Count(Type::Hair, Gender::Female), 2u);
    EXPECT_EQ(Count(Type::Face, Gender::Male), 0u);
    EXPECT_EQ(Count(Type::Costume, Gender::Male), 1u);
    EXPECT_EQ(m_data.GetClientIdFromItemId(5), "both");

    m_data.RemoveItemFromModel(both);
    // Unisex also lists the items of one gender, here "hers".
    EXPECT_EQ(Count(Type::Hair, Gender::Unisex), 1u);
    EXPECT_FALSE(m_data.GetItemByID("both"));
    // Two items share inventory id 5; the first added answers for it until it is removed.
    EXPECT_EQ(m_data.GetClientIdFromItemId(5), "hers");
    EXPECT_FALSE(m_data.inventoryItems.contains("5"));
    EXPECT_FALSE(m_data.GetRandomItem(Gender::Male, Type::Featured, false, 0));
}

TEST_F(MAvatarDataTest, DrawsWhatThePlayerMayWear)
{
    EXPECT_EQ(Drawn(false), std::set<std::string>{""});
    // Level 9 is too high for a player of level 1, yet it is drawn while it is the only item.
    m_data.AddItemToModel(MakeItem("high", Type::Hair, Gender::Male, "", 9));
    EXPECT_EQ(Drawn(false), std::set<std::string>{"high"}) << "the first, when nothing fits";
    m_data.AddItemToModel(MakeItem("free", Type::Hair, Gender::Male));
    m_data.AddItemToModel(MakeItem("owned", Type::Hair, Gender::Male, "5"));
    // Left out because the player owns only "5".
    m_data.AddItemToModel(MakeItem("missing", Type::Hair, Gender::Male, "6"));
    m_ownedId = "5";
    EXPECT_EQ(Drawn(false), (std::set<std::string>{"free", "owned"}));
}

TEST_F(MAvatarDataTest, DrawsForBotsByTheirLevelAndChance)
{
    // A bot needs level 3 and then has an even chance, so this item alone gives both itself and
    // "". Ownership plays no part.
    m_data.AddItemToModel(MakeItem("rare", Type::Hair, Gender::Male, "5", 3, 50));
    EXPECT_EQ(Drawn(true, 5), (std::set<std::string>{"", "rare"}));
    m_data.AddItemToModel(MakeItem("free", Type::Hair, Gender::Male, "", 2));
    // An item with an inventory id and a chance of 0 is never drawn, while "free" needs no chance
    // because it has no inventory id.
    m_data.AddItemToModel(MakeItem("never", Type::Hair, Gender::Male, "6", 0, 0));
    EXPECT_EQ(Drawn(true, 5), (std::set<std::string>{"free", "rare"}));
    EXPECT_EQ(Drawn(true, 2), std::set<std::string>{"free"});
    // Unlike a player, a bot gets no unsuitable item as a fallback.
    EXPECT_EQ(Drawn(true, 1), std::set<std::string>{""});
}
