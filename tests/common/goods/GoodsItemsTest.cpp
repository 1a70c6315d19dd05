/*
 * Checks how two goods of the same kind are added.
 */
#include "common/goods/GoodsItems.h"

using namespace common;
using ACType = AdditionalCoins::ACType;

TEST(AdditionalCoins, AdditionFillsGapsOnly)
{
    AdditionalCoins known(ACType::Sum, 10, 0, 0);
    AdditionalCoins other(ACType::Max, 20, 5, 300);
    other.SetIsValueSet(true);

    // The known type and percentage stay; only the missing value, 300, comes from the other.
    const AdditionalCoins sum = known + other;
    EXPECT_EQ(sum.ToString(), "[ExtraCoins: earn %10 from Sum of last 5 games]");
    EXPECT_EQ(sum.value, 300);
    EXPECT_TRUE(sum.isValueSet);

    known.SetIsValueSet(true);
    EXPECT_FALSE(known.isValueSet) << "no coins are no value";
    // A type number outside the enum becomes None.
    EXPECT_EQ(AdditionalCoins(7, 10, 1, 0).type, ACType::None);
}

TEST(RemoveAds, AddsDaysUnlessForEver)
{
    // Days add up, 3 + 7 = 10, but -1 means for ever and wins from either side.
    const int32_t cases[][3] = {{3, 7, 10}, {-1, 7, -1}, {7, -1, -1}, {0, 60, 60}};
    for (const auto& [a, b, sum] : cases)
        EXPECT_EQ((RemoveAds{a} + RemoveAds{b}).duration, sum) << a << " + " << b;
}
