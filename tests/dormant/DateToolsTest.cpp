/*
 * Pins the clock to check how time stamps become dates, and that an overdue action still waits for
 * a frame.
 */
#include "dormant/foundation/DateTools.h"

#include "engine/WorldTest.h"
#include "engine/ui/Label.h"

using engine::Clock;
using engine::SceneObject;
using engine::data::TimeSpan;
using foundation::DateTools;

using DateToolsTest = WorldTest;

TEST_F(DateToolsTest, Stamps)
{
    Clock::SetWall(1'700'000'000'600);
    Clock::SetLocalOffset(7200);
    EXPECT_EQ(DateTools::JavaTimestamp(), 1'700'000'000'600);
    // The stamp is 22:14:20 UTC, and the offset of 7200 s makes it 00:14:20; ShowNowLongDate below
    // stays in UTC.
    EXPECT_EQ(engine::data::ToText(DateTools::UnixTimestampToDate(1'700'000'060), "HH:mm:ss"), "00:14:20");
    EXPECT_EQ(DateTools::ShowNowLongDate(), "2023-11-14 22:13:20.600");
}

TEST_F(DateToolsTest, AnActionThatIsOverdueRunsInTheNextFrame)
{
    const auto label = SceneObject::Make("text")->Add<engine::ui::Label>();
    int calls = 0;
    DateTools::DelayAction(*label, TimeSpan::FromSeconds(-5), [&] { ++calls; });
    EXPECT_EQ(calls, 0);
    m_world.Run(0.05);
    EXPECT_EQ(calls, 1);
}
