/*
 * Checks that waiting for an animation lasts as long as its states and ends early when the
 * animation can't go on. The fixture gives one animator a small clip, and Play measures the wait
 * by the world's clock. Code that waits on a view must not hang, so interrupted, destroyed and
 * missing cases all have to finish.
 */
#include "features/framework/views/AnimatorExtensions.h"

#include "engine/WorldTest.h"

namespace features {

namespace {

class AnimatorExtensionsTest : public WorldTest {
protected:
    AnimatorExtensionsTest()
    {
        // The state open can be left by the trigger hurry, shine repeats, and roll passes on to
        // land without a trigger.
        const char* clip = R"(<clip>
            <state name="idle"/>
            <state name="open" length="2"><exit to="idle" on="hurry"/></state>
            <state name="shine" length="1" loop="true"/>
            <state name="roll" length="1"><exit to="land"/></state>
            <state name="land" length="2"/>
        </clip>)";
        m_animator->SetClip(std::make_shared<const motion::Clip>("test.xml", clip));
    }
    // Returns after how many seconds the wait has ended.
    double Play(const char* state)
    {
        const double start = Clock::Now();
        const auto playing = AnimatorExtensions::PlaySingleState(m_animator, state);
        // The limit of ten seconds keeps a wait that never ends from blocking the test. Time
        // advances by 0.1, hence the tolerance of 0.15 in the checks.
        while (!playing.IsDone() && Clock::Now() < start + 10)
            m_world.Run(0.1);
        return Clock::Now() - start;
    }

    Ref<motion::Animator> m_animator = SceneObject::Make("Chest")->Add<motion::Animator>();
};

TEST_F(AnimatorExtensionsTest, WaitsForOnePass)
{
    EXPECT_NEAR(Play("open"), 2, 0.15);
    // Playing the state again has to start it afresh instead of finding it already finished.
    EXPECT_NEAR(Play("open"), 2, 0.15);
    EXPECT_NEAR(Play("shine"), 1, 0.15);
}

TEST_F(AnimatorExtensionsTest, WaitsForTheStatesThatFollow)
{
    // Two states are awaited, roll with 1 second and land with 2. The wait is still open at 2.8
    // and done by 3.2.
    const auto playing = AnimatorExtensions::PlayStates(m_animator, "roll", 2);
    m_world.Run(2.8);
    EXPECT_FALSE(playing.IsDone());
    m_world.Run(0.4);
    EXPECT_TRUE(playing.IsDone());
    EXPECT_NEAR(Play("roll"), 1, 0.15);
}

TEST_F(AnimatorExtensionsTest, NeverOutlivesTheView)
{
    // Destroying the object comes last, because each pass first switches the same animator on
    // again.
    const std::function<void()> cases[] = {
        [&] { m_animator->SetTrigger("hurry"); },
        [&] { m_animator->SetEnabled(false); },
        [&] { m_animator->Object()->SetActive(false); },
        [&] { m_animator->Object()->Destroy(); },
    };
    for (const auto& interrupt : cases) {
        m_animator->Object()->SetActive(true);
        m_animator->SetEnabled(true);
        const auto playing = AnimatorExtensions::PlaySingleState(m_animator, "open");
        m_world.Run(0.5);
        EXPECT_FALSE(playing.IsDone());
        interrupt();
        m_world.Run(0.1);
        EXPECT_TRUE(playing.IsDone());
    }
    // The animator is gone by now, so the wait is over before any time passes.
    EXPECT_EQ(Play("open"), 0);
    EXPECT_TRUE(Logged("There is no animator"));
}

TEST_F(AnimatorExtensionsTest, LogsAMissingState)
{
    EXPECT_EQ(Play("close"), 0);
    EXPECT_TRUE(Logged("Chest has no state close on the layer 0"));
}

}

}
