/*
 * Checks that a tap speeds up the time only for something that was already playing when the tap
 * came.
 */
#include "foundation/FastForward.h"

#include "engine/WorldTest.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/PointerEvents.h"

namespace foundation {

TEST_F(WorldTest, AQuickTapHurriesWhatPlaysButNotWhatItStarts)
{
    ui::Input input(m_world);
    const auto screen = engine::SceneObject::Make("Screen");
    screen->SetSize({100, 100});
    screen->Add<ui::Image>();
    bool isPlaying = false;
    screen->Add<FastForward>()->Watch([&] { return isPlaying; });
    screen->Add<ui::ClickEvents>()->OnClick.Add(screen.Get(), [&] { isPlaying = true; });

    const auto speedAfterTap = [&] {
        input.Click(screen); // It is over within a frame.
        m_world.Run(0.1);
        return engine::Clock::TimeScale();
    };
    // The first tap itself starts the playing, so the speed stays at 1. Only the second finds
    // something to hurry.
    EXPECT_EQ(speedAfterTap(), 1);
    EXPECT_GT(speedAfterTap(), 1);
    // One frame after the playing ends, the normal speed has to be back.
    isPlaying = false;
    m_world.Step();
    EXPECT_EQ(engine::Clock::TimeScale(), 1);
}

}
