/*
 * Runs small interface components in a simulated world and checks what a player or a caller would
 * observe. The tests build objects, mostly from markup, then drive the clock, the window size or a
 * simulated pointer through fixed steps and read back the components' state or the notes their
 * events left. Window size and animator mode are global settings, so the tests that change them
 * put them back at their end.
 */
#include "engine/ui/UiTest.h"

#include "dormant/common/widgets/AnimatorsUpdateModeSwitcher.h"
#include "dormant/common/widgets/AspectRatioFixer.h"
#include "dormant/common/widgets/PointerHandlers.h"
#include "dormant/common/widgets/PopupTabButtonView.h"
#include "dormant/common/widgets/SceneHelpers.h"
#include "dormant/common/widgets/VelocityObserver.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/LabelBase.h"

using namespace engine;
using namespace common;

namespace commonWidgetsTest {

class CommonWidgets : public UiTest {
protected:
    // Returns a handler that appends its word and a space to m_told, so the order of events can be
    // compared as one string. It keeps a pointer to the fixture and must not be called after the
    // fixture is gone.
    auto Note(std::string what)
    {
        return [this, what = std::move(what)] { m_told += what + " "; };
    }

    ui::Input m_input{m_world};
    std::string m_told;
};

TEST_F(CommonWidgets, SpeedIsMeasuredInRealTimeFromWholeUnits)
{
    // Positions count in whole units: 0.9, 5.9 and 3.2 are taken as 0, 5 and 3. The two moves of
    // 0.1 s therefore give 5 / 0.1 = 50 and -2 / 0.1 = -20, where the raw distance of the second
    // would give -27.
    const auto object = Make("<object at='0.9 0'><VelocityObserver/></object>");
    std::vector<float> speeds;
    object->Get<VelocityObserver>()->OnSpeedUpdated.Add(nullptr,
                                                        [&](float speed) { speeds.push_back(speed); });
    Clock::SetTimeScale(0);
    object->SetLocalPosition({5.9F, 0, 0});
    m_world.Run(0.1);
    object->SetLocalPosition({3.2F, 0, 0});
    m_world.Run(0.1);
    // An inactive object must stay silent, so the second that follows may add no third value.
    object->SetActive(false);
    m_world.Run(1);
    EXPECT_EQ(speeds, std::vector<float>({50, -20}));
}

TEST_F(CommonWidgets, ScreensOfOtherShapes)
{
    struct Case {
        int width, height;
        float header;
        Vector2 background;
    };
    // 1350x1000 has the ratio 1.35 and still passes for 4:3, while 1360x1000 with 1.36 leaves what
    // the markup set, offset 0 and size 7 by 7. The -100 for 1280x800 comes from yOffset16x10Mode;
    // the -167 is not in the markup, so the component supplies it.
    const std::vector<Case> cases{
        {1600, 900, 0, {1920, 1080}}, {1024, 768, -167, {1920, 1440}}, {1350, 1000, -167, {1920, 1440}},
        {1360, 1000, 0, {7, 7}},      {1280, 800, -100, {1920, 1200}}, {2170, 1000, 0, {2340, 1277}},
        {2000, 1000, 0, {7, 7}},
    };
    for (const auto& [width, height, header, background] : cases) {
        Screen::SetWindow(width, height);
        const auto view = Make("<object><AspectRatioFixer objectsToAdjust='Header' yOffset16x10Mode='-100'/>"
                               "<object name='Header'/>"
                               "<object size='7 7'><ImageStretcherUtil/></object></object>");
        EXPECT_EQ(view->Child(0)->AnchoredPosition(), Vector2(0, header)) << width << 'x' << height;
        EXPECT_EQ(view->Child(1)->Size(), background) << width << 'x' << height;
        EXPECT_EQ(view->Get<AspectRatioFixer>()->Is43AspectRatio(), header == -167);
    }
    Screen::SetWindow(1920, 1080);
}

TEST_F(CommonWidgets, TheSelectedTabLiesOnTopOfTheOthers)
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
    // Sums up a tab as canvas order and alpha and, if it has a caption, sprite name and the
    // caption's OffsetMax.y and OffsetMin.y. Offsets written as "-4 10" thus read -4 and 10.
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
    // Nobody has clicked yet, but after one step the first tab must be selected.
    m_world.Step();
    EXPECT_EQ(looks(), on + off + "100 0 |");
    row->Find<PopupTabButtonView>("Gems")->OnClick();
    EXPECT_EQ(looks(), off + on + "100 0 |");
    row->Find<PopupTabButtonView>("More")->OnClick();
    EXPECT_EQ(looks(), off + off + "101 1 |");
}

TEST_F(CommonWidgets, ADropDownListOpensOnTopEachTime)
{
    const auto list =
        Make("<object active='false'><Canvas/><DropDownTemplateSortingFix sortingOrder='300'/></object>");
    const auto canvas = list->Get<ui::Canvas>();
    for (int opening = 0; opening < 2; ++opening) {
        // The order is spoiled before both openings, so a fix applied at the first activation
        // alone would fail in the second pass.
        canvas->SetOrder(7);
        list->SetActive(true);
        EXPECT_EQ(canvas->Order(), 300);
        list->SetActive(false);
    }
}

TEST_F(CommonWidgets, AnimatorsRunInRealTimeOnRequest)
{
    const auto switcher = SceneObject::Make("Switcher")->Add<common::AnimatorsUpdateModeSwitcher>();
    const auto animator = Template::Make("qa/kit/Hint")->Get<motion::Animator>();
    switcher->AddAnimator(animator);
    Clock::SetTimeScale(0);
    switcher->SetToUnscaledTimeUpdate();
    m_world.Run(1);
    EXPECT_GT(animator->Time(), 0.5);
    EXPECT_FALSE(switcher) << "it stays no longer than to the first frame";
    motion::UseRealTime(false);
}

TEST_F(CommonWidgets, HandlersRelayPressReleaseAndDrag)
{
    const auto banner = Make("<object anchor='fill'><Canvas/><image size='200 200'/></object>")->Child(0);
    const auto down = banner->Add<PointerDownHandler>();
    const auto up = banner->Add<PointerUpHandler>();
    down->OnPress.Add(nullptr, Note("down"));
    up->OnUp.Add(nullptr, Note("up"));
    up->OnDragEvent.Add(nullptr, Note("drag"));
    m_world.Run(0.3); // until the player has seen it
    m_input.Click(banner);
    m_world.Step();
    EXPECT_EQ(m_told, "down up ");
    m_told.clear();
    m_input.Press(banner);
    m_input.MoveTo(Vector2(990, 540));
    // The two positions lie 410 apart, more than the banner's width of 200, so drag and release
    // must still arrive when the pointer has left it.
    m_input.MoveTo(Vector2(1400, 540));
    m_input.Release();
    m_world.Step();
    EXPECT_EQ(m_told, "down drag drag up ");
}

TEST_F(CommonWidgets, ObjectsGoAfterTheirGameTime)
{
    const auto object = Make("<object><DestroyObj/></object>");
    Clock::SetTimeScale(0);
    m_world.Run(5);
    Clock::SetTimeScale(1);
    // The five stopped seconds must not count: the object survives 0.5 s of game time less one
    // step, and the next step removes it.
    m_world.Run(0.5 - Clock::step);
    EXPECT_TRUE(object);
    m_world.Step();
    EXPECT_FALSE(object);
}

}
