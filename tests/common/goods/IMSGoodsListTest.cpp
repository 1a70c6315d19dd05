/*
 * Checks the list of goods that makes up a prize: copying, shrinking for display, adding,
 * comparing and naming. Most cases fill a list with a small function, run one operation and
 * compare the result as text. Make and the Fill functions build the input, and Text writes the
 * entries kind by kind in a fixed order, so a lost, doubled or merged entry shows up as a plain
 * difference between two strings.
 */
#include "support/ErrorText.h"

#include "common/goods/IMSGoodsListUtils.h"

using namespace common;
using common::IMSGoodsListUtils;

namespace {

// The arguments stand in the order in which Text prints them: Pack(3, 5, 1) becomes "pack:3:5:1",
// or "joker:3:5:1" for a joker.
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
    // Each group gets a filter object of its own. Groups that merge in the tests below therefore
    // do so because their filters have equal contents, not because they share a pointer.
    auto tables = std::make_shared<TableFilterData>();
    tables->minBuyIn = minBuyIn;
    group.tableFilterData = tables;
    for (int32_t i = 0; i < count; ++i)
        group.AddVoucher({"", {}, value});
    return group;
}

// The amounts of all entries, with their ids.
std::string Text(const IMSGoodsList& goods)
{
    std::string text;
    // Appends one entry, with a space before it unless it is the first, and each number behind a
    // colon: add("gems", 1, 5) gives "gems:1:5". A kind without entries leaves no trace in the
    // text.
    const auto add = [&](std::string_view kind, const auto&... numbers) {
        text += text.empty() ? "" : " ";
        text += kind;
        ((text += ":" + std::to_string(numbers)), ...);
    };
    for (const auto coins : goods.coins)
        add("coins", coins);
    for (const auto coins : goods.crossedCoins)
        add("crossed", coins);
    for (const auto& group : goods.vouchers)
        add("vouchers", group.vouchersValue, group.Count());
    for (const auto& fake : goods.fakeGoods)
        add(fake.id, fake.quantity);
    for (const auto item : goods.inventoryItems)
        add("item", item);
    for (const auto& pack : goods.packs)
        add(pack.isJoker ? "joker" : "pack", pack.maxRarity, pack.numCardInPack, pack.quantity);
    for (const auto& deck : goods.decks)
        add("deck" + deck.id);
    for (const auto& coins : goods.additionalCoins)
        add("more", coins.value);
    for (const auto& ads : goods.removeAds)
        add("ads", ads.duration);
    for (const auto& points : goods.topicalItems)
        add("points", points.id, points.amount);
    for (const auto& box : goods.lootBoxes)
        add("box", box.id);
    for (const auto hearts : goods.topicalHearts)
        add("hearts", hearts);
    for (const auto& gem : goods.gems)
        add("gems", gem.id, gem.amount);
    for (const auto& ticket : goods.tickets)
        add("tickets", ticket.id, ticket.amount);
    for (const auto& crown : goods.crowns)
        add("crowns", crown.id, crown.amount);
    for (const auto& roll : goods.monopolyRolls)
        add("rolls", roll.amount);
    for (const auto& item : goods.bingoItems)
        add("bingo", item.id, item.amount);
    for (const auto& booster : goods.bingoBoosters)
        add("boost", booster.id, booster.amount);
    for (const auto& booster : goods.collectiblesBoosters)
        add("album", booster.id, booster.duration);
    for (const auto& picker : goods.pickers)
        add("pickers", picker.amount);
    for (const auto factor : goods.factors)
        add("factor", int(factor));
    // Either flag gives the same word, so the text shows that one is set but not which.
    if (goods.mgap || goods.purchaseMission)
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
    // Two entries of coins and of factors show whether an operation keeps, adds or drops them. A
    // kind that is added to IMSGoodsList needs a line here and in Text, or these tests will not
    // notice it.
    goods.coins = {100, 50};
    goods.crossedCoins = {200};
    goods.vouchers.push_back(Vouchers(500, 1));
    goods.fakeGoods = {{"fake", 2, nullptr, "", ""}};
    goods.inventoryItems = {7};
    goods.packs = {Pack(3, 5, 1)};
    goods.decks.resize(1);
    goods.additionalCoins.resize(1);
    goods.additionalCoins[0].value = 30;
    goods.removeAds = {{7}};
    goods.topicalItems = {{1, 2}};
    goods.lootBoxes.resize(1);
    goods.topicalHearts = {2};
    goods.gems = {{1, 5}};
    goods.tickets = {{1, 5}};
    goods.crowns = {{1, 5}};
    goods.monopolyRolls = {{5}};
    goods.bingoItems = {{1, 5}};
    goods.bingoBoosters = {{1, 5}};
    goods.collectiblesBoosters = {{4, 60}};
    goods.pickers = {{3}};
    goods.factors = {1, 2};
    goods.mgap = goods.purchaseMission = true;
}

}

// A copy leaves out what only belongs to the offer around the goods: the crossed coins, the
// factors and both flags. The expected text ends with the pickers for that reason.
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
    // Besides what a copy drops, the short form also leaves out the topical items, so "points" is
    // missing from the second case. The two entries of coins stay apart here, unlike in a sum.
    const Case cases[] = {
        {"nothing", [](auto&) {}, ""},
        {"everything", Everything,
         "coins:100 coins:50 vouchers:500:1 fake:2 item:7 pack:3:5:1 deck more:30 ads:7 "
         "hearts:2 gems:1:5 tickets:1:5 crowns:1:5 rolls:5 bingo:1:5 boost:1:5 album:4:60 pickers:3"},
        {"fake goods",
         [](auto& goods) {
             // Fake goods are added up by id, and the sum takes the place of the first: A is 2 + 3
             // = 5 and still comes before B.
             goods.fakeGoods = {
                 {"A", 2, nullptr, "", ""}, {"B", 1, nullptr, "", ""}, {"A", 3, nullptr, "", ""}};
         },
         "A:5 B:1"},
        {"packs",
         [](auto& goods) {
             // A joker is not counted with a plain pack of the same rarity and size.
             goods.packs = {Pack(3, 5, 1), Pack(3, 5, 2), Pack(3, 8, 1), Pack(3, 8, 1), Pack(3, 5, 1, true)};
         },
         "pack:3:5:3 pack:3:8:1 pack:3:8:1 joker:3:5:1"},
        {"days without ads", [](auto& goods) { goods.removeAds = {{7}, {30}}; }, "ads:37"},
        {"no more ads", [](auto& goods) { goods.removeAds = {{7}, {-1}}; }, "ads:-1"},
        {"album boosters", [](auto& goods) { goods.collectiblesBoosters = {{4, 3600}, {9, 600}}; },
         "album:4:4200"},
    };
    for (const auto& [name, fill, expected] : cases)
        EXPECT_EQ(Text(IMSGoodsListUtils::MinimizeGoods(Make(fill))), expected) << name;
}

// Adding treats the kinds in two ways. Items, additional coins, loot boxes and pickers are put one
// after the other, while coins, hearts, vouchers, gems and the like are added up, by id where they
// have one.
TEST(IMSGoodsList, AddsUpWithoutLosingAnything)
{
    struct Case {
        const char* name;
        Fill a, b;
        std::string sum;
    };
    const Fill nothing = [](auto&) {};
    // A sum has exactly one entry of coins, even when it is 0, which is why each expected text
    // begins with it. With everything twice that entry is 2 × (100 + 50) = 300.
    const Case cases[] = {
        {"nothing", nothing, nothing, "coins:0"},
        {"everything twice", Everything, Everything,
         "coins:300 vouchers:500:2 fake:4 item:7 item:7 pack:3:5:2 deck more:30 more:30 ads:14 points:1:4 "
         "box:0 "
         "box:0 hearts:4 gems:1:10 tickets:1:10 crowns:1:10 rolls:10 bingo:1:10 boost:1:10 album:4:120 "
         "pickers:3 pickers:3"},
        {"less of the same", [](auto& a) { a.gems = {{1, 5}}; }, [](auto& b) { b.gems = {{1, 3}, {2, 1}}; },
         "coins:0 gems:1:8 gems:2:1"},
        {"to nothing", nothing, [](auto& b) { b.tickets = {{2, 4}}; }, "coins:0 tickets:2:4"},
        {"vouchers behind an empty group", [](auto& a) { a.vouchers.push_back(Vouchers(10, 1)); },
         [](auto& b) {
             // The first group joins the one already there, 1 + 2 = 3. The empty group leaves no
             // entry, and it must not stop the group behind it from being added.
             b.vouchers.push_back(Vouchers(10, 2));
             b.vouchers.emplace_back();
             b.vouchers.push_back(Vouchers(20, 1));
         },
         "coins:0 vouchers:10:3 vouchers:20:1"},
        {"vouchers of other tables", [](auto& a) { a.vouchers.push_back(Vouchers(10, 1)); },
         [](auto& b) { b.vouchers.push_back(Vouchers(10, 1, 1000)); }, "coins:0 vouchers:10:1 vouchers:10:1"},
        {"rolls that even out", [](auto& a) { a.monopolyRolls = {{3}}; },
         [](auto& b) { b.monopolyRolls = {{-3}}; }, "coins:0"},
        {"hearts", [](auto& a) { a.topicalHearts = {2, 5}; }, [](auto& b) { b.topicalHearts = {1}; },
         "coins:0 hearts:8"},
        {"no more ads", [](auto& a) { a.removeAds = {{-1}}; }, [](auto& b) { b.removeAds = {{3600}}; },
         "coins:0 ads:-1"},
        {"album boosters", [](auto& a) { a.collectiblesBoosters = {{3, 60}}; },
         [](auto& b) { b.collectiblesBoosters = {{3, 5}, {4, 7}}; }, "coins:0 album:3:65 album:4:7"},
    };
    for (const auto& [name, fillA, fillB, sum] : cases) {
        const IMSGoodsList a = Make(fillA), b = Make(fillB);
        // Taken before the addition, so that the last check shows both operands unchanged. Entries
        // that were shared with the sum and altered there would be caught here.
        const std::string before = Text(a) + Text(b);
        EXPECT_EQ(Text(a + b), sum) << name;
        EXPECT_EQ(Text(a) + Text(b), before) << name;
    }
}

// The type comes from the first kind present in an order of rank, not from the largest amount, and
// the amount counts that kind alone.
TEST(IMSGoodsList, IsKnownByItsLeadingKind)
{
    struct Case {
        const char* name;
        Fill fill;
        GoodsListType type;
        int32_t index;
        int64_t amount;
    };
    // Coins are not a kind in this sense: a list with nothing else falls back to FakeGoods with an
    // amount of 0. Packs add their quantities, 1 + 2 + 4 = 7, but three decks count as 1.
    const Case cases[] = {
        {"coins", [](auto& goods) { goods.coins = {100}; }, GoodsListType::FakeGoods, 0, 0},
        {"packs",
         [](auto& goods) { goods.packs = {Pack(5, 1, 1), Pack(5, 1, 2, true), Pack(5, 1, 4, true)}; },
         GoodsListType::Packs, 1, 7},
        {"plain packs", [](auto& goods) { goods.packs = {Pack(0, 1, 1), Pack(0, 1, 1)}; },
         GoodsListType::Packs, 0, 2},
        {"decks", [](auto& goods) { goods.decks.resize(3); }, GoodsListType::Decks, 0, 1},
        {"vouchers",
         [](auto& goods) {
             // Vouchers rank before gems, so the amount is 2 + 1 = 3 and the 9 gems play no part.
             goods.vouchers.push_back(Vouchers(10, 2));
             goods.vouchers.push_back(Vouchers(20, 1));
             goods.gems = {{1, 9}};
         },
         GoodsListType::Vouchers, 0, 3},
        {"gems", [](auto& goods) { goods.gems = {{1, 9}, {2, 1}}; }, GoodsListType::MiniGameGems, 0, 10},
    };
    for (const auto& [name, fill, type, index, amount] : cases) {
        const IMSGoodsList goods = Make(fill);
        EXPECT_EQ(goods.GetTypeFromGoods().type, type) << name;
        EXPECT_EQ(goods.GetTypeFromGoods().index, index) << name;
        EXPECT_EQ(goods.GetAmount(), amount) << name;
    }
}

// Compares each prize with all four, itself included. Only a prize and itself may be the same.
TEST(IMSGoodsList, TellsPrizesApartByAllOfTheirGoods)
{
    IMSGoodsList prizes[4];
    // The first two prizes both hold two packs in all and start with rarity 3, so neither the
    // total nor the first pack is enough to tell them apart. The last two differ only in the id of
    // the counted goods.
    prizes[0].packs = {{.quantity = 1, .maxRarity = 3}, {.quantity = 1, .maxRarity = 5}};
    prizes[1].packs = {{.quantity = 2, .maxRarity = 3}};
    prizes[2].AddCounted("BB", 1, 5);
    prizes[3].AddCounted("BB", 2, 5);
    for (const IMSGoodsList& prize : prizes)
        for (const IMSGoodsList& other : prizes)
            EXPECT_EQ(prize.GivesSameAs(other), &prize == &other);
    IMSGoodsList credited(prizes[0]);
    // An entry of 0 coins is no difference, and neither is the order of the packs.
    credited.coins = {0};
    std::ranges::reverse(credited.packs);
    EXPECT_TRUE(prizes[0].GivesSameAs(credited)) << "servers choose the order";
}

// Up to three goods fit the small panel and the fourth calls for the large one. Coins count only
// above 0, so -5 coins with two goods choose the panel without coins. An empty list also gets the
// small panel for goods.
TEST(IMSGoodsList, ChoosesItsPanel)
{
    struct Case {
        int64_t coins;
        size_t goods;
        PanelType panel;
    };
    const Case cases[] = {{100, 0, PanelType::Coins},           {100, 3, PanelType::CoinsGoodsSmall},
                          {100, 4, PanelType::CoinsGoodsLarge}, {0, 0, PanelType::GoodsSmall},
                          {-5, 2, PanelType::GoodsSmall},       {0, 4, PanelType::GoodsLarge}};
    for (const auto& [coins, count, panel] : cases) {
        IMSGoodsList goods;
        goods.SetCoinsValue(coins);
        goods.inventoryItems.resize(count);
        EXPECT_EQ(goods.GetCurrentItemType(), panel) << coins << " coins, " << count << " goods";
        EXPECT_EQ(goods.IsEmpty(), coins == 0 && count == 0);
    }
}

TEST(IMSGoodsList, IsEmptyWithoutWorth)
{
    const IMSGoodsList goods = Make([](auto& goods) {
        // The first entry of coins decides, so the 50 behind the 0 does not count. Crossed coins
        // and the mission flag are worth nothing either.
        goods.coins = {0, 50};
        goods.crossedCoins = {100};
        goods.purchaseMission = true;
    });
    EXPECT_TRUE(goods.IsEmpty());
}

TEST(IMSGoodsList, PutsPacksTogether)
{
    IMSGoodsList goods =
        Make([](auto& goods) { goods.packs = {Pack(3, 5, 2), Pack(3, 5, 2), Pack(3, 5, 2)}; });
    // Copied first, because KeepFirstPackOnly changes the list it is called on.
    IMSGoodsList same(goods);
    // The result is the number of packs dropped: two of three at first, then none, since one pack
    // is left.
    EXPECT_EQ(goods.KeepFirstPackOnly(), 2);
    EXPECT_EQ(goods.KeepFirstPackOnly(), 0);
    EXPECT_EQ(Text(goods), "pack:3:5:2");
    same.MergePackModelsLists();
    EXPECT_EQ(Text(same), "pack:3:5:4");
}

TEST(IMSGoodsList, NamesItsKinds)
{
    // The names are those shown to players and can differ from the enum: Picker is "Hammers".
    EXPECT_EQ(IMSGoodsList::GetGoodName(GoodsListType::MonopolyRolls), "Rolls");
    EXPECT_EQ(IMSGoodsList::GetGoodName(GoodsListType::Picker), "Hammers");
    EXPECT_EQ(IMSGoodsList::GetGoodName(GoodsListType::BingoItems), "Bingo balls");
    // Invalid is a value of the enum and has an empty name. Numbers outside the enum, such as -1
    // and 20, are an error whose text carries the number.
    EXPECT_EQ(IMSGoodsList::GetGoodName(GoodsListType::Invalid), "");
    for (const int32_t value : {-1, 20})
        EXPECT_EQ(ErrorText([=] { IMSGoodsList::GetGoodName(GoodsListType(value)); }),
                  "goodType is out of range: " + std::to_string(value));
}
