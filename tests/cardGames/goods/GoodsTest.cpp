/*
 * Checks how the goods of a prize are ordered and drawn, and how a room of tables shows one table
 * at a time. The fixture puts a single cell of known size on the scene; Show fills it from m_goods
 * for one kind of goods, and Holders tells which part of the cell is visible afterwards. Things to
 * wear are only numbers in the goods list, so AddItem must first put the matching items into the
 * player's avatar data.
 */
#include "engine/ui/UiTest.h"
#include "support/TestModels.h"

#include "cardGames/goods/CardGameGoodListView.h"
#include "cardGames/goods/CardGamesGoodsListItemView.h"
#include "cardGames/marketing/VariantRoomController.h"
#include "common/widgets/ItemView.h"
#include "engine/ui/Image.h"
#include "engine/ui/LabelBase.h"

using namespace engine;
using namespace cardGames;
using common::GoodsListType;
using common::IMSGoodsList;
using common::MavatarItem;
using Type = common::MAvatarTypes::ItemType;

namespace goodsTest {

class GoodsTest : public UiTest {
protected:
    GoodsTest()
    {
        m_cell = Template::Make("goods/GoodsCell")->Get<CardGamesGoodsListItemView>();
        // The icon's expected size of 80 by 80 depends on this size.
        m_cell->Object()->SetSize({200, 100});
    }

    void AddItem(int32_t id, Type type)
    {
        MavatarItem item("c" + std::to_string(id), type);
        // The goods list refers to an item by number, while the avatar data keep the same number
        // as text.
        item.inventoryID = std::to_string(id);
        m_hub->avatarData.AddItemToModel(item);
    }
    void Show(GoodsListType type, int index = 0) { m_cell->Init(m_goods, type, index, true, false); }
    // Joins the names of the active children without a separator, so a result equal to one name
    // proves that no other named part is showing.
    std::string Holders() const
    {
        std::string shown;
        for (const auto& holder : m_cell->Object()->Children())
            shown += holder->IsActive() ? holder->Name() : "";
        return shown;
    }

    Ref<testModels::Models> m_hub = SceneObject::Make("Hub")->Add<testModels::Models>();
    std::shared_ptr<IMSGoodsList> m_goods = std::make_shared<IMSGoodsList>();
    Ref<CardGamesGoodsListItemView> m_cell;
};

TEST_F(GoodsTest, ThingsToWearAreShownInOrderAndTheListItselfStays)
{
    AddItem(1, Type::Hair);
    AddItem(2, Type::Costume);
    AddItem(3, Type::Body);
    AddItem(4, Type::Accessory);
    AddItem(5, Type::Outfit);
    // 99 has no item behind it and is left out. The others come out by type, not by number:
    // costume, hair, outfit, accessory, body, which gives 2, 1, 5, 4, 3.
    m_goods->inventoryItems = {1, 2, 3, 99, 4, 5};
    const auto view = SceneObject::Make("Grid")->Add<CardGameGoodListView>();
    view->SetGoods(*m_goods);
    EXPECT_EQ(view->Goods().inventoryItems, std::vector<int32_t>({2, 1, 5, 4, 3}));
    // The view sorts and filters a list of its own, so the caller's list still has all six
    // entries, 99 included.
    EXPECT_EQ(m_goods->inventoryItems.size(), 6U);
}

TEST_F(GoodsTest, DecksPointsAndBoxes)
{
    // A deck made by resize has no image, and the cell is expected to log that rather than fail.
    m_goods->decks.resize(1);
    // Both entries begin with the same number, so only the index passed to Show tells them apart.
    // The second amount does not fit into 32 bits.
    m_goods->topicalItems = {{1, 5}, {1, 1234567890123}};
    m_goods->lootBoxes.resize(1);
    Show(GoodsListType::Decks);
    EXPECT_TRUE(Logged("The deck in a prize has no image"));
    m_console.clear();

    Show(GoodsListType::TopicalPoints, 1);
    EXPECT_EQ(Holders(), "TopicalPoints");
    EXPECT_EQ(m_cell->Object()->Find("TopicalPoints/Amount")->Get<ui::LabelBase>()->Text(), "1234567890123");
    // The cell is twice as wide as it is high, but the icon stays square.
    EXPECT_EQ(m_cell->Object()->Find("TopicalPoints/Icon")->Size(), Vector2(80, 80));
    Show(GoodsListType::LootBoxes);
    // The cell is used again for another kind, so the part shown before has to be hidden.
    EXPECT_EQ(Holders(), "LootBoxes");
}

TEST_F(GoodsTest, OneOpenTableAtATime)
{
    using cardGames::VariantRoomController;
    // Table 13 sits one level deeper than 12. The controller is part of this tree, so the tree
    // must be made before Instance is asked for it.
    const auto tables = Make("<object><VariantRoomController/><object name='12'/><object><object "
                             "name='13'/></object></object>");
    const auto room = VariantRoomController::Instance();
    room->SetData(tables);
    int selected = 0;
    room->OnSelectedItem.Add(nullptr, [&] { ++selected; });
    const auto height = [&](const char* name) { return tables->Find(name)->AnchoredPosition().y; };
    EXPECT_TRUE(room->FireInvokeForItem("12"));
    EXPECT_EQ(height("12"), 0);
    // There is no table 14, so the call returns false. Even so, table 12 is moved away to a height
    // of 10000 and the selection event is raised, which makes two events in all.
    EXPECT_FALSE(room->FireInvokeForItem("14"));
    EXPECT_EQ(height("12"), 10000);
    EXPECT_EQ(selected, 2);
}

}
