/*
 * Builds lists of goods from JSON like the server's and checks how the popup's panels, the tooltip
 * and the grid show them. A list comes from Sample, goes to the panels through SetData, and a
 * click on the panels' list then opens the tooltip, whose rows are compared with the list's own
 * count. The tests of the grid and of placeholder names use GoodsListView directly, yet they open
 * the popup first so that the game is running. A tooltip has to be closed and gone before the next
 * list is set.
 */
#include "support/Scenario.h"

#include "cardGames/models/ModelManager.h"
#include "common/goods/GoodsListPanelsView.h"
#include "common/goods/GoodsListView.h"
#include "common/models/ModelParser.h"
#include "common/services/ExperimentsManager.h"
#include "server/Files.h"

using namespace cardGames;

namespace {

// One entry of each kind that a server can send and that needs no download.
const char* const samples[] = {
    R"({"gTe": "K", "quy": 2, "nCs": 5, "mRy": 3, "mRNCs": 1})",
    R"({"gTe": "V", "vae": 2500, "quy": 3, "vTe": "C"})",
    R"({"gTe": "G", "quy": 250})",
    R"({"gTe": "AR", "quy": -1})",
    R"({"gTe": "PH", "quy": 5})",
    R"({"gTe": "T", "quy": 12})",
    R"({"gTe": "PP", "quy": 150})",
    R"({"gTe": "MR", "quy": 20})",
    R"({"gTe": "BI", "quy": 30})",
    R"({"gTe": "BB", "id": 2, "quy": 4})",
    R"({"gTe": "CB", "id": 3, "quy": 90})",
    R"({"gTe": "PR", "quy": 8})",
    R"({"gTe": "BF", "id": 1, "quy": 2})",
    R"({"gTe": "AC", "id": 3, "quy": 50})", // of a type that the client doesn't know
};

class Goods : public Scenario {
protected:
    // Walks through samples from the index first and starts again at the end, so Sample(3, 0, 12)
    // takes entries 12, 13 and 0. With coins at 0 the list's coins stay as the parser left them.
    static std::shared_ptr<IMSGoodsList> Sample(int count, int64_t coins, int first = 0)
    {
        Json list = Json::Array();
        for (int i = 0; i < count; ++i)
            list.Add(Json::Parse(samples[size_t(first + i) % std::size(samples)]));
        auto goods = ModelParser::ParseGoodsList(list);
        // The whole pack is replaced, so members that aren't named here fall back to their
        // defaults. The tooltip test waits for the words "5 album cards, 1 of them", which rest on
        // these numbers.
        for (PackModel& pack : goods->packs)
            pack = {.quantity = 2, .numCardInPack = 5, .maxRarity = 3, .maxRarityNumCards = 1};
        if (coins > 0)
            goods->coins = {coins};
        return goods;
    }
    // Starts the game right in the popup, without the lobby, and gives it a moment before the
    // panels are looked up.
    Ref<GoodsListPanelsView> OpenPanels()
    {
        m_game.Start({.view = "QuestionWithGoodsPopup"});
        m_game.Run(1);
        return engine::FindFirst<GoodsListPanelsView>();
    }
    // Returns the sprite of each cell's icon, in the order of the cells.
    static std::string Icons(const Ref<GoodsListView>& grid)
    {
        std::string icons;
        // The first six characters of the sprite's name are cut off, and a shorter name would
        // throw. Each icon is followed by a space, which is why the expected strings end with one.
        for (const auto& cell : grid->ItemsHolder()->Children())
            icons += cell->GetBelow<ui::Image>()->Sprite()->Name().substr(6) + ' ';
        return icons;
    }
};

}

TEST_F(Goods, ListsOfEveryKindAndLengthFitTheirPanels)
{
    const auto panels = OpenPanels();
    for (int count = 1; count <= 12; ++count) {
        for (const int64_t coins : {int64_t(0), int64_t(12'345'678'900)}) {
            for (const bool fromClient : {false, true}) {
                // The count is also the index of the first sample, so that different kinds meet at
                // each length: 1 shows entry 1, 2 shows entries 2 and 3, and 12 shows 12, 13 and
                // then 0 to 9.
                panels->SetData(Sample(count, coins, count), true, fromClient);
                m_game.Run(0.05);
                const std::string name = Format("{0}-goods-{1}-coins", count, coins);
                // Pictures are taken of three lengths only, and the other combinations have just
                // their labels checked.
                if (!fromClient && (count == 2 || count == 7 || count == 12))
                    m_game.Screenshot(name);
                else
                    m_game.CheckLabels(name);
            }
        }
    }
    // A list with nothing but coins shows the amount and has no list of goods to click.
    panels->SetData(Sample(0, 100));
    EXPECT_EQ(m_game.Text("Goods/Coins/Coins_Text"), "100");
    EXPECT_EQ(m_game.Count("GoodsList"), 0);
}

TEST_F(Goods, AvatarItemsAndDecksFitThePanelsAndTheTooltip)
{
    StartInLobby();
    const auto panels = m_game.OpenView("QuestionWithGoodsPopup")->GetBelow<GoodsListPanelsView>(true);
    const auto deck = ModelParser::ParseCardDeckModelData(server::ReadData("decks.json")[0]);
    for (const int others : {0, 1, 4, 9}) {
        const auto goods = Sample(others, 0);
        // These two kinds aren't among the samples, so they are put into the model directly. Even
        // with no others the list therefore holds two avatar items and a deck.
        goods->inventoryItems = {501, 509};
        goods->decks = {*deck};
        for (const bool hasCoins : {false, true}) {
            // The same list is shown twice, first without coins. They stay in it afterwards, so
            // the tooltip opens for a list with coins, and its rows must still match
            // CountOfGoods().
            if (hasCoins)
                goods->coins = {12'345'678'900};
            panels->SetData(goods);
            m_game.Run(1);
            EXPECT_FALSE(m_game.IsVisible("DownloadingBundleAnimation"));
            m_game.Screenshot(Format("{0}-others-{1}", others, hasCoins));
        }
        m_game.Click("GoodsList");
        m_game.Wait("GoodsTooltip");
        m_game.Run(1);
        EXPECT_EQ(m_game.Count("GoodsTooltip/Row"), goods->CountOfGoods());
        m_game.Screenshot(Format("tooltip-{0}", others));
        // A press near the corner of the screen, outside the tooltip, closes it.
        m_game.Press({20, 20});
        m_game.Release();
        m_game.WaitGone("GoodsTooltip");
    }
}

TEST_F(Goods, TheTooltipExplainsEveryEntryButTheCoins)
{
    const auto panels = OpenPanels();
    // Lists start at entry 0 here, so each has the pack that the wait below looks for. Even 13
    // entries stop before the last sample, the one of an unknown type.
    for (const int count : {1, 2, 4, 6, 13}) {
        auto goods = Sample(count, 500);
        if (count == 13) {
            goods->additionalCoins.emplace_back(AdditionalCoins::ACType::Sum, 25, 3, 0);
            goods->topicalItems.push_back({1, 40});
            goods->lootBoxes.emplace_back();
        }
        panels->SetData(goods);
        m_game.Click("GoodsList");
        m_game.Wait("GoodsTooltip", "*5 album cards, 1 of them*");
        EXPECT_EQ(m_game.Count("GoodsTooltip/Row"), goods->CountOfGoods());
        EXPECT_EQ(m_game.Count("GoodsTooltip/Row[Prize]"), 0) << "every kind has its text";
        // Six entries fit without scrolling. The longest list has to show the arrow down, and
        // after the wheel has reached the end only the arrow up is left to expect.
        EXPECT_EQ(m_game.IsVisible("GoodsTooltip/Down"), count > 6);
        m_game.Screenshot(Format("tooltip-{0}", count));
        if (count > 6) {
            m_game.Wheel({960, 540}, -20);
            m_game.WaitGone("GoodsTooltip/Down");
            m_game.Wait("GoodsTooltip/Up");
            m_game.Screenshot("tooltip-end");
        }
        m_game.Run(0.5); // Nobody reads faster.
        m_game.Press({20, 20});
        m_game.Release();
        m_game.WaitGone("GoodsTooltip");
    }
}

TEST_F(Goods, TheGridOrdersCutsAndCentresItsCells)
{
    OpenPanels();
    ExperimentsManager::Instance()->OverrideValue("15", 2);
    const auto grid = GoodsListView::Make(nullptr);
    IMSGoodsList goods;
    goods.coins = {100};
    goods.packs = {{.maxRarity = 3}, {.maxRarity = 1}, {.maxRarity = 5, .isJoker = true}};

    // The entry is the cell's number modulo the count of its kind, so the packs come as 1, 2, 0.
    grid->InitGoodsListView(goods,
                            {.columns = 4, .priority = GoodsListType::CoinsGood, .visualizeCoins = true});
    // Coins have priority and take cell 0. The packs are ordered by rarity as 1, 3, 5, and cells
    // 1, 2 and 3 modulo 3 pick the second, the third and then the first of them.
    EXPECT_EQ(Icons(grid), "coins-2 pack-3 wild-5 pack-1 ");
    // Without a priority the packs fill cells 0 to 2 in their order, and the coins, which come
    // fourth, are cut off by the three columns.
    grid->InitGoodsListView(goods, {.columns = 3, .visualizeCoins = true});
    EXPECT_EQ(Icons(grid), "pack-1 pack-3 wild-5 ");
    EXPECT_EQ(goods.packs[0].maxRarity, 3) << "the caller's list stays as it was";

    ExperimentsManager::Instance()->OverrideValue("15", 1);
    grid->InitGoodsListView(goods, {.columns = 3, .displayMode = {.topPackOnly = true}});
    EXPECT_EQ(Icons(grid), "wild-5 ");
    // A lone cell in a single row sits in the middle.
    EXPECT_EQ(grid->ItemsHolder()->Child(0)->LocalPosition(), Vector3(0, 0));
    // Only the last row of the grid is shifted, not the last one that is used.
    grid->InitGoodsListView(goods, {.columns = 4, .rows = 2});
    // Four columns that are 150 apart and centred on 0 begin at -225, whereas a centred row of
    // three would begin at -150.
    EXPECT_EQ(grid->ItemsHolder()->Child(0)->LocalPosition(), Vector3(-225, 0));
}

TEST_F(Goods, APlaceholderNamesItsGrid)
{
    OpenPanels();
    // A leading C means centred, and the numbers around the X are columns and rows. Text may
    // follow them, but another letter in place of the X, numbers that are far too large or no
    // numbers at all give no grid.
    const std::pair<const char*, const char*> cases[] = {{"C_4X1_Goods", "4 1 True"}, {"GV3X2_", "3 2 False"},
                                                         {"L_2X2", "2 2 False"},      {"C_4Y1_", "none"},
                                                         {"C_99999X99999_", "none"},  {"C", "none"}};
    for (const auto& [name, expected] : cases) {
        const auto placeholder = SceneObject::Make("GV_Placeholder");
        // The name is read from the placeholder's child, not from the placeholder itself.
        SceneObject::Make(name, placeholder);
        const auto grid = GoodsListView::ReadPlaceholder(*placeholder);
        EXPECT_EQ(grid ? Format("{0} {1} {2}", grid->columns, grid->rows, grid->centre) : "none", expected);
    }
}
