/*
 * Draws small scenes in software and checks both the colours at chosen points and whether the
 * painter draws at all. Scenes come from markup through Make, and positions are given in units
 * from the centre. Read gives the picture of the scene as it stands, without using up a pending
 * change, while Draw brings the window up to date and returns whether it has completed a new
 * frame. Many tests rest on this pair: what Draw has put together from changed rectangles must
 * match what Read draws as a whole.
 */
#include "engine/ui/UiTest.h"

#include "engine/data/Random.h"
#include "engine/render/Window.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Effects.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScenePainter.h"

using namespace engine;
using namespace engine::ui;

namespace {

// Draws in software, one real pixel for four units.
class ScenePainterTest : public UiTest {
protected:
    // Returns the red, green and blue at an offset from the centre, in units.
    std::array<int, 3> At(float x, float y)
    {
        // Pixel rows count downwards and units upwards, hence the minus for y. Rounding down
        // instead of cutting off keeps both sides of the centre apart: x = -2 gives column 239 and
        // x = 2 gives column 240. For (-100, 190) it is column 240 - 25 = 215 and row 134 - 47 =
        // 87.
        const render::Pixels pixels = m_painter.Read();
        const uint8_t* pixel = pixels.At(240 + int(std::floor(x / 4)), 134 - int(std::floor(y / 4)));
        return {pixel[0], pixel[1], pixel[2]};
    }
    int Red(float x, float y) { return At(x, y)[0]; }

    // Red on the left, blue on the right.
    static render::SpritePointer TwoSides()
    {
        render::Pixels pixels(8, 8);
        for (int y = 0; y < 8; ++y)
            for (int x = 0; x < 8; ++x) {
                // Channel 0 is red and channel 2 is blue. The fourth is alpha, which has to be set
                // as well for the picture to cover the background.
                pixels.At(x, y)[x < 4 ? 0 : 2] = 255;
                pixels.At(x, y)[3] = 255;
            }
        return std::make_shared<render::Sprite>("two sides", std::move(pixels));
    }

    // The window is declared before the painter because the painter is built on it, and members
    // are destroyed in reverse order.
    render::Window m_window{{"test", 480, 270, false}};
    ScenePainter m_painter{m_window, {}};
    // The red of a pixel on which nothing is drawn.
    static constexpr int background = 18;
};

}

TEST_F(ScenePainterTest, AlphaMultipliesDownTheTree)
{
    const auto outer = Make(R"(<object><CanvasGroup alpha="0.5"/>
                                   <object><CanvasGroup alpha="0.5"/><image size="200 200"/></object>
                               </object>)");
    // Two groups of 0.5 leave 0.25 of the white image: 18 + 237 * 0.25 is about 77.
    EXPECT_NEAR(Red(0, 0), background + (255 - background) * 0.25, 2);
    // The inner group now drops the outer 0.5 but keeps its own, giving about 136. The image's own
    // alpha then halves that share again.
    outer->Child(0)->Get<CanvasGroup>()->SetIgnoresParents(true);
    EXPECT_NEAR(Red(0, 0), background + (255 - background) * 0.5, 2);
    outer->Child(0)->Child(0)->Get<Image>()->SetAlpha(0.5F);
    EXPECT_NEAR(Red(0, 0), background + (255 - background) * 0.25, 2);
}

TEST_F(ScenePainterTest, PicturesHaveTwoSides)
{
    const auto card = Make(R"(<image size="400 400"/>)");
    card->Get<Image>()->SetSprite(TwoSides());
    EXPECT_EQ(Red(-100, 0), 255);
    EXPECT_EQ(Red(100, 0), 0);
    // Seen edge-on, the card has no width, so even 10 units from the centre the background shows.
    card->SetLocalRotation({0, 90, 0});
    EXPECT_EQ(Red(-10, 0), background);
    // From behind, the picture is mirrored instead of left out: red has moved to the right.
    card->SetLocalRotation({0, 180, 0});
    EXPECT_EQ(Red(-100, 0), 0);
    EXPECT_EQ(Red(100, 0), 255);
}

TEST_F(ScenePainterTest, PicturesFitIntoTheirAreaOrCoverIt)
{
    const auto object = Make(R"(<image size="400 200" keepAspect="true"/>)");
    const auto image = object->Get<Image>();
    image->SetSprite(TwoSides());
    // The square picture fits into 400 by 200 as 200 by 200, from -100 to 100, so -150 stays
    // empty.
    EXPECT_EQ(Red(-90, 0), 255);
    EXPECT_EQ(Red(-150, 0), background);
    // To cover the area the picture grows to 400 by 400. It then reaches 200 units up, beyond the
    // area's own edge at 100, and isn't cut there.
    image->SetCovers(true);
    EXPECT_EQ(Red(-150, 0), 255);
    EXPECT_EQ(Red(-100, 190), 255);
}

TEST_F(ScenePainterTest, NearThingsAreLargerAndTiltedOnesNarrower)
{
    const auto card = Make(R"(<image size="400 400"/>)");
    EXPECT_EQ(Red(250, 0), background);
    // Negative z is towards the viewer. The edge that was at 200 now lies beyond 380.
    card->SetLocalPosition({0, 0, -500});
    EXPECT_EQ(Red(380, 0), 255);
    card->SetLocalPosition({});
    card->SetLocalRotation({60, 0, 0}); // the upper edge goes away from the viewer or comes nearer
    // Tilted by 60 degrees, the card keeps about half its height, cos 60 = 0.5, so its edges lie
    // near 100 and not at 200.
    EXPECT_EQ(Red(0, 150), background);
    // 190 is inside the flat card's edge at 200 and 205 is outside it. Only the half that comes
    // nearer can cover both, and the test leaves open which half that is.
    const bool upperIsWider = Red(190, 70) == 255 && Red(205, 70) == 255;
    const bool lowerIsWider = Red(190, -70) == 255 && Red(205, -70) == 255;
    EXPECT_NE(upperIsWider, lowerIsWider);
}

TEST_F(ScenePainterTest, MasksCutAndFade)
{
    // The mask spans -500 to -300 while its wide image runs from -700 to -100, so the cut falls
    // between the points -310 and -290. The second image lies wholly above the mask and must not
    // appear.
    const auto cut = Make(R"(<object at="-400 0" size="200 200"><Mask/>
                                 <image size="600 100"/><image at="0 300" size="100 100"/>
                             </object>)");
    Make(R"(<object at="400 0" size="400 200"><Mask softness="100 0"/><image size="800 100"/></object>)");
    EXPECT_EQ(Red(-310, 0), 255);
    EXPECT_EQ(Red(-290, 0), background);
    EXPECT_EQ(Red(-400, 300), background);
    EXPECT_EQ(Red(400, 0), 255);
    // The mask reaches from 200 to 600 and fades over its last 100 units. 550 is halfway through,
    // so about half of the image is left.
    EXPECT_NEAR(Red(550, 0), (255 + background) / 2, 20);
    EXPECT_EQ(Red(610, 0), background);
    // The mask moves together with its content, so the same edges are found 300 units lower.
    cut->SetAnchoredPosition({-400, -300});
    EXPECT_EQ(Red(-310, 0), background);
    EXPECT_EQ(Red(-310, -300), 255);
    EXPECT_EQ(Red(-290, -300), background);
}

TEST_F(ScenePainterTest, FillsAndEffects)
{
    const auto object = Make(R"(<image size="400 400" fill="0.5"><Greyed enabled="false"/></image>)");
    const auto image = object->Get<Image>();
    EXPECT_EQ(Red(-100, 0), 255);
    EXPECT_EQ(Red(100, 0), background);
    // A fill that is not a number has to draw nothing, even near the left edge where a fill
    // begins.
    image->SetFill(std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(Red(-190, 0), background);

    image->SetFill(1);
    image->SetSprite(TwoSides());
    // Grey means equal channels, although the left side of this picture is pure red. Switching the
    // effect off must bring the red back without a trace of blue.
    object->Get<Greyed>()->SetEnabled(true);
    const auto grey = At(-100, 0);
    EXPECT_EQ(grey[0], grey[2]);
    object->Get<Greyed>()->SetEnabled(false);
    EXPECT_EQ(At(-100, 0)[2], 0);
}

TEST_F(ScenePainterTest, AHoleInTheDarkFollowsItsObject)
{
    const auto root = Make(R"(<object anchor="fill"><image anchor="fill"/>
                                  <object name="Here" at="-500 0" size="200 200"/>
                                  <object anchor="fill"><DarkLayer hole="../Here" softness="1"/></object>
                              </object>)");
    // The white image fills the screen, so full brightness is seen only through the hole.
    EXPECT_EQ(Red(-500, 0), 255);
    EXPECT_LT(Red(500, 0), 100);
    root->Find("Here")->SetAnchoredPosition({500, 0});
    // The layer is given a step to find its object's new place.
    m_world.Step();
    EXPECT_LT(Red(-500, 0), 100);
    EXPECT_EQ(Red(500, 0), 255);
}

TEST_F(ScenePainterTest, AStillFrameIsNotDrawnAgain)
{
    const auto object = Make(R"(<image size="400 400"/>)");
    EXPECT_TRUE(m_painter.Draw());
    object->SetPivot({0, 0.5F});
    EXPECT_EQ(Red(-100, 0), background);
    EXPECT_EQ(Red(300, 0), 255);
    // The two readings above haven't used up the change of pivot: the window has yet to get it.
    EXPECT_TRUE(m_painter.Draw());
    m_world.Step();
    EXPECT_FALSE(m_painter.Draw());
    // One unit is only a quarter of a pixel, but it still counts as a change.
    object->SetAnchoredPosition({1, 0});
    EXPECT_TRUE(m_painter.Draw());
    object->Get<Image>()->SetColour({1, 0, 0});
    EXPECT_TRUE(m_painter.Draw());
    EXPECT_FALSE(m_painter.Draw());
    // The scene is unchanged, but the window's content is gone, so the painter has to draw again,
    // once.
    m_window.LoseFrame();
    EXPECT_TRUE(m_painter.Draw());
    EXPECT_FALSE(m_painter.Draw());
}

TEST_F(ScenePainterTest, TheWindowKeepsItsFrameUntilTheNextOneIsComplete)
{
    const auto shown = [&] { return m_window.GetPainter().Read().bytes; };
    Make(R"(<image at="-400 0" size="300 300"/>)");
    EXPECT_TRUE(m_painter.Draw());
    const auto before = shown();
    for (int i = 0; i < 5; ++i)
        Make(
            R"(<object at="300 0"><image sprite="card/back" size="300 400"/><label text="Knock" fontSize="60"/>
                    <image sprite="icon/coin" at="-300 0"/></object>)")
            ->SetAnchoredPosition({float(i) * 60, 0});
    // Changes are waiting here, so false means that the frame isn't finished, not that there is
    // nothing to do.
    EXPECT_FALSE(m_painter.Draw({}));
    int calls = 1;
    // The time allowed grows by 50 microseconds with each call, so even a slow machine gets on at
    // some point. Until the frame is complete, the window must show the old one, byte for byte.
    while (!m_painter.Draw(std::chrono::steady_clock::now() + calls * std::chrono::microseconds(50))) {
        ASSERT_EQ(shown(), before);
        ASSERT_LT(++calls, 10000);
    }
    const auto after = shown();
    EXPECT_NE(after, before);
    EXPECT_EQ(after, m_painter.Read().bytes);
}

TEST_F(ScenePainterTest, OnlyTheRectangleThatChangedIsDrawnAgain)
{
    const auto object = Make(R"(<image at="-400 0" size="100 100"/>)");
    // The first frame has to be out of the way, or the next Draw would paint the whole window and
    // with it the mark.
    m_painter.Draw();
    // A mark that the scene doesn't know is lost with the next whole frame.
    const render::Mesh mark{{{{300, 100}, {}, {}}, {{320, 100}, {}, {}}, {{300, 120}, {}, {}}}, {0, 1, 2}};
    m_window.GetPainter().Draw(nullptr, mark);
    const auto isMarked = [&] { return m_window.GetPainter().Read().At(303, 103)[0] == 255; };
    // The small step touches only a strip far to the left of the mark, so the mark must survive.
    object->SetAnchoredPosition({-380, 0});
    EXPECT_TRUE(m_painter.Draw());
    EXPECT_TRUE(isMarked());
    // The image now spans -1280 to 520 units and covers the mark. It is white like the mark, so
    // the check has to wait until it has shrunk again and the uncovered area has been drawn
    // afresh.
    object->SetSize({1800, 1000});
    EXPECT_TRUE(m_painter.Draw());
    object->SetSize({100, 100});
    EXPECT_TRUE(m_painter.Draw());
    EXPECT_FALSE(isMarked());
}

TEST_F(ScenePainterTest, ChangedRectanglesAddUpToTheWholeFrame)
{
    const auto root = Make(R"(<object anchor="fill">
                                <image sprite="panel/plate" at="-500 200" size="300 200"/>
                                <label text="Knock" at="-300 200" fontSize="60" size="300 80"/>
                                <image sprite="icon/coin" at="200 100"/>
                                <object at="400 -200" size="300 200"><Mask round="true"/>
                                  <image sprite="icon/coin" size="200 200"/>
                                </object>
                                <image sprite="card/back" at="-200 -250" size="200 280"/>
                              </object>)");
    // The fixed seed makes the same changes in each run, so a round that fails can be repeated.
    data::Random random(5);
    const auto children = root->Children();
    // Six partial frames come before each comparison, so that a rectangle that was missed has time
    // to show. The scene carries on from round to round.
    for (int round = 0; round < 12; ++round) {
        for (int frame = 0; frame < 6; ++frame) {
            const auto& child = children[size_t(random.Next(int(children.size())))];
            // The numbers 5 and 6 both fall to the default, so moves come twice as often as any
            // other change.
            switch (random.Next(7)) {
            case 0:
                child->SetActive(!child->IsActive());
                break;
            case 1:
                child->SetLocalRotation({float(random.Next(50)), 0, float(random.Next(90))});
                break;
            case 2:
                child->SetSiblingIndex(random.Next(5));
                break;
            case 3:
                child->SetLocalScale(0.5F + float(random.Next(10)) / 10);
                break;
            case 4:
                // A child without a Graphic has no colour of its own and is left alone in this
                // frame.
                if (const auto graphic = child->Get<Graphic>())
                    graphic->SetColour({1, float(random.Next(2)), 1, float(1 + random.Next(4)) / 4});
                break;
            default:
                child->SetAnchoredPosition({float(random.Next(1200) - 600), float(random.Next(600) - 300)});
            }
            m_world.Step();
            m_painter.Draw();
        }
        const render::Pixels shown = m_window.GetPainter().Read();
        const render::Pixels whole = m_painter.Read();
        // The software renderer scales an image a little differently where it is clipped.
        const auto isSimilar = [](uint8_t one, uint8_t other) { return std::abs(one - other) < 64; };
        EXPECT_TRUE(std::ranges::equal(shown.bytes, whole.bytes, isSimilar)) << "round " << round;
    }
}

TEST_F(ScenePainterTest, ParticlesLeaveNoTraces)
{
    Make(R"(<object><image size="300 300"/>
                <emitter rate="40" burst="10" life="0.2 0.6" area="1200 600" speed="50 900" particleSize="20 60"
                         startColour="#FF0000"/>
            </object>)");
    for (int frame = 0; frame < 60; ++frame) {
        // Particles move, are born and die between two draws, so the places they have left must be
        // painted over. The comparison below is exact, unlike the one in the test before.
        m_world.Step();
        m_painter.Draw();
    }
    const render::Pixels shown = m_window.GetPainter().Read();
    EXPECT_EQ(shown.bytes, m_painter.Read().bytes);
}

TEST_F(ScenePainterTest, ARoutineReadsTheFinishedFrame)
{
    const auto row = Make(R"(<row size="800 200"><object size="400 1"/><image size="400 200"/></row>)");
    render::Pixels frame;
    // The picture comes in by parameter and not by capture, since a coroutine doesn't keep its
    // lambda's captures alive. It is a reference, so the variable must live until the routine has
    // finished, which happens in the step below.
    const auto read = [](Component&, render::Pixels& frame) -> Routine {
        co_await EndOfFrame();
        frame = ScenePainter::Instance()->Read();
    };
    read(*row->GetBelow<Image>(), frame);
    m_world.Step();
    ASSERT_EQ(frame.width, 480);
    // The row puts the empty object on the left and the image on the right, from 0 to 400. 50
    // pixels are 200 units, the middle of each half.
    EXPECT_EQ(frame.At(240 - 50, 134)[0], background);
    EXPECT_EQ(frame.At(240 + 50, 134)[0], 255) << "the row has put it there in this frame";
}

TEST_F(ScenePainterTest, OnlyWhatIsShownChangesThePicture)
{
    // The first Draw uses up whatever is still pending, so that the second one answers for this
    // change alone.
    const auto changes = [&](const std::function<void()>& change) {
        m_painter.Draw();
        change();
        return m_painter.Draw();
    };
    const auto panel = Make(R"(<object><image size="400 400"/></object>)");
    const auto image = panel->Child(0);
    EXPECT_TRUE(changes([&] { panel->SetActive(false); }));
    // Everything in here happens below a switched-off panel or to an image that was never active,
    // so no new frame is due.
    EXPECT_FALSE(changes([&] {
        image->SetAnchoredPosition({50, 0});
        image->Get<Image>()->SetColour({0, 1, 0});
        Make(R"(<image active="false"/>)")->Destroy();
    }));
    EXPECT_TRUE(changes([&] { panel->SetActive(true); }));
    // The move made while hidden counts once the panel is back: the image now starts at 50 - 200 =
    // -150, to the right of this point.
    EXPECT_EQ(At(-170, 0)[0], background);
    EXPECT_EQ(At(0, 0)[1], 255);
    EXPECT_TRUE(changes([&] { image->Get<Image>()->SetEnabled(false); }));
    EXPECT_TRUE(changes([&] { Make(R"(<image size="50 50"/>)"); }));
    EXPECT_FALSE(changes([&] { image->SetParent(nullptr); })) << "it is still switched off";
    EXPECT_TRUE(changes([&] { image->Get<Image>()->SetEnabled(true); }));
    EXPECT_TRUE(changes([&] { image->Destroy(); }));
}

TEST_F(ScenePainterTest, PicturesAreMadeForTheSizeAtWhichThingsRest)
{
    const auto object = Make(R"(<image sprite="icon/coin" size="104 104"/>)");
    EXPECT_TRUE(m_painter.Draw());
    object->SetLocalScale(1.5F);
    EXPECT_TRUE(m_painter.Draw());
    int frames = 0;
    // Nothing changes any more, yet a Draw must return true once the picture has been made anew
    // for the larger size. The bound of 100 ends the loop if that never comes, and the checks
    // below want it after more than 10 and fewer than 30 idle frames.
    while (!m_painter.Draw() && frames < 100)
        ++frames;
    EXPECT_GT(frames, 10);
    EXPECT_LT(frames, 30);
}

TEST_F(ScenePainterTest, AChangeThatCannotBeSeenDrawsNothing)
{
    const auto root = Make(R"(<object>
                                <image name="Seen" size="400 400"/>
                                <image name="Outside" at="3000 0" size="400 400"/>
                                <image name="Clear" colour="#FFFFFF00" size="400 400"/>
                                <object name="Window" size="100 100">
                                  <Mask/><image name="Cut" size="400 400"/>
                                </object>
                              </object>)");
    EXPECT_TRUE(m_painter.Draw());
    // Outside stays beyond the edge of the screen at 960, Clear has an alpha of zero, and Seen is
    // asked to redraw without having changed. None of them may cost a frame.
    root->Find("Outside")->SetAnchoredPosition({3100, 0});
    root->Find("Clear")->SetLocalScale(2);
    root->Find("Seen")->Get<Image>()->Redraw();
    EXPECT_FALSE(m_painter.Draw());

    // A plain white image looks the same when mirrored, so the painter judges by what it is told
    // to draw and not by comparing pixels.
    root->Find("Seen")->SetLocalScale({-1, 1, 1});
    EXPECT_TRUE(m_painter.Draw()) << "it is mirrored within the same bounds";
    // The image below the mask is larger than both sizes, so its own rectangle doesn't change,
    // only the part let through.
    root->Find("Window")->SetSize({200, 200});
    EXPECT_TRUE(m_painter.Draw()) << "only the mask has changed";
    root->Find("Seen")->SetLastSibling();
    EXPECT_TRUE(m_painter.Draw()) << "only the order has changed";
}

TEST_F(ScenePainterTest, AStillScreenIsDrawnAgainWhenItsBackdropHasArrived)
{
    const auto backdrop = Make(R"(<image size="4000 2000"/>)")->Get<Image>();
    backdrop->SetSprite(std::make_shared<render::Sprite>(
        "backdrop",
        R"(<svg width="4000" height="2000"><rect width="4000" height="2000" fill="red"/></svg>)"));
    // This frame is complete without waiting for the large picture.
    EXPECT_TRUE(m_painter.Draw());
    const auto limit = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    // Nothing in the scene changes here, so the next true can only come from the picture's
    // arrival. The limit of a minute keeps the test from hanging.
    while (!m_painter.Draw())
        ASSERT_LT(std::chrono::steady_clock::now(), limit);
    EXPECT_FALSE(m_painter.Draw());
}

TEST_F(ScenePainterTest, ThingsWithoutASizeAreHarmless)
{
    const auto root = Make(R"(<object><label text="gone" fontSize="0" size="400 100"/>
                                      <rich-label text="gone &lt;sprite=1&gt;" scale="0" size="400 100"/>
                                      <image sprite="panel/plate" size="0 0"/>
                                      <label text="" size="0 0"/></object>)");
    // 40 draws are more than the idle frames after which a picture is made for its resting size,
    // so that step is tried with sizes of zero too.
    for (int i = 0; i < 40; ++i)
        m_painter.Draw();
    root->Child(1)->SetLocalScale(1);
    EXPECT_TRUE(m_painter.Draw());
}

TEST_F(ScenePainterTest, AGroupTintsAndGreysItsSubtree)
{
    const auto group = Make(R"(<object><CanvasGroup tint="#808080"/><image size="400 200"/></object>)");
    group->Child(0)->Get<Image>()->SetSprite(TwoSides());
    // Hex 80 is 128 of 255, so full red comes down to 128.
    EXPECT_NEAR(Red(-100, 0), 128, 2);
    group->Get<CanvasGroup>()->SetTint({});
    group->Get<CanvasGroup>()->SetGrey(true);
    // Grey weighs the channels by brightness: red counts about 0.3, and 255 * 0.299 is about 76. A
    // plain average would give 85.
    EXPECT_EQ(At(-100, 0), (std::array{76, 76, 76}));
    group->Get<CanvasGroup>()->SetGrey(false);
    EXPECT_EQ(At(-100, 0), (std::array{255, 0, 0}));
}

TEST_F(ScenePainterTest, ARoundMaskCutsTheCornersOfDrawingAndPointer)
{
    Make(R"(<object size="400 400"><Mask round="true"/><image size="600 600"/></object>)");
    // The circle has a radius of 200. The corner point at 130 is 184 units from the centre and
    // inside; the one at 155 is 219 away and outside, though still within the square.
    for (const auto& [x, y, inside] : {std::tuple(0.F, 0.F, true), std::tuple(185.F, 0.F, true),
                                       std::tuple(-130.F, 130.F, true), std::tuple(-155.F, 155.F, false),
                                       std::tuple(155.F, -155.F, false), std::tuple(0.F, 215.F, false)}) {
        EXPECT_EQ(Red(x, y), inside ? 255 : background) << x << ' ' << y;
        // The pointer is tested at the same points as the drawing, so what can be hit matches what
        // can be seen.
        EXPECT_EQ(ElementsUnder({960 + x, 540 + y}).size(), inside ? 1u : 0u) << x << ' ' << y;
    }
}

TEST_F(ScenePainterTest, WhatGrowsFromSmallIsSharpAtOnce)
{
    const auto label = Make(R"(<label text="Well played" fontSize="120" size="900 200"/>)");
    const render::Pixels sharp = m_painter.Read();
    for (const float small : {0.F, 0.1F, 0.4F}) {
        label->SetLocalScale(small);
        // These draws let the painter work at the small size. If it kept a picture from there and
        // enlarged it, the bytes would differ from the first reading.
        for (int frame = 0; frame < 20; ++frame)
            m_painter.Draw();
        label->SetLocalScale(1);
        // The first reading after the jump must already match. Comparing inside EXPECT_TRUE keeps
        // a failure from printing both pictures byte by byte.
        EXPECT_TRUE(m_painter.Read().bytes == sharp.bytes) << small;
    }
}
