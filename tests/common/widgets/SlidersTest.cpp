/*
 * Opens and closes panels that slide in from a side, and checks their places and their events,
 * which are noted in m_told. MakePanel and the tab templates fix the size, pivot and start; a call
 * with true jumps to the end, one with false slides there while the world runs. The last test
 * sends pointer presses through m_input to a panel that closes when the press lands outside it.
 */
#include "engine/ui/UiTest.h"

#include "common/widgets/PanelCloserOnDeselect.h"
#include "common/widgets/PanelSlider.h"
#include "common/widgets/RectTransformSlider.h"
#include "engine/ui/Input.h"

using namespace engine;
using namespace common;
using common::RectTransformSlider;

namespace slidersTest {

class SlidersTest : public UiTest {
protected:
    auto Note(std::string what)
    {
        return [this, what = std::move(what)] { m_told += what + " "; };
    }
    Ref<PanelSlider> MakePanel(const std::string& pivot, const std::string& fields = "")
    {
        const auto panel = Make("<object name='Menu' size='300 80' at='5 7' pivot='" + pivot +
                                " 0.5'><PanelSlider " + fields + "/></object>")
                               ->Get<PanelSlider>();
        // The listeners are added after the panel was made, so what it reports during its creation
        // is not noted.
        panel->OnOpen.Add(nullptr, Note("open"));
        panel->OnClose.Add(nullptr, Note("close"));
        return panel;
    }

    ui::Input m_input{m_world};
    std::string m_told;
};

TEST_F(SlidersTest, PanelsSlideToTheSideOfTheirPivot)
{
    // A panel hides by its own width of 300, to the left with pivot 0 and to the right with pivot
    // 1. Only x is changed; y stays at 7.
    for (const auto& [pivot, closed] : {std::pair("0", -300.F), std::pair("1", 300.F)}) {
        const auto panel = MakePanel(pivot);
        const auto place = [&] { return panel->Object()->AnchoredPosition(); };
        EXPECT_EQ(place(), Vector2(5, 7)) << "its template places it";
        m_told.clear();
        // The panel already counts as closed, so this is not reported, and neither is the second
        // OpenPanel, which also does not cut the running slide short.
        panel->ClosePanel(true);
        panel->OpenPanel(false);
        panel->OpenPanel(true);
        EXPECT_EQ(m_told, "open ");
        EXPECT_TRUE(panel->IsOpen());
        EXPECT_EQ(place(), Vector2(5, 7));
        m_world.Run(0.2);
        EXPECT_EQ(place(), Vector2(0, 7));
        // Slide goes to the other state, here from open to closed.
        panel->Slide(true);
        EXPECT_EQ(place(), Vector2(closed, 7));
        // A reset reports the state it returns to even when the panel is in it already, hence the
        // second close.
        panel->ForceReset();
        EXPECT_EQ(m_told, "open close close ");
    }
}

TEST_F(SlidersTest, AJumpEndsTheSlide)
{
    const auto panel = MakePanel("1", "startingClosed='false'");
    panel->ClosePanel(false);
    m_world.Run(0.1);
    // The reset has to stop the running slide as well; otherwise that would carry the panel on to
    // its closed place during the next second.
    panel->ForceReset();
    m_world.Run(1);
    EXPECT_TRUE(panel->IsOpen());
    EXPECT_EQ(panel->Object()->AnchoredPosition().x, 0);
}

TEST_F(SlidersTest, WhatIsSetAfterTheirCreationCounts)
{
    const auto panel = MakePanel("1", "startingClosed='false'");
    const auto tab =
        Make("<object pivot='0 0.5'><RectTransformSlider/></object>")->Get<RectTransformSlider>();
    // The width and the place are changed after creation but before the first step. The closed
    // places must follow the new values, 500 and -70, and not those of the template.
    panel->Object()->SetSize({500, 80});
    tab->Object()->SetLocalPosition({-70, 0, 0});
    m_world.Step();
    panel->ClosePanel(true);
    tab->OpenPanel(true);
    tab->ClosePanel(true);
    EXPECT_EQ(panel->Object()->AnchoredPosition().x, 500);
    EXPECT_EQ(tab->Object()->LocalPosition().x, -70);
}

TEST_F(SlidersTest, APivotInTheMiddleIsReported)
{
    MakePanel("0.5");
    EXPECT_TRUE(Logged("The sliding panel Menu needs a horizontal pivot"));
    m_console.clear();
}

TEST_F(SlidersTest, TabsSlideBetweenTwoPlaces)
{
    const auto tab =
        Make("<object at='-40 9' pivot='0 0.5'><RectTransformSlider xDestination='60'/></object>")
            ->Get<RectTransformSlider>();
    // IsOpen must already be true when the listener runs; a ? in the text would show that it is
    // not.
    tab->OnPanelOpened.Add(nullptr, [&] { m_told += tab->IsOpen() ? "open " : "? "; });
    tab->OnPanelClosed.Add(nullptr, Note("close"));
    tab->ClosePanel(true);
    tab->OpenPanel(false);
    tab->OpenPanel(false);
    m_world.Run(0.2);
    // xDestination is a place, not a distance: the tab goes to 60 and not to -40 + 60 = 20.
    EXPECT_EQ(tab->Object()->LocalPosition(), Vector3(60, 9, 0));
    tab->ClosePanel(true);
    EXPECT_EQ(tab->Object()->LocalPosition(), Vector3(-40, 9, 0));
    EXPECT_EQ(m_told, "open close ");
}

TEST_F(SlidersTest, APressElsewhereClosesAPanel)
{
    const auto screen = Make(R"(<object anchor="fill"><Canvas/><image anchor="fill"/>
        <image name="Panel" size="200 200"><PanelCloserOnDeselect/><button name="Inside" size="50 50"/></image>
        </object>)");
    const auto panel = screen->Find("Panel");
    const auto inside = panel->Find("Inside");
    const auto press = [&](ui::Spot spot) {
        m_input.Click(spot);
        m_world.Run(0.1);
        return panel->IsShown();
    };
    const Vector2 elsewhere(100, 100);
    m_world.Run(1);
    EXPECT_TRUE(press(inside));
    // This point lies on the panel but beside the button. The panel and its children both count as
    // inside.
    EXPECT_TRUE(press(Vector2(890, 470)));
    EXPECT_FALSE(press(elsewhere));

    // It is hidden under the pointer, and shown again while that is elsewhere.
    panel->SetActive(true);
    m_input.MoveTo(panel);
    m_world.Step();
    panel->SetActive(false);
    m_input.MoveTo(elsewhere);
    m_world.Step();
    panel->SetActive(true);
    EXPECT_FALSE(press(elsewhere));

    panel->SetActive(true);
    // With a listener on CloseAction the panel does not hide itself; closing is left to the
    // listener.
    panel->Get<PanelCloserOnDeselect>()->CloseAction.Add(nullptr, Note("close"));
    EXPECT_TRUE(press(elsewhere));
    EXPECT_EQ(m_told, "close ");
}

}
