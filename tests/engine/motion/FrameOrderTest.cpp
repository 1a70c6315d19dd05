/*
 * Records the order in which the parts of one frame run. A component, a routine, a tween, a clip,
 * a job and a layout system each add a line to one shared log. They are started in another order
 * than the one expected, so the result comes from the phases of the frame and not from the order
 * of the calls.
 */
#include "engine/WorldTest.h"

#include "engine/core/Jobs.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"

using namespace engine;

namespace frameOrderTest {

using Log = std::vector<std::string>;
// Global, so that the component and the lambdas without captures write to the same list.
Log log;

class Diary : public Component {
    COMPONENT(Diary)

public:
    void ClipCall() { log.push_back("clip call"); }
    Routine Wait()
    {
        co_await NextFrame();
        log.push_back("routine");
        co_await EndOfFrame();
        log.push_back("end of frame");
    }

protected:
    void OnFrame() override { log.push_back("frame"); }
    void OnLateFrame() override { log.push_back("late frame"); }
};
REGISTER_COMPONENT(Diary, ClipCall)

using FrameOrderTest = WorldTest;

TEST_F(FrameOrderTest, OneFrame)
{
    auto diary = SceneObject::Make("diary")->Add<Diary>();
    auto animator = diary->Object()->Add<motion::Animator>();
    m_world.AddSystem(Phase::Layout, [] { log.push_back("layout"); });
    animator->SetClip(std::make_shared<const motion::Clip>(
        "test.xml", "<clip><state name='a'/><state name='b'><call>ClipCall</call></state></clip>"));
    // Gets the first frame of the new components out of the way. The log is cleared after it, so
    // it holds exactly one frame.
    m_world.Step();
    log.clear();
    diary->Wait();
    animator->Play("b");
    // A tween of no length still waits for its turn in the frame before it ends and makes its
    // call.
    motion::Count(diary.Get(), 0, 1, 0, {}).Then([] { log.push_back("tween"); });
    Post([] { log.push_back("job"); });
    m_world.Step();
    EXPECT_EQ(log,
              Log({"job", "frame", "tween", "clip call", "routine", "late frame", "layout", "end of frame"}));
}

}
