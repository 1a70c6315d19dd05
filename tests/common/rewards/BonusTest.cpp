/*
 * Checks that bonuses compare by class, type and subtype, and that the time of the next one is
 * fixed when its interval is set.
 */
#include "engine/WorldTest.h"

#include "common/rewards/Bonus.h"

using namespace common;
using BonusTypes = Bonus::BonusTypes;

TEST(Bonus, IsEqualByClassTypeAndSubType)
{
    const HourlyBonus hourly, otherHourly;
    const CollectibleBonus seven(BonusTypes::Collectible, 7), eight(BonusTypes::Collectible, 8);
    EXPECT_EQ(hourly, otherHourly);
    EXPECT_FALSE(hourly == static_cast<const Bonus&>(DailyBonus()));
    EXPECT_EQ(seven.SubType(), 7);
    EXPECT_FALSE(seven == eight);
    EXPECT_FALSE(static_cast<const Bonus&>(GeneralBonus()) == RewardedVideoBonus(BonusTypes::GeneralBonus));
}

using BonusIntervalTest = WorldTest;

TEST_F(BonusIntervalTest, CountsFromTheMomentItIsSet)
{
    DailyBonus bonus;
    bonus.SetInterval(3600);
    const auto opens = engine::data::DateTime::LocalNow() + engine::data::TimeSpan::FromHours(1);
    // Two seconds pass so that a time counted anew at the reading, 3602 seconds after the start,
    // would fail the comparison.
    m_world.Run(2);
    EXPECT_EQ(bonus.NextBonusTime(), opens);
    EXPECT_EQ(bonus.Interval(), 3600);
}
