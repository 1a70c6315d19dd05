/*
 * Checks that LevelsUtils::IsMatchInFilter accepts a table only if it meets every condition of the
 * filter. The buy-in limits are inclusive. After the loop the table stays at 500, which passes, so
 * each later refusal comes from the condition just added.
 */
#include "rummy/lobby/LevelsUtils.h"

#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

TEST(LevelsUtilsTest, EveryConditionOfAFilterMustHold)
{
    RummyTableFilterData filter;
    filter.minBuyIn = 100;
    filter.maxBuyIn = 500;
    RummySitAndGoMatch table;
    for (const auto& [buyIn, counts] : {std::pair{99, false}, {501, false}, {100, true}, {500, true}}) {
        table.buyIn = buyIn;
        EXPECT_EQ(LevelsUtils::IsMatchInFilter(table, filter), counts) << buyIn;
    }
    filter.specialOnly = true;
    EXPECT_FALSE(LevelsUtils::IsMatchInFilter(table, filter));
    table.isSpecial = true;
    EXPECT_TRUE(LevelsUtils::IsMatchInFilter(table, filter));
    filter.playingVariants = {Variant::Oklahoma};
    EXPECT_FALSE(LevelsUtils::IsMatchInFilter(table, filter));
}

}
