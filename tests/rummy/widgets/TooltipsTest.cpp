/*
 * Builds tooltips on an empty screen and lets simulated time run to check where they stand, how
 * long they stay and how often they report the next step. A tooltip made by the builder alone is
 * animated by its scale, while one made from a template plays a clip that is held halfway. The
 * times are chosen close to either side of each expected change, so a change of a duration shifts
 * the results.
 */
#include "engine/ui/UiTest.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Input.h"
#include "engine/ui/LabelBase.h"
#include "rummy/widgets/TooltipsBuilder.h"

using namespace engine;
using namespace rummy;
using motion::Ease;

namespace tooltipsTest {

class TooltipsTest : public UiTest {
protected:
    // Counts in m_steps how often the view asks for the next step. The handler refers to the
    // fixture, so a test should pass each tooltip through here once.
    TooltipsBuilder Count(TooltipsBuilder builder)
    {
        builder.GetView()->NextStepExecute.Add(nullptr, [this] { ++m_steps; });
        return builder;
    }

    Ref<SceneObject> m_screen = Make("<object anchor='fill'><Canvas/></object>");
    ui::Input m_input{m_world};
    int m_steps = 0;
};

TEST_F(TooltipsTest, KeepOffTheEdges)
{
    struct Case {
        Position position;
        Vector2 place; // of the middle, on a screen of 1920 x 1080
    };
    // A box of 400 x 100 keeps 150 from the sides and the top and 350 from the bottom: 960 - 200 -
    // 150 = 610, 540 - 50 - 150 = 340 and -540 + 50 + 350 = -140.
    const std::vector<Case> cases{
        {Position::None, {0, 0}},          {Position::TopRight, {610, 340}},
        {Position::Top, {0, 340}},         {Position::TopLeft, {-610, 340}},
        {Position::CenterRight, {610, 0}}, {Position::Center, {0, 0}},
        {Position::CenterLeft, {-610, 0}}, {Position::BottomRight, {610, -140}},
        {Position::Bottom, {0, -140}},     {Position::BottomLeft, {-610, -140}},
    };
    for (const auto& [position, place] : cases) {
        const auto box = TooltipsBuilder(&*m_screen).CreateEmptyBox(position, 400, 100).GetGameObject();
        EXPECT_EQ(box->Position(), Vector3(place.x, place.y, 0)) << int(position);
        EXPECT_EQ(box->Size(), Vector2(400, 100));
    }
    const auto box = TooltipsBuilder(&*m_screen).CreateEmptyBox(Position::Stretch, 400, 100).GetGameObject();
    EXPECT_EQ(box->Size(), m_screen->Size());
    EXPECT_EQ(box->Position(), m_screen->Position());
}

TEST_F(TooltipsTest, GoAfterTheirTime)
{
    const auto hint = Count(TooltipsBuilder(&*m_screen)
                                .SetShowAnimation(0.3F, Ease::OutBack)
                                .SetHideAnimation(0.2F, Ease::InQuad)
                                .SetLimitTime(3));
    hint.GetView()->Show();
    EXPECT_EQ(hint.GetGameObject()->LocalScale().x, 0);
    // The limit counts from Show, not from the end of the show animation. Hiding starts at 3 and
    // ends at 3.2, between the checks at 3.1 and 3.25, and only then is the step reported.
    m_world.Run(3.1);
    EXPECT_TRUE(hint.GetGameObject());
    EXPECT_EQ(m_steps, 0);
    m_world.Run(0.15);
    EXPECT_FALSE(hint.GetGameObject());
    EXPECT_EQ(m_steps, 1);
}

TEST_F(TooltipsTest, TwoTapsAreOneStep)
{
    const auto hint = Count(TooltipsBuilder(&*m_screen).SetHideAnimation(0.2F, Ease::InQuad));
    hint.GetView()->Show();
    // Without a limit the tooltip waits for as long as the player likes.
    m_world.Run(10);
    m_input.Click(hint.GetGameObject());
    m_world.Step();
    // The second tap falls into the 0.2 seconds of hiding and must not count again.
    m_input.Click(hint.GetGameObject());
    m_world.Run(1);
    EXPECT_FALSE(hint.GetGameObject());
    EXPECT_EQ(m_steps, 1);
}

TEST_F(TooltipsTest, AClipIsHeldUntilTheTap)
{
    const auto hint = Count(TooltipsBuilder(&*m_screen, *Template::Find("qa/kit/Hint"))
                                .SetWaitAndEndTimes(0.5F, 0.4F)
                                .SetText("ignored", 99));
    const auto object = hint.GetGameObject();
    EXPECT_FALSE(object->IsShown());
    EXPECT_EQ(object->GetBelow<ui::LabelBase>(true)->Text(), "Click to go on");
    hint.GetView()->Show();
    // The clip stops after 0.5 seconds and stays there, however long the player waits.
    m_world.Run(20);
    EXPECT_EQ(object->Get<motion::Animator>()->Speed(), 0);
    hint.GetView()->OnContinue();
    EXPECT_EQ(object->Get<motion::Animator>()->Speed(), 1);
    // The remaining 0.4 seconds play after the tap, so the object is there at 0.35 and gone at
    // 0.45.
    m_world.Run(0.35);
    EXPECT_TRUE(object);
    m_world.Run(0.1);
    EXPECT_FALSE(object);
    EXPECT_EQ(m_steps, 1);
}

TEST_F(TooltipsTest, ADelayedOneCanBeTakenBack)
{
    const auto prefab = Template::Find("qa/kit/Hint");
    const auto hint = TooltipsBuilder(&*m_screen, *prefab).SetWaitAndEndTimes(0.1F, 0.1F);
    const auto view = hint.GetView();
    int instead = 0;
    const auto doInstead = [&] { ++instead; };
    // Nothing is waiting to be shown yet, so the replacement must not run.
    view->StopExecutionIfNeed(doInstead);
    EXPECT_EQ(instead, 0);
    view->ExecutableShow();
    m_world.Run(0.9);
    view->StopExecutionIfNeed(doInstead);
    m_world.Run(1);
    EXPECT_EQ(instead, 1);
    EXPECT_EQ(view->Get<motion::Animator>()->Speed(), 0);
    view->ExecutableShow();
    // The delay lasts about a second. At 0.9 it could still be cancelled, and at 1.05 the clip is
    // running but has not reached its hold at 0.1.
    m_world.Run(1.05);
    EXPECT_EQ(view->Get<motion::Animator>()->Speed(), 1);
}

}
