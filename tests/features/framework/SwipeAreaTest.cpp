/*
 * Checks how BaseFeatureSwipeArea turns pointer moves into calls of DragPage and ChangePage, which
 * Pages writes down in steps. Swipe presses at x = 900, applies one offset per frame, releases and
 * returns what was written.
 */
#include "features/framework/views/world/BaseFeatureSwipeArea.h"

#include "engine/WorldTest.h"
#include "engine/render/Window.h"
#include "engine/ui/Input.h"
#include "support/ReadTemplate.h"

namespace features::swipeAreaTest {

class Pages final : public BaseFeatureSwipeArea {
    COMPONENT(Pages)

public:
    std::string steps;
    using BaseFeatureSwipeArea::m_isAnimating;

protected:
    void ChangePage(int change, bool isAnimate, bool forceChange) override
    {
        steps +=
            Format("change {0}{1}{2};", change, isAnimate ? "" : " at once", forceChange ? " forced" : "");
    }
    void DragPage(float totalChange) override { steps += Format("drag {0};", int(totalChange)); }
};
REGISTER_COMPONENT(Pages)
class SwipeAreaTest : public WorldTest {
protected:
    // Each move takes a frame.
    std::string Swipe(std::vector<float> offsets)
    {
        m_pages->steps.clear();
        m_input.Press(Vector2{900, 500});
        for (const float offset : offsets) {
            m_input.MoveTo(Vector2{900 + offset, 500});
            m_world.Step();
        }
        m_input.Release();
        m_world.Step();
        return m_pages->steps;
    }

    ui::Input m_input{m_world};
    Ref<Pages> m_pages = ReadTemplate(R"(<image anchor="fill"><Pages/></image>)")->Make()->Get<Pages>();
};

TEST_F(SwipeAreaTest, TurnsDragsIntoPages)
{
    // A slow drag is judged at its release: 80 falls back to the same page, 120 and 150 turn it.
    EXPECT_EQ(Swipe({40, 80}), "drag 40;drag 80;change 0;");
    EXPECT_EQ(Swipe({60, 120, 150}), "drag 60;drag 120;drag 150;change 1;");
    EXPECT_EQ(Swipe({-60, -120}), "drag -60;drag -120;change -1;");
    // The jump from 40 to 160 within one frame turns the page before the release, so the move to
    // 300 is ignored.
    EXPECT_EQ(Swipe({40, 160, 300}), "drag 40;change 1;") << "a flick ends the drag";
    m_pages->m_isAnimating = true;
    EXPECT_EQ(Swipe({60, 120}), "");
}

TEST_F(SwipeAreaTest, SettlesWhenThePlayerComesBack)
{
    engine::render::WindowEvent event;
    event.kind = engine::render::WindowEvent::Kind::FocusGained;
    m_input.Take({&event, 1});
    m_world.Step();
    // Regaining the focus puts the current page in place without an animation, even though nothing
    // was dragged.
    EXPECT_EQ(m_pages->steps, "change 0 at once forced;");
}

}
