#include "engine/ui/UiTest.h"

#include "common/widgets/PopupTabButtonView.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/LabelBase.h"

using namespace engine;
using common::PopupTabButtonView;

namespace tabsTest {

using TabsTest = UiTest;

TEST_F(TabsTest, TheSelectedTabLiesOnTopOfTheOthers)
{
    const auto row = Make(R"(
        <object>
          <image name="Coins">
            <Canvas/>
            <PopupTabButtonView selectedSprite="panel/popup" unselectedSprite="panel/plate"
                                selectedOffsets="-4 10" unselectedOffsets="-20 2"/>
            <label name="Caption" anchor="fill"/>
          </image>
          <image name="Gems">
            <Canvas/>
            <PopupTabButtonView selectedSprite="panel/popup" unselectedSprite="panel/plate"
                                selectedOffsets="-4 10" unselectedOffsets="-20 2"/>
            <label name="Caption" anchor="fill"/>
          </image>
          <image name="More"><Canvas/><PopupSubTabButtonView/></image>
        </object>)");
    const auto looks = [&] {
        std::string text;
        for (const auto& tab : row->Children()) {
            const auto image = tab->Get<ui::Image>();
            text += Format("{0} {1} ", tab->Get<ui::Canvas>()->Order(), image->Alpha());
            if (const auto caption = tab->Find("Caption"))
                text += Format("{0} {1} {2}", image->Sprite()->Name(), caption->OffsetMax().y,
                               caption->OffsetMin().y);
            text += "|";
        }
        return text;
    };
    const std::string on = "101 1 panel/popup -4 10|", off = "100 1 panel/plate -20 2|";
    world.Step();
    EXPECT_EQ(looks(), on + off + "100 0 |");
    row->Find<PopupTabButtonView>("Gems")->OnClick();
    EXPECT_EQ(looks(), off + on + "100 0 |");
    row->Find<PopupTabButtonView>("More")->OnClick();
    EXPECT_EQ(looks(), off + off + "101 1 |");
}

TEST_F(TabsTest, ADropDownListOpensOnTopEachTime)
{
    const auto list =
        Make("<object active='false'><Canvas/><DropDownTemplateSortingFix sortingOrder='300'/></object>");
    const auto canvas = list->Get<ui::Canvas>();
    for (int opening = 0; opening < 2; ++opening) {
        canvas->SetOrder(7);
        list->SetActive(true);
        EXPECT_EQ(canvas->Order(), 300);
        list->SetActive(false);
    }
}

TEST_F(TabsTest, AMarkShowsWhileThePointerIsOnItsTab)
{
    const auto screen = Make(R"(
        <object anchor="fill">
          <Canvas/>
          <image name="Tab" size="200 80">
            <ButtonsOverViewTabs over_object="Over"/>
            <object name="Over" active="false"/>
          </image>
        </object>)");
    const auto isMarked = [&] {
        world.Step();
        return screen->Find("Tab/Over")->IsActive();
    };
    ui::Input input{world};
    world.Step();
    input.MoveTo(screen->Find("Tab"));
    EXPECT_TRUE(isMarked());
    input.MoveTo(Vector2(5, 5));
    EXPECT_FALSE(isMarked());
}

}
