/*
 * Checks the one line of text and sprite tags that describes a prize.
 */
#include "common/goods/GoodsText.h"

namespace common {

TEST(GoodsText, WritesTheCoinsOfAPrizeOrElseItsGoods)
{
    IMSGoodsList prize;
    EXPECT_EQ(GoodsText::OfPrize(prize), "");
    prize.AddCounted("G", 0, 20);
    // A quantity of 1 is written without a number; the two items and twenty gems get theirs.
    prize.packs = {{.quantity = 1}};
    prize.inventoryItems = {501, 502};
    EXPECT_EQ(GoodsText::OfPrize(prize), R"(<sprite="goods" index=Items>×2 <sprite="goods" index=Packs> )"
                                         R"(<sprite="goods" index=MiniGameGems>×20)");
    // Coins hide all other goods, and a text from the caller replaces the short form.
    prize.SetCoinsValue(15'000);
    EXPECT_EQ(GoodsText::OfPrize(prize), "<sprite=coin>15K");
    EXPECT_EQ(GoodsText::OfPrize(prize, "15,000 coins"), "15,000 coins");

    IMSGoodsList sorts;
    // A joker pack has its own sprite.
    sorts.packs = {{.quantity = 2, .maxRarity = 5, .isJoker = true}};
    sorts.collectiblesBoosters = {{.id = 4, .duration = 60}};
    EXPECT_EQ(GoodsText::OfPrize(sorts),
              R"(<sprite="goods" index=WildCard>×2 <sprite="goods" index=wild_boost>)");
}

}
