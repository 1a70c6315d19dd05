/*
 * Plays clips written as short XML texts on a small scene and checks states, tracks, calls,
 * triggers and conditions. Load wraps a text in a clip and gives it to the animator, then the
 * tests set parameters or call Play and let the world run in steps of a sixtieth of a second. The
 * clips act on Stage, which logs each call with its frame, and on the child object Card.
 * Complaints at run time are read from m_console, while a broken clip text throws an error that
 * names its line.
 */
#include "engine/WorldTest.h"

#include "engine/content/Assets.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Image.h"
#include "support/ErrorText.h"

#include <set>

using namespace engine;
using motion::Animator;
using motion::Clip;
using motion::ParameterKind;

namespace animatorTest {

using Log = std::vector<std::string>;

// A view with everything that clips can use: operations, animated properties and a switch.
class Stage : public Component {
    COMPONENT(Stage)

public:
    // Adds the time in frames, at 60 a second, so that the log shows when a call came as well as
    // its order.
    void Note(std::string what)
    {
        log.push_back(what + " " + std::to_string(int(std::lround(Clock::Now() * 60))));
    }
    void Begin() { Note("begin"); }
    void End() { Note("end"); }
    void Turn()
    {
        Note("turn");
        if (onTurn)
            onTurn();
    }

    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }

    float alpha = 1;
    Log log;
    // Lets a test run its own code in the middle of a clip's call, while the animator is still at
    // work.
    std::function<void()> onTurn;
};
// Clips name these operations in their text, so each one has to be registered here.
REGISTER_COMPONENT(Stage, Begin, End, Turn, Note)

static const motion::PropertyBinding alpha(motion::ComponentProperty::Alpha, &Stage::Alpha, &Stage::SetAlpha);
// The stage and the animator sit on the same object and Card is its child, so a clip reaches the
// stage directly and the card through node='Card'.
class AnimatorTest : public WorldTest {
protected:
    // Gives the animator a new clip each time, which starts in its first state with its parameters
    // at their defaults.
    void Load(std::string_view text)
    {
        m_animator->SetClip(
            std::make_shared<const Clip>("test.xml", "<clip>" + std::string(text) + "</clip>"));
    }
    // Empties the log as it returns it, so each check sees only what came since the last one.
    Log TakeLog() { return std::exchange(m_stage->log, {}); }

    Ref<SceneObject> m_object = SceneObject::Make("object");
    Ref<SceneObject> m_card = SceneObject::Make("Card", m_object.Get());
    Ref<Stage> m_stage = m_object->Add<Stage>();
    Ref<Animator> m_animator = m_object->Add<Animator>();
};

TEST_F(AnimatorTest, CallsOnceWhateverTheSpeed)
{
    // At speed 600 one frame covers ten seconds of the clip, so all four calls fall into the same
    // frame. They still come once each and in order.
    for (double speed : {1, 2, 600}) {
        Load("<state name='idle'/><state name='run' length='1'><call at='0'>Begin</call>"
             "<call at='0.5'>Note(half); Turn</call><call at='end'>End</call></state>");
        m_animator->SetSpeed(speed);
        m_animator->Play("run");
        EXPECT_EQ(m_animator->CurrentState(), "run");
        // Play changes the state at once but makes no calls. Even the one at 0 waits for the next
        // step.
        EXPECT_EQ(TakeLog(), Log());
        m_world.Step();
        // The step has already played one frame, so the state's zero lies one frame back.
        const int start = int(Clock::Frame()) - 1;
        m_world.Run(1.5);
        const auto at = [&](double seconds) {
            // A call comes in the first frame that reaches its time. For 0.5 seconds that is frame
            // 30 at speed 1, frame 15 at speed 2 and frame 1 at speed 600. The call at 0 is looked
            // up as 0.001, because it comes in the first frame and not in frame 0.
            return " " + std::to_string(start + int(std::ceil(seconds * 60 / speed)));
        };
        EXPECT_EQ(TakeLog(), Log({"begin" + at(0.001), "half" + at(0.5), "turn" + at(0.5), "end" + at(1)}));
    }
}

TEST_F(AnimatorTest, TracksWriteWhileTimeMoves)
{
    content::SetAssetsFolder(assetsFolder);
    const auto image = m_card->Add<ui::Image>();
    // The move track has no key at 0, so it starts from this position.
    m_card->SetAnchoredPosition({10, 0});
    Load("<state name='run'>"
         "<move node='Card'>0.1: 20 0; 0.2: 40 0 out-quad</move>"
         "<turn node='Card'>0: 0; 0.1: 90</turn><scale node='Card'>0: 2</scale>"
         "<alpha>0.2: 0</alpha><sprite node='Card'>0: card/2S; 0.1: card/3S</sprite><active node='Card'>0.2: "
         "false</active>"
         "<enabled component='Stage'>0.1: false</enabled></state>");
    EXPECT_EQ(m_card->LocalScale().x, 2) << "the first keys hold at once";
    const auto run = [&](int frames, float x, float turn, float alpha) {
        m_world.Run(frames * Clock::step);
        EXPECT_NEAR(m_card->AnchoredPosition().x, x, 1e-3);
        EXPECT_NEAR(m_card->LocalRotation().z, turn, 1e-3);
        EXPECT_NEAR(m_stage->alpha, alpha, 1e-3);
    };
    // Three frames are 0.05 seconds: x is halfway from 10 to 20, the turn halfway to 90, and alpha
    // has done a quarter of its way from 1 to 0. The sprite does not blend and keeps its first key
    // until 0.1.
    run(3, 15, 45, 0.75);
    // The scale track has its only key at 0, so the animator no longer writes the scale and this
    // value stays.
    m_card->SetLocalScale(5);
    EXPECT_EQ(image->Sprite()->Name(), "card/2S");
    run(3, 20, 90, 0.5);
    EXPECT_EQ(image->Sprite()->Name(), "card/3S");
    EXPECT_FALSE(m_stage->IsEnabled());
    EXPECT_TRUE(m_card->IsActive());
    // At 0.15 seconds the second move is half done in time. The ease turns that into three
    // quarters, so x is 20 + 0.75 * 20 = 35.
    run(3, 35, 90, 0.25);
    // The card is switched off by its key at 0.2. The animator sits on the parent and is not
    // stopped by that.
    run(3, 40, 90, 0);
    EXPECT_FALSE(m_card->IsActive());
    EXPECT_EQ(m_card->LocalScale().x, 5) << "free for code after its last key";
    m_card->SetAnchoredPosition({7, 7});
    run(3, 7, 90, 0);
}

TEST_F(AnimatorTest, SlowTracksMoveInSteps)
{
    Load("<state name='run'><alpha steps='10'>0: 1; 0.5: 0</alpha></state>");
    std::set<float> values;
    for (int frame = 0; frame < 25; ++frame) {
        m_world.Step();
        values.insert(m_stage->alpha);
        // Alpha falls by 2 a second and is written 10 times a second, so one step is 0.2.
        EXPECT_NEAR(m_stage->alpha, 1 - 2 * Clock::Now(), 0.2 + 1e-3) << "is at most one step late";
    }
    // 25 frames are less than half a second, which leaves room for the start value and at most
    // five steps.
    EXPECT_LE(values.size(), 6U);
    // This passes the last key at 0.5, where the exact end value is written even though the track
    // moves in steps.
    m_world.Run(0.1);
    EXPECT_EQ(m_stage->alpha, 0);
}

TEST_F(AnimatorTest, TriggersWaitAndAreUsedOnce)
{
    Load("<trigger name='never'/><state name='a' length='0.1'><exit to='b' on='go' at='end'/></state>"
         "<state name='b' length='0.1'><exit to='a'/></state><state name='any' on='jump'/>");
    // The exit is open only at the end of the state, so the trigger stays set for 0.1 seconds
    // until it can be used.
    m_animator->SetTrigger("go");
    m_world.Step();
    EXPECT_EQ(m_animator->CurrentState(), "a");
    m_world.Run(0.1);
    EXPECT_EQ(m_animator->CurrentState(), "b");
    m_world.Run(0.1);
    EXPECT_EQ(m_animator->CurrentState(), "a") << "the way without a condition is taken at the end";
    m_world.Run(0.5);
    // The trigger was used up by the first change, so the second stay in "a" has no way out.
    EXPECT_EQ(m_animator->CurrentState(), "a");

    m_animator->SetTrigger("go");
    m_animator->ResetTrigger("go");
    m_world.Run(0.2);
    EXPECT_EQ(m_animator->CurrentState(), "a");
    m_animator->SetTrigger("jump");
    // A trigger acts in the next step and not inside the setter. The state "any" names the trigger
    // itself, so it can be entered without an exit leading to it.
    EXPECT_EQ(m_animator->CurrentState(), "a");
    m_world.Step();
    EXPECT_EQ(m_animator->CurrentState(), "any");

    EXPECT_EQ(m_console, Log());
    m_animator->SetTrigger("gone");
    // "go" is known, but as a trigger. A parameter is found only under its own kind.
    m_animator->SetFlag("go", true);
    m_animator->Play("nowhere");
    EXPECT_EQ(m_console, Log({"\"object\" has no Trigger \"gone\"", "\"object\" has no Flag \"go\"",
                              "\"object\" has no state \"nowhere\""}));
    EXPECT_TRUE(Has(m_animator, "never", ParameterKind::Trigger));
    EXPECT_FALSE(Has(m_animator, "never", ParameterKind::Flag));
    // An empty reference is a valid question and gives false.
    EXPECT_FALSE(Has(Ref<Animator>(), "never", ParameterKind::Trigger));
}

TEST_F(AnimatorTest, Conditions)
{
    // A semicolon joins conditions that must all hold. With the defaults no exit is open: the flag
    // is true, the kind is not 2 and the score is not above 0.5.
    Load("<flag name='open' value='true'/><whole name='kind'/><number name='score'/>"
         "<state name='start'><exit to='shut' if='not open'/><exit to='two' if='open; kind is 2'/>"
         "<exit to='good' if='score above 0.5'/></state>"
         "<state name='shut'/><state name='two'/><state name='good'/>");
    struct Case {
        std::function<void()> set;
        std::string state;
    };
    for (const auto& [set, state] :
         std::vector<Case>{{[&] {}, "start"},
                           {[&] { m_animator->SetFlag("open", false); }, "shut"},
                           {[&] { m_animator->SetWhole("kind", 2); }, "two"},
                           {[&] { m_animator->SetNumber("score", 0.5); }, "start"},
                           {[&] { m_animator->SetNumber("score", 0.6); }, "good"}}) {
        // Puts both the state and the parameters back, so no case sees the values of the one
        // before. The flag that the second case clears is true again in the third.
        m_animator->Restart();
        EXPECT_EQ(m_animator->Parameter("open"), 1);
        set();
        m_world.Run(0.1);
        EXPECT_EQ(m_animator->CurrentState(), state);
    }
}

TEST_F(AnimatorTest, TimeInPasses)
{
    EXPECT_EQ(m_animator->Time(), 1) << "without states";
    Load("<state name='once' length='0.5'/><state name='loop' length='0.5' loop='true'/><state "
         "name='still'/>");
    for (const std::string state : {"once", "loop"}) {
        // Time counts passes and not seconds. The state starts at half a pass, and 0.25 seconds of
        // a length of 0.5 add another half, which gives 1.
        m_animator->Play(state, 0, 0.5);
        EXPECT_EQ(m_animator->Time(), 0.5);
        m_world.Run(0.25);
        EXPECT_NEAR(m_animator->Time(), 1, 1e-6);
        m_world.Run(0.75);
        // Another 0.75 seconds are 1.5 passes. The count runs on past 1 even for the state that
        // does not loop.
        EXPECT_NEAR(m_animator->Time(), 2.5, 1e-6);
        // Playing the current state by name alone does not start it again.
        m_animator->Play(state);
        EXPECT_NEAR(m_animator->Time(), 2.5, 1e-6) << "it goes on";
        m_animator->SetSpeed(0);
        m_world.Run(0.5);
        EXPECT_NEAR(m_animator->Time(), 2.5, 1e-6);
        m_animator->SetSpeed(2);
        m_world.Run(0.5);
        // At speed 2 half a second counts as a whole one, which is two passes more.
        EXPECT_NEAR(m_animator->Time(), 4.5, 1e-6);
        m_animator->SetSpeed(1);
    }
    m_animator->Play("still");
    // A state without a length counts as finished from the start.
    EXPECT_EQ(m_animator->Time(), 1);
    m_world.Run(0.1);
    EXPECT_GT(m_animator->Time(), 1);
    EXPECT_EQ(m_animator->States(), Log({"once", "loop", "still"}));
    // A layer that does not exist has no states and gives an empty list.
    EXPECT_EQ(m_animator->States(7), Log());
}

TEST_F(AnimatorTest, HidingGoesBackToTheStart)
{
    const std::string clip =
        "<flag name='f'/><state name='a'/><state name='b' length='1'><call at='0.5'>End</call></state>";
    for (bool keeps : {false, true}) {
        Load(clip);
        // Decides what hiding the object does: without it the animator returns to the first state
        // and the default parameters, with it both are kept.
        m_animator->keepState = keeps;
        m_animator->SetFlag("f", true);
        m_animator->Play("b");
        m_world.Run(0.25);
        m_animator->SetEnabled(false);
        m_world.Run(1);
        m_animator->SetEnabled(true);
        // The tolerance is a little more than one frame, which is about 0.017.
        EXPECT_NEAR(m_animator->Time(), 0.25, 0.02) << "switched off it only holds";
        m_object->SetActive(false);
        m_world.Run(1);
        m_object->SetActive(true);
        EXPECT_EQ(m_animator->CurrentState(), keeps ? "b" : "a");
        EXPECT_EQ(m_animator->Parameter("f"), keeps);
        // When the state was kept at 0.25, this half second passes the call at 0.5. State "a" has
        // no calls, so nothing is logged there.
        m_world.Run(0.5);
        EXPECT_EQ(TakeLog().size(), keeps ? 1u : 0u);
    }
    m_object->SetActive(false);
    m_animator->Play("b");
    m_object->SetActive(true);
    EXPECT_EQ(m_animator->CurrentState(), "b") << "what was asked for meanwhile holds";
}

TEST_F(AnimatorTest, CanForgetItsStateWhenDisabled)
{
    Load("<state name='a'/><state name='b' length='1'><call at='0.5'>End</call></state>");
    // With this set, switching the animator off is enough to lose the state. The call at 0.5 is
    // then never reached, although the clip runs for another second.
    m_animator->resetWhenDisabled = true;
    m_animator->Play("b");
    m_world.Run(0.25);
    m_animator->SetEnabled(false);
    m_animator->SetEnabled(true);
    m_world.Run(1);
    EXPECT_EQ(m_animator->CurrentState(), "a");
    EXPECT_TRUE(TakeLog().empty());
}

TEST_F(AnimatorTest, CallsMayChangeAnything)
{
    Load("<state name='a' length='0.1'><call at='0.05'>Turn</call><call at='0.05'>Begin</call>"
         "<call at='end'>End</call></state><state name='b' length='0.1'><call at='end'>End</call></state>");
    const auto restart = [&](std::function<void()> onTurn) {
        m_stage->onTurn = std::move(onTurn);
        // Starts the state from its beginning even if it is the current one, which the counts
        // below depend on.
        m_animator->Play("a", 0);
        m_world.Run(0.5);
        return TakeLog().size();
    };
    EXPECT_EQ(restart({}), 3u);
    // One call is the turn and the other is the end of "b". The rest of "a" is dropped, even the
    // call at the same time as the turn.
    EXPECT_EQ(restart([&] { m_animator->Play("b"); }), 2u) << "calls not reached are dropped";
    EXPECT_EQ(restart([&] { m_animator->SetEnabled(false); }), 1u);
    // The two calls after the turn were only held up by switching off, and they come now.
    m_animator->SetEnabled(true);
    m_world.Run(0.5);
    EXPECT_EQ(TakeLog().size(), 2u);
    EXPECT_EQ(restart([&] { m_object->SetActive(false); }), 1u);
    m_object->SetActive(true);
    // The clip is taken away while one of its own calls is running, so the animator must not touch
    // its states afterwards.
    EXPECT_EQ(restart([&] { m_animator->SetClip(nullptr); }), 1u);
    EXPECT_EQ(m_animator->Time(), 1);
    Load("<state name='a'><call>Turn; Begin</call></state>");
    auto log = std::make_shared<Log>();
    // The object that owns both the animator and the stage goes away inside the first call. The
    // second call of the same entry must not be made, and the reference to the animator becomes
    // empty.
    m_stage->onTurn = [&] { m_object->Destroy(); };
    m_world.Run(0.1);
    EXPECT_FALSE(m_animator);
    EXPECT_EQ(m_console, Log());
}

TEST_F(AnimatorTest, AnUnknownSpriteStopsNoClip)
{
    m_card->Add<ui::Image>();
    Load("<state name='a' length='0.1'><sprite node='Card'>absent</sprite><call at='end'>End</call></state>");
    m_world.Run(0.5);
    EXPECT_EQ(TakeLog().size(), 1u);
    // The clip runs for many frames, but the missing sprite is reported once.
    EXPECT_EQ(m_console, Log({"engine.motion.Animator.sprite: no sprite \"absent\""}));
    m_console.clear();
}

TEST_F(AnimatorTest, CallsFindTheirOperation)
{
    auto inner = m_card->Add<Stage>();
    auto below = m_card->Add<Animator>();
    // Covers the ways to name a target: an operation alone, one with its component, one with a
    // node before a colon, and the animator itself. The last End is not made, because Play has
    // already left the state.
    below->SetClip(std::make_shared<const Clip>("test.xml",
                                                "<clip><state name='a'><call>Begin; Stage.End; Animator.Fly; "
                                                "x:End; Animator.Play(b); End</call></state>"
                                                "<state name='b'/></clip>"));
    Load("<state name='a'><call>Card:Note(from above)</call></state>");
    m_world.Step();
    // The card's own stage takes the calls, and "from above" arrives through the parent's clip.
    EXPECT_EQ(inner->log, Log({"begin 1", "end 1", "from above 1"}));
    EXPECT_EQ(below->CurrentState(), "b");
    EXPECT_EQ(m_console, Log({"test.xml: nobody below \"Card\" takes the call \"Animator.Fly\"",
                              "test.xml: nobody below \"Card\" takes the call \"x:End\""}));
}

TEST_F(AnimatorTest, StatesWithoutLengthTakeNoTime)
{
    Load("<state name='a'><call>Begin</call><exit to='b'/></state><state name='b'><call>End</call><exit "
         "to='c'/></state>"
         "<state name='c' length='0.1'><exit to='a'/></state>");
    m_world.Step();
    // States "a" and "b" have no length, so one step passes through both and makes both calls.
    EXPECT_EQ(TakeLog().size(), 2u);
    EXPECT_EQ(m_animator->CurrentState(), "c");
    m_world.Run(1);
    // A round takes only the 0.1 seconds of "c". One second is ten rounds of two calls each.
    EXPECT_EQ(TakeLog().size(), 20u) << "no time gets lost on the way";
    EXPECT_EQ(m_console, Log());
    // This circle takes no time at all and would never end by itself. The step has to come back
    // and leaves one complaint.
    Load("<state name='a'><exit to='b'/></state><state name='b'><exit to='a'/></state>");
    m_world.Step();
    EXPECT_EQ(m_console.size(), 1u);
}

TEST_F(AnimatorTest, ATriggerAfterTheAnimatorsActsBeforeTheFrameIsDrawn)
{
    for (const char* length : {"", " length='1' loop='true'"}) { // idle and busy
        Load("<state name='rest'" + std::string(length) +
             "/><state name='enter' on='go'><move node='Card'>0: 3 0; 1: 63 0</move></state>");
        m_card->SetAnchoredPosition({});
        m_world.Run(0.1);
        // Routines go on after the animators have had their turn in a frame, so the trigger is set
        // when this frame's animation is already done.
        const auto tell = [](Animator& animator) -> Routine {
            co_await NextFrame();
            animator.SetTrigger("go");
        };
        tell(*m_animator);
        m_world.Step();
        // The key at 0 is written in the same frame as the trigger, both when the animator had
        // nothing to do and when it was busy with a loop.
        EXPECT_EQ(m_card->AnchoredPosition(), Vector2(3, 0));
        m_world.Run(0.5);
        // Half of the way from 3 to 63 is added to the start: 3 + 30 = 33.
        EXPECT_NEAR(m_card->AnchoredPosition().x, 33, 0.1);
    }
}

TEST_F(AnimatorTest, Layers)
{
    // States outside a layer element form layer 0, and the element adds layer 1. Both run at the
    // same time, and the trigger moves only the layer that has a state waiting for it.
    Load("<state name='a' length='0.1'><call at='end'>End</call></state><layer><state name='x'/>"
         "<state name='y' on='go'><move node='Card'>0: 3 4</move></state></layer>");
    ASSERT_EQ(m_animator->LayerCount(), 2);
    m_animator->SetTrigger("go");
    m_world.Run(0.2);
    EXPECT_EQ(m_animator->CurrentState(0), "a");
    EXPECT_EQ(m_animator->CurrentState(1), "y");
    EXPECT_EQ(m_card->AnchoredPosition(), Vector2(3, 4));
    EXPECT_EQ(TakeLog().size(), 1u);
}

TEST(Clip, BrokenOnesNameTheLine)
{
    struct Case {
        std::string text;
        std::string complaint;
    };
    // Each text has one mistake, and most are placed on a second line to show that lines are
    // counted. A time after the end is reported at the line of the state and not at that of the
    // call.
    for (const auto& [text, complaint] : std::vector<Case>{
             {"<state name='a'>\n<fly/></state>", "c.xml:2: a state has no <fly>"},
             {"\n<sound/>", "c.xml:2: unknown element <sound>"},
             {"<state name='a' lenght='1'/>", "c.xml:1: <state> has no \"lenght\""},
             {"<state name='a'/>\n<state name='a'/>", "c.xml:2: there is a state \"a\" already"},
             {"<state name='a'>\n<exit to='b'/></state>", "c.xml:2: no state \"b\""},
             {"<state name='a'>\n<exit to='a' if='open'/></state>", "c.xml:2: no parameter \"open\""},
             {"<state name='a'>\n<move>0: 1</move></state>", "c.xml:2: \"1\" is not 2 numbers"},
             {"<state name='a'>\n<fill>0.2: 1; 0.1: 0</fill></state>", "c.xml:2: the keys are not in order"},
             {"<state name='a'>\n<fill>-1: 1</fill></state>", "c.xml:2: \"-1\" is no time of a state"},
             {"<state name='a' length='1'>\n<call at='2'>X</call></state>",
              "c.xml:1: something in the state comes after its end"},
             {"<state name='a' loop='true'/>", "c.xml:1: a loop needs a length"}})
        EXPECT_EQ(ErrorText([&, &text = text] { Clip("c.xml", "<clip>" + text + "</clip>"); }), complaint);
}

TEST_F(AnimatorTest, BrokenDownloadsAreLeftOut)
{
    EXPECT_TRUE(Clip::ReadDownloaded("ad", "<clip><state name='a'/></clip>"));
    // The stage sits on the parent of this animator. The call finds nobody and is reported once.
    m_card->Add<Animator>()->SetClip(
        Clip::ReadDownloaded("ad", "<clip><state name='a'><call>Begin</call></state></clip>"));
    m_world.Step();
    EXPECT_EQ(m_stage->log, Log()) << "they reach nothing above them";
    EXPECT_EQ(std::exchange(m_console, {}).size(), 1u);
    // Broken XML gives an empty result and a complaint, where the constructor would throw. The
    // next text is well formed but too long and is refused in the same way.
    EXPECT_FALSE(Clip::ReadDownloaded("ad", "<clip><state name='a'></clip>"));
    EXPECT_FALSE(Clip::ReadDownloaded("ad", "<clip>" + std::string(300'000, ' ') + "</clip>"));
    EXPECT_EQ(m_console.size(), 2u);
    EXPECT_THROW(Clip::Find("no/such"), Error);
}

}
