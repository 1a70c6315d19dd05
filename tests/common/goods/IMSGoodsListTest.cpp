#include "support/ErrorText.h"

#include "common/goods/IMSGoodsListUtils.h"

using namespace common;
using common::IMSGoodsListUtils;

namespace {

PackModel Pack(int32_t rarity, int32_t cards, int32_t quantity, bool isJoker = false)
{
    PackModel pack;
    pack.maxRarity = rarity;
    pack.numCardInPack = cards;
    pack.quantity = quantity;
    pack.isJoker = isJoker;
    return pack;
}

VouchersGroup Vouchers(int32_t value, int32_t count, int32_t minBuyIn = 0)
{
    VouchersGroup group;
    auto tables = std::make_shared<TableFilterData>();
    tables->m_minBuyIn = minBuyIn;
    group.m_tableFilterData = tables;
    for (int32_t i = 0; i < count; ++i)
        group.AddVoucher({"", {}, value});
    return group;
}

// The amounts of all entries, with their ids.
std::string Text(const IMSGoodsList& goods)
{
    std::string text;
    const auto add = [&](std::string_view kind, const auto&... numbers) {
        text += text.empty() ? "" : " ";
        text += kind;
        ((text += ":" + std::to_string(numbers)), ...);
    };
    for (const auto coins : goods.m_coins)
        add("coins", coins);
    for (const auto coins : goods.m_crossedCoins)
        add("crossed", coins);
    for (const auto& group : goods.m_vouchers)
        add("vouchers", group.m_vouchersValue, group.Count());
    for (const auto& fake : goods.m_fakeGoods)
        add(fake.m_id, fake.m_quantity);
    for (const auto item : goods.m_inventoryItems)
        add("item", item);
    for (const auto& pack : goods.m_packs)
        add(pack.isJoker ? "joker" : "pack", pack.maxRarity, pack.numCardInPack, pack.quantity);
    for (const auto& deck : goods.m_decks)
        add("deck" + deck.ID);
    for (const auto& coins : goods.m_additionalCoins)
        add("more", coins.m_value);
    for (const auto& ads : goods.m_removeAds)
        add("ads", ads.m_duration);
    for (const auto& points : goods.m_topicalItems)
        add("points", points.ID, points.Amount);
    for (const auto& box : goods.m_lootBoxes)
        add("box", box.ID);
    for (const auto hearts : goods.m_topicalHearts)
        add("hearts", hearts);
    for (const auto& gem : goods.m_gems)
        add("gems", gem.ID, gem.Amount);
    for (const auto& ticket : goods.m_tickets)
        add("tickets", ticket.ID, ticket.Amount);
    for (const auto& crown : goods.m_crowns)
        add("crowns", crown.ID, crown.Amount);
    for (const auto& roll : goods.m_monopolyRolls)
        add("rolls", roll.Amount);
    for (const auto& item : goods.m_bingoItems)
        add("bingo", item.ID, item.Amount);
    for (const auto& booster : goods.m_bingoBoosters)
        add("boost", booster.ID, booster.Amount);
    for (const auto& booster : goods.m_collectiblesBoosters)
        add("album", booster.ID, booster.Duration);
    for (const auto& picker : goods.m_pickers)
        add("pickers", picker.Amount);
    for (const auto factor : goods.m_factors)
        add("factor", int(factor));
    if (goods.m_mgap || goods.m_purchaseMission)
        add("flags");
    return text;
}

using Fill = std::function<void(IMSGoodsList&)>;

IMSGoodsList Make(const Fill& fill)
{
    IMSGoodsList goods;
    fill(goods);
    return goods;
}

// Something of each kind.
void Everything(IMSGoodsList& goods)
{
    goods.m_coins = {100, 50};
    goods.m_crossedCoins = {200};
    goods.m_vouchers.push_back(Vouchers(500, 1));
    goods.m_fakeGoods = {{"fake", 2, nullptr, "", ""}};
    goods.m_inventoryItems = {7};
    goods.m_packs = {Pack(3, 5, 1)};
    goods.m_decks.resize(1);
    goods.m_additionalCoins.resize(1);
    goods.m_additionalCoins[0].m_value = 30;
    goods.m_removeAds = {{7}};
    goods.m_topicalItems = {{1, 2}};
    goods.m_lootBoxes.resize(1);
    goods.m_topicalHearts = {2};
    goods.m_gems = {{1, 5}};
    goods.m_tickets = {{1, 5}};
    goods.m_crowns = {{1, 5}};
    goods.m_monopolyRolls = {{5}};
    goods.m_bingoItems = {{1, 5}};
    goods.m_bingoBoosters = {{1, 5}};
    goods.m_collectiblesBoosters = {{4, 60}};
    goods.m_pickers = {{3}};
    goods.m_factors = {1, 2};
    goods.m_mgap = goods.m_purchaseMission = true;
}

}

TEST(IMSGoodsList, CopiesTheGoodsAlone)
{
    const IMSGoodsList goods = Make(Everything);
    EXPECT_EQ(
        Text(IMSGoodsList(goods)),
        "coins:100 coins:50 vouchers:500:1 fake:2 item:7 pack:3:5:1 deck more:30 ads:7 points:1:2 box:0 "
        "hearts:2 gems:1:5 tickets:1:5 crowns:1:5 rolls:5 bingo:1:5 boost:1:5 album:4:60 pickers:3");
}

TEST(IMSGoodsList, MinimizesForDisplay)
{
    struct Case {
        const char* name;
        Fill fill;
        std::string expected;
    };
    const Case cases[] = {
        {"nothing", [](auto&) {}, ""},
        {"everything", Everything,
         "coins:100 coins:50 vouchers:500:1 fake:2 item:7 pack:3:5:1 deck more:30 ads:7 "
         "hearts:2 gems:1:5 tickets:1:5 crowns:1:5 rolls:5 bingo:1:5 boost:1:5 album:4:60 pickers:3"},
        {"fake goods",
         [](auto& goods) {
             goods.m_fakeGoods = {
                 {"A", 2, nullptr, "", ""}, {"B", 1, nullptr, "", ""}, {"A", 3, nullptr, "", ""}};
         },
         "A:5 B:1"},
        {"packs",
         [](auto& goods) {
             goods.m_packs = {Pack(3, 5, 1), Pack(3, 5, 2), Pack(3, 8, 1), Pack(3, 8, 1),
                              Pack(3, 5, 1, true)};
         },
         "pack:3:5:3 pack:3:8:1 pack:3:8:1 joker:3:5:1"},
        {"days without ads",
         [](auto& goods) {
             goods.m_removeAds = {{7}, {30}};
         },
         "ads:37"},
        {"no more ads",
         [](auto& goods) {
             goods.m_removeAds = {{7}, {-1}};
         },
         "ads:-1"},
        {"album boosters",
         [](auto& goods) {
             goods.m_collectiblesBoosters = {{4, 3600}, {9, 600}};
         },
         "album:4:4200"},
    };
    for (const auto& [name, fill, expected] : cases)
        EXPECT_EQ(Text(IMSGoodsListUtils::MinimizeGoods(Make(fill))), expected) << name;
}

TEST(IMSGoodsList, AddsUpWithoutLosingAnything)
{
    struct Case {
        const char* name;
        Fill a, b;
        std::string sum;
    };
    const Fill nothing = [](auto&) {};
    const Case cases[] = {
        {"nothing", nothing, nothing, "coins:0"},
        {"everything twice", Everything, Everything,
         "coins:300 vouchers:500:2 fake:4 item:7 item:7 pack:3:5:2 deck more:30 more:30 ads:14 points:1:4 "
         "box:0 "
         "box:0 hearts:4 gems:1:10 tickets:1:10 crowns:1:10 rolls:10 bingo:1:10 boost:1:10 album:4:120 "
         "pickers:3 pickers:3"},
        {"less of the same",
         [](auto& a) {
             a.m_gems = {{1, 5}};
         },
         [](auto& b) {
             b.m_gems = {{1, 3}, {2, 1}};
         },
         "coins:0 gems:1:8 gems:2:1"},
        {"to nothing", nothing,
         [](auto& b) {
             b.m_tickets = {{2, 4}};
         },
         "coins:0 tickets:2:4"},
        {"vouchers behind an empty group", [](auto& a) { a.m_vouchers.push_back(Vouchers(10, 1)); },
         [](auto& b) {
             b.m_vouchers.push_back(Vouchers(10, 2));
             b.m_vouchers.emplace_back();
             b.m_vouchers.push_back(Vouchers(20, 1));
         },
         "coins:0 vouchers:10:3 vouchers:20:1"},
        {"vouchers of other tables", [](auto& a) { a.m_vouchers.push_back(Vouchers(10, 1)); },
         [](auto& b) { b.m_vouchers.push_back(Vouchers(10, 1, 1000)); },
         "coins:0 vouchers:10:1 vouchers:10:1"},
        {"rolls that even out", [](auto& a) { a.m_monopolyRolls = {{3}}; },
         [](auto& b) { b.m_monopolyRolls = {{-3}}; }, "coins:0"},
        {"hearts",
         [](auto& a) {
             a.m_topicalHearts = {2, 5};
         },
         [](auto& b) { b.m_topicalHearts = {1}; }, "coins:0 hearts:8"},
        {"no more ads", [](auto& a) { a.m_removeAds = {{-1}}; }, [](auto& b) { b.m_removeAds = {{3600}}; },
         "coins:0 ads:-1"},
        {"album boosters",
         [](auto& a) {
             a.m_collectiblesBoosters = {{3, 60}};
         },
         [](auto& b) {
             b.m_collectiblesBoosters = {{3, 5}, {4, 7}};
         },
         "coins:0 album:3:65 album:4:7"},
    };
    for (const auto& [name, fillA, fillB, sum] : cases) {
        const IMSGoodsList a = Make(fillA), b = Make(fillB);
        const std::string before = Text(a) + Text(b);
        EXPECT_EQ(Text(a + b), sum) << name;
        EXPECT_EQ(Text(a) + Text(b), before) << name;
    }
}

TEST(IMSGoodsList, IsKnownByItsLeadingKind)
{
    struct Case {
        const char* name;
        Fill fill;
        GoodsListType type;
        int32_t index;
        int64_t amount;
    };
    const Case cases[] = {
        {"coins", [](auto& goods) { goods.m_coins = {100}; }, GoodsListType::FakeGoods, 0, 0},
        {"packs",
         [](auto& goods) {
             goods.m_packs = {Pack(5, 1, 1), Pack(5, 1, 2, true), Pack(5, 1, 4, true)};
         },
         GoodsListType::Packs, 1, 7},
        {"plain packs",
         [](auto& goods) {
             goods.m_packs = {Pack(0, 1, 1), Pack(0, 1, 1)};
         },
         GoodsListType::Packs, 0, 2},
        {"decks", [](auto& goods) { goods.m_decks.resize(3); }, GoodsListType::Decks, 0, 1},
        {"vouchers",
         [](auto& goods) {
             goods.m_vouchers.push_back(Vouchers(10, 2));
             goods.m_vouchers.push_back(Vouchers(20, 1));
             goods.m_gems = {{1, 9}};
         },
         GoodsListType::Vouchers, 0, 3},
        {"gems",
         [](auto& goods) {
             goods.m_gems = {{1, 9}, {2, 1}};
         },
         GoodsListType::MiniGameGems, 0, 10},
    };
    for (const auto& [name, fill, type, index, amount] : cases) {
        const IMSGoodsList goods = Make(fill);
        EXPECT_EQ(goods.GetTypeFromGoods().type, type) << name;
        EXPECT_EQ(goods.GetTypeFromGoods().index, index) << name;
        EXPECT_EQ(goods.GetAmount(), amount) << name;
    }
}

TEST(IMSGoodsList, ChoosesItsPanel)
{
    struct Case {
        int64_t coins;
        size_t goods;
        PanelType panel;
    };
    const Case cases[] = {{100, 0, PanelType::Coins},
                          {100, 3, PanelType::Coins_Goods_Small},
                          {100, 4, PanelType::Coins_Goods_Large},
                          {0, 0, PanelType::Goods_Small},
                          {-5, 2, PanelType::Goods_Small},
                          {0, 4, PanelType::Goods_Large}};
    for (const auto& [coins, count, panel] : cases) {
        IMSGoodsList goods;
        goods.SetCoinsValue(coins);
        goods.m_inventoryItems.resize(count);
        EXPECT_EQ(goods.GetCurrentItemType(), panel) << coins << " coins, " << count << " goods";
        EXPECT_EQ(goods.IsEmpty(), coins == 0 && count == 0);
    }
}

TEST(IMSGoodsList, IsEmptyWithoutWorth)
{
    const IMSGoodsList goods = Make([](auto& goods) {
        goods.m_coins = {0, 50};
        goods.m_crossedCoins = {100};
        goods.m_purchaseMission = true;
    });
    EXPECT_TRUE(goods.IsEmpty());
}

TEST(IMSGoodsList, PutsPacksTogether)
{
    IMSGoodsList goods = Make([](auto& goods) {
        goods.m_packs = {Pack(3, 5, 2), Pack(3, 5, 2), Pack(3, 5, 2)};
    });
    IMSGoodsList same(goods);
    EXPECT_EQ(goods.KeepFirstPackOnly(), 2);
    EXPECT_EQ(goods.KeepFirstPackOnly(), 0);
    EXPECT_EQ(Text(goods), "pack:3:5:2");
    same.MergePackModelsLists();
    EXPECT_EQ(Text(same), "pack:3:5:4");
}

TEST(IMSGoodsList, NamesItsKinds)
{
    EXPECT_EQ(IMSGoodsList::GetGoodName(GoodsListType::MonopolyRolls), "Dice");
    EXPECT_EQ(IMSGoodsList::GetGoodName(GoodsListType::Picker), "Hammers");
    EXPECT_EQ(IMSGoodsList::GetGoodName(GoodsListType::BingoItems), "Bingo Balls");
    EXPECT_EQ(IMSGoodsList::GetGoodName(GoodsListType::Invalid), "");
    for (const int32_t value : {-1, 20})
        EXPECT_EQ(ErrorText([=] { IMSGoodsList::GetGoodName(GoodsListType(value)); }),
                  "goodType is out of range: " + std::to_string(value));
}
