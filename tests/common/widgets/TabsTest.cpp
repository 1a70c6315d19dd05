/*
 * Moves the pointer onto a tab and off again, and checks that the child named in overObject is
 * active only in between.
 */
#include "engine/ui/UiTest.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/LabelBase.h"

using namespace engine;

namespace tabsTest {

using TabsTest = UiTest;

TEST_F(TabsTest, AMarkShowsWhileThePointerIsOnItsTab)
{
    const auto screen = Make(R"(
        <object anchor="fill">
          <Canvas/>
          <image name="Tab" size="200 80">
            <ButtonsOverViewTabs overObject="Over"/>
            <object name="Over" active="false"/>
          </image>
        </object>)");
    // The step lets the pointer's move take effect before the mark is read, so call this after
    // each MoveTo.
    const auto isMarked = [&] {
        m_world.Step();
        return screen->Find("Tab/Over")->IsActive();
    };
    ui::Input input{m_world};
    m_world.Step();
    input.MoveTo(screen->Find("Tab"));
    EXPECT_TRUE(isMarked());
    input.MoveTo(Vector2(5, 5));
    EXPECT_FALSE(isMarked());
}

}
