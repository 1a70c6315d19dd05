/*
 * Checks small animated widgets: a spinner, running dots, a punching badge, a loading bar, a frame
 * counter and a sign with lights. The objects are built from markup, then the tests step game time
 * and read the rotation, text, scale, position or visible children. Several tests hide and show an
 * object in between, because an animation must then go on without being lost or doubled.
 */
#include "engine/ui/UiTest.h"

#include "common/widgets/DynamicLoader.h"
#include "common/widgets/ShiningLights.h"
#include "engine/scene/Screen.h"
#include "engine/ui/LabelBase.h"

using namespace engine;
using namespace common;

namespace indicatorsTest {

class IndicatorsTest : public UiTest {
protected:
    // Which of the children are shown, as "X..X".
    static std::string Lit(const SceneObject& sign)
    {
        std::string lit;
        for (const auto& light : sign.Children())
            lit += light->IsActive() ? 'X' : '.';
        return lit;
    }
    // The lights start hidden, so what a test sees lit was lit by the pattern. A count of 0 gives
    // a sign with no children and an empty list of lights.
    Ref<SceneObject> MakeSign(int count, const std::string& state)
    {
        std::string names, lights;
        for (int i = 0; i < count; ++i) {
            names += std::to_string(i) + ";";
            lights += "<object name='" + std::to_string(i) + "' active='false'/>";
        }
        return Make("<object><ShiningLights state='" + state + "' lights='" + names + "'/>" + lights +
                    "</object>");
    }
    static std::string TextOf(const Ref<SceneObject>& object) { return object->Get<ui::LabelBase>()->Text(); }
};

TEST_F(IndicatorsTest, TheSpinnerKeepsItsPaceHoweverOftenItIsShown)
{
    const auto wait = Make("<object><SpinningWaitView numJumps='7'/><object/></object>");
    const auto turned = [&] { return -wait->Child(0)->LocalRotation().z; };
    // A jump is 360 / 7 degrees, cut to 51. The first one comes as soon as the object is made.
    EXPECT_EQ(turned(), 51);
    for (const bool shown : {false, true, false, true})
        wait->SetActive(shown);
    // Being shown twice adds two jumps, hiding adds none.
    EXPECT_EQ(turned(), 3 * 51);
    m_world.Run(0.3 - Clock::step);
    EXPECT_EQ(turned(), 4 * 51);
    // The second jump since the last showing falls into this frame, 0.3 seconds after it. A timer
    // left from an earlier showing would have added more.
    m_world.Step();
    EXPECT_EQ(turned(), 5 * 51);
}

TEST_F(IndicatorsTest, DotsRunBehindTheText)
{
    const auto label = Make("<label text='Loading'><AnimatedLoadingText/></label>");
    std::string seen;
    // The first dot appears with the first step. After that the text changes every 0.2 seconds and
    // repeats after four changes, one of them without dots.
    m_world.Step();
    for (int i = 0; i < 5; ++i) {
        seen += TextOf(label) + "|";
        m_world.Run(0.2);
    }
    EXPECT_EQ(seen, "Loading.|Loading..|Loading...|Loading|Loading.|");
}

TEST_F(IndicatorsTest, ThePunchGoesOnWhereItWasHeld)
{
    const auto badge = Make("<object><PunchingIndicator punchScale='0.5'/></object>");
    const auto scale = [&] { return badge->LocalScale().x; };
    m_world.Run(1);
    EXPECT_EQ(scale(), 1);
    m_world.Run(0.25);
    const float held = scale();
    EXPECT_GT(held, 1.1F);
    badge->SetActive(false);
    // Hidden time does not count: the scale stays where it was, in the middle of the punch.
    m_world.Run(20);
    EXPECT_EQ(scale(), held);
    badge->SetActive(true);
    // The punch ends and the pause follows. After these 7.65 seconds the next punch has not begun;
    // half a second later it has.
    m_world.Run(1.75 + 4.9 + 1);
    EXPECT_EQ(scale(), 1);
    m_world.Run(0.5);
    EXPECT_GT(scale(), 1.1F) << "the next cycle";
}

TEST_F(IndicatorsTest, TheLoaderCrawlsAndNeverGoesBack)
{
    const auto bar = Make("<object size='400 20'><DynamicLoader progressImage='Fill'/>"
                          "<object name='Fill' at='-400 0'/></object>");
    const auto loader = bar->Get<DynamicLoader>();
    int done = 0;
    loader->OnLoaderDone.Add(nullptr, [&] { ++done; });
    const auto place = [&] { return bar->Child(0)->LocalPosition().x; };
    loader->UpdateWithAnim(0.5F);
    // Less than the 0.5 asked for before, so it is ignored: the fill still ends at -200, half of
    // the 400.
    loader->UpdateWithAnim(0.25F);
    m_world.Run(1);
    // The fill does not jump to its goal: it moves by 60 in the first second, from -400 to -340.
    EXPECT_EQ(place(), -340);
    m_world.Run(5);
    EXPECT_EQ(place(), -200);
    loader->UpdateImmediate(0.99F);
    m_world.Run(1);
    EXPECT_EQ(done, 0);
    loader->UpdateImmediate(1);
    m_world.Run(1);
    // The way back to 0 is ignored, so reaching 1 again is no second arrival and done stays 1.
    loader->UpdateImmediate(0);
    loader->UpdateImmediate(1);
    m_world.Run(1);
    EXPECT_EQ(done, 1);
}

TEST_F(IndicatorsTest, PicturesAreCountedNotSteps)
{
    const auto label = Make("<label text='?'><FPSCounter/></label>");
    m_world.Step();
    for (int picture = 0; picture < 60; ++picture) {
        EXPECT_EQ(TextOf(label), "?");
        m_world.Step(1 / 30.0);
        // A step without time is no picture. If it counted, the 2 seconds would give 60 instead of
        // 30.
        m_world.Step(0);
    }
    EXPECT_EQ(TextOf(label), "30");
}

TEST_F(IndicatorsTest, LightsKeepTheirPatterns)
{
    struct Case {
        int count;
        std::string state;
        double step;
        std::vector<std::string> seen;
    };
    // One light of eight holds for an eighth of the lap, about 0.157 seconds.
    const double lap = 0.4 * 3.14159265;
    const std::vector<Case> cases{
        {3, "Off", 0.4, {"...", "..."}},
        {3, "AllOn", 0.4, {"XXX", "XXX"}},
        {5, "Alternating", 0.4, {"X.X.X", ".X.X.", "X.X.X"}},
        {2, "Flashing", 0.4, {"XX", "..", "XX"}},
        {8, "Follow", lap / 8, {"X.......", ".X......", "..X....."}},
        {8, "DoubleFollow", lap / 8, {"X...X...", ".X...X.."}},
        {8, "QuadFollow", lap / 8, {"X.X.X.X.", ".X.X.X.X"}},
        {1, "QuadFollow", lap, {".", "."}},
        {0, "Follow", lap, {"", ""}},
    };
    for (const auto& [count, state, step, seen] : cases) {
        const auto sign = MakeSign(count, state);
        m_world.Step();
        for (size_t i = 0; i < seen.size(); ++i) {
            EXPECT_EQ(Lit(*sign), seen[i]) << state << " step " << i;
            // One frame more than the step, so that the change has happened when the lights are
            // read.
            m_world.Run(step + Clock::step);
        }
        sign->Destroy();
    }
}

TEST_F(IndicatorsTest, WhatWasHiddenMovesAgain)
{
    const auto label = Make("<label text='Loading'><AnimatedLoadingText/></label>");
    const auto sign = MakeSign(2, "Flashing");
    m_world.Run(0.1);
    for (const bool shown : {false, true}) {
        label->SetActive(shown);
        sign->SetActive(shown);
        m_world.Run(0.1);
    }
    // Showing the label again adds the next dot at once and does not begin anew with one. The sign
    // starts over with all lights on.
    EXPECT_EQ(TextOf(label), "Loading..");
    EXPECT_EQ(Lit(*sign), "XX");
    m_world.Run(0.4);
    // Two more changes of 0.2 seconds: three dots, then none. The sign has gone dark after its 0.4
    // seconds.
    EXPECT_EQ(TextOf(label), "Loading");
    EXPECT_EQ(Lit(*sign), "..");
}

TEST_F(IndicatorsTest, ANewPatternEndsTheOldOne)
{
    const auto sign = MakeSign(4, "Flashing");
    m_world.Step();
    sign->Get<ShiningLights>()->SetState(ShiningLights::State::AllOn);
    // Long enough for several flashes, so a pattern that still ran would have changed the lights.
    m_world.Run(2);
    EXPECT_EQ(Lit(*sign), "XXXX");
    // The state can also be set by the name of the method with its argument as text; the result
    // tells that the call was accepted.
    EXPECT_TRUE(sign->Get<ShiningLights>()->Call("SetState", "Off"));
    m_world.Run(2);
    EXPECT_EQ(Lit(*sign), "....");
}

}
