#include "cardGames/models/TestModels.h"
#include "engine/ui/UiTest.h"

#include "cardGames/goods/CardGameGoodListView.h"
#include "cardGames/goods/CardGamesGoodsListItemView.h"
#include "cardGames/lobby/VariantRoomController.h"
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
        GoodsArt::GetAvatarItem = [this](const std::string& id, SceneObject& parent, auto,
                                         GoodsArt::Loaded done, bool) {
            loads.push_back({id, &parent, std::move(done)});
        };
        cell = Template::Make("goods/GoodsCell")->Get<CardGamesGoodsListItemView>();
        cell->Object()->SetSize({200, 100});
    }
    ~GoodsTest() override
    {
        GoodsArt::GetAvatarItem = {};
        GoodsArt::CreateDeck = {};
        GoodsArt::GetTopicalIcon = {};
    }

    void AddItem(int32_t id, Type type)
    {
        MavatarItem item("c" + std::to_string(id), type);
        item.InventoryID = std::to_string(id);
        hub->m_avatarData.AddItemToModel(item);
    }
    void Show(GoodsListType type, int index = 0) { cell->Init(goods, type, index, true, false); }
    // Answers a load with a picture of 50 x 100.
    Ref<SceneObject> Finish(size_t load)
    {
        const auto item =
            Make("<object><ItemView mainImage='Hidden' mainImageFemale='Seen'/>"
                 "<image name='Hidden' active='false'/><image name='Seen' size='50 100'/></object>");
        item->SetParent(&*loads[load].parent, Keep::Local);
        loads[load].done(item);
        return item;
    }
    bool IsLoading() const { return cell->Object()->Find("Items/DownloadingBundleAnimation")->IsShown(); }
    std::string Holders() const
    {
        std::string shown;
        for (const auto& holder : cell->Object()->Children())
            shown += holder->IsActive() ? holder->Name() : "";
        return shown;
    }

    struct Load {
        std::string id;
        Ref<SceneObject> parent;
        GoodsArt::Loaded done;
    };

    Ref<testModels::Models> hub = SceneObject::Make("Hub")->Add<testModels::Models>();
    std::shared_ptr<IMSGoodsList> goods = std::make_shared<IMSGoodsList>();
    std::vector<Load> loads;
    Ref<CardGamesGoodsListItemView> cell;
};

TEST_F(GoodsTest, ThingsToWearAreShownInOrderAndTheListItselfStays)
{
    AddItem(1, Type::Hair);
    AddItem(2, Type::Costume);
    AddItem(3, Type::Body);
    AddItem(4, Type::Accessory);
    AddItem(5, Type::Outfit);
    goods->m_inventoryItems = {1, 2, 3, 99, 4, 5};
    const auto view = SceneObject::Make("Grid")->Add<CardGameGoodListView>();
    view->SetGoods(*goods);
    EXPECT_EQ(view->Goods().m_inventoryItems, std::vector<int32_t>({2, 1, 5, 4, 3}));
    EXPECT_EQ(goods->m_inventoryItems.size(), 6U);
}

TEST_F(GoodsTest, AnItemReplacesItsDownloadSign)
{
    AddItem(7, Type::Hair);
    goods->m_inventoryItems = {7};
    Show(GoodsListType::Items);
    EXPECT_EQ(Holders(), "Items");
    EXPECT_TRUE(IsLoading());
    ASSERT_EQ(loads.size(), 1U);
    EXPECT_EQ(loads[0].id, "c7");
    const auto item = Finish(0);
    EXPECT_FALSE(IsLoading());
    EXPECT_EQ(item->Find("Seen")->Size(), Vector2(160, 40));

    goods->m_inventoryItems = {0};
    Show(GoodsListType::Items);
    EXPECT_FALSE(item);
    EXPECT_TRUE(IsLoading());
    EXPECT_EQ(loads.size(), 1U);
}

TEST_F(GoodsTest, OnlyTheLastItemAskedForIsShown)
{
    AddItem(7, Type::Hair);
    AddItem(8, Type::Hair);
    goods->m_inventoryItems = {7, 8};
    Show(GoodsListType::Items, 0);
    Show(GoodsListType::Items, 1);
    const auto late = Finish(0);
    EXPECT_FALSE(late);
    EXPECT_TRUE(IsLoading());
    EXPECT_TRUE(Finish(1));
    EXPECT_FALSE(IsLoading());

    Show(GoodsListType::Items, 0);
    cell->Object()->Destroy();
    loads.back().done({});
}

TEST_F(GoodsTest, DecksPointsAndBoxes)
{
    goods->m_decks.resize(1);
    goods->m_topicalItems = {{1, 5}, {1, 1234567890123}};
    goods->m_lootBoxes.resize(1);
    Show(GoodsListType::Decks);
    EXPECT_TRUE(Logged("Could not instantiate Deck Good item"));
    console.clear();
    Ref<SceneObject> deck;
    GoodsArt::CreateDeck = [&](const auto&, SceneObject& parent) {
        deck = Make("<image size='100 80'/>");
        deck->SetParent(&parent, Keep::Local);
        return deck;
    };
    Show(GoodsListType::Decks);
    EXPECT_EQ(deck->Size(), Vector2(160, 64));

    Show(GoodsListType::TopicalPoints, 1);
    EXPECT_EQ(Holders(), "TopicalPoints");
    EXPECT_EQ(cell->Object()->Find("TopicalPoints/Amount")->Get<ui::LabelBase>()->Text(), "1234567890123");
    EXPECT_EQ(cell->Object()->Find("TopicalPoints/Icon")->Size(), Vector2(80, 80));
    Show(GoodsListType::LootBoxes);
    EXPECT_EQ(Holders(), "LootBoxes");
}

TEST_F(GoodsTest, OneOpenTableAtATime)
{
    using cardGames::VariantRoomController;
    const auto tables = Make("<object><VariantRoomController/><object name='12'/><object><object "
                             "name='13'/></object></object>");
    const auto room = VariantRoomController::Instance();
    room->SetData(tables);
    int selected = 0;
    room->OnSelectedItem.Add(nullptr, [&] { ++selected; });
    const auto height = [&](const char* name) { return tables->Find(name)->AnchoredPosition().y; };
    EXPECT_TRUE(room->FireInvokeForItem("12"));
    EXPECT_EQ(height("12"), 0);
    EXPECT_FALSE(room->FireInvokeForItem("14"));
    EXPECT_EQ(height("12"), 10000);
    EXPECT_EQ(selected, 2);
}

}
