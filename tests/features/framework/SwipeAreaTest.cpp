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
        pages->steps.clear();
        input.Press(Vector2{900, 500});
        for (const float offset : offsets) {
            input.MoveTo(Vector2{900 + offset, 500});
            world.Step();
        }
        input.Release();
        world.Step();
        return pages->steps;
    }

    ui::Input input{world};
    Ref<Pages> pages = ReadTemplate(R"(<image anchor="fill"><Pages/></image>)")->Make()->Get<Pages>();
};

TEST_F(SwipeAreaTest, TurnsDragsIntoPages)
{
    EXPECT_EQ(Swipe({40, 80}), "drag 40;drag 80;change 0;");
    EXPECT_EQ(Swipe({60, 120, 150}), "drag 60;drag 120;drag 150;change 1;");
    EXPECT_EQ(Swipe({-60, -120}), "drag -60;drag -120;change -1;");
    EXPECT_EQ(Swipe({40, 160, 300}), "drag 40;change 1;") << "a flick ends the drag";
    pages->m_isAnimating = true;
    EXPECT_EQ(Swipe({60, 120}), "");
}

TEST_F(SwipeAreaTest, SettlesWhenThePlayerComesBack)
{
    engine::render::WindowEvent event;
    event.kind = engine::render::WindowEvent::Kind::FocusGained;
    input.Take({&event, 1});
    world.Step();
    EXPECT_EQ(pages->steps, "change 0 at once forced;");
}

}
