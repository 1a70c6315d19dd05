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
    std::function<void()> onTurn;
};
REGISTER_COMPONENT(Stage, Begin, End, Turn, Note)

static const motion::PropertyBinding alpha(motion::ComponentProperty::Alpha, &Stage::Alpha, &Stage::SetAlpha);
class AnimatorTest : public WorldTest {
protected:
    void Load(std::string_view text)
    {
        animator->SetClip(std::make_shared<const Clip>("test.xml", "<clip>" + std::string(text) + "</clip>"));
    }
    Log TakeLog() { return std::exchange(stage->log, {}); }

    Ref<SceneObject> object = SceneObject::Make("object");
    Ref<SceneObject> card = SceneObject::Make("Card", object.Get());
    Ref<Stage> stage = object->Add<Stage>();
    Ref<Animator> animator = object->Add<Animator>();
};

TEST_F(AnimatorTest, CallsOnceWhateverTheSpeed)
{
    for (double speed : {1, 2, 600}) {
        Load("<state name='idle'/><state name='run' length='1'><call at='0'>Begin</call>"
             "<call at='0.5'>Note(half); Turn</call><call at='end'>End</call></state>");
        animator->SetSpeed(speed);
        animator->Play("run");
        EXPECT_EQ(animator->CurrentState(), "run");
        EXPECT_EQ(TakeLog(), Log());
        world.Step();
        const int start = int(Clock::Frame()) - 1;
        world.Run(1.5);
        const auto at = [&](double seconds) {
            return " " + std::to_string(start + int(std::ceil(seconds * 60 / speed)));
        };
        EXPECT_EQ(TakeLog(), Log({"begin" + at(0.001), "half" + at(0.5), "turn" + at(0.5), "end" + at(1)}));
    }
}

TEST_F(AnimatorTest, TracksWriteWhileTimeMoves)
{
    content::SetAssetsFolder(AssetsFolder);
    const auto image = card->Add<ui::Image>();
    card->SetAnchoredPosition({10, 0});
    Load("<state name='run'>"
         "<move node='Card'>0.1: 20 0; 0.2: 40 0 out-quad</move>"
         "<turn node='Card'>0: 0; 0.1: 90</turn><scale node='Card'>0: 2</scale>"
         "<alpha>0.2: 0</alpha><sprite node='Card'>0: card/2S; 0.1: card/3S</sprite><active node='Card'>0.2: "
         "false</active>"
         "<enabled component='Stage'>0.1: false</enabled></state>");
    EXPECT_EQ(card->LocalScale().x, 2) << "the first keys hold at once";
    const auto run = [&](int frames, float x, float turn, float alpha) {
        world.Run(frames * Clock::Step);
        EXPECT_NEAR(card->AnchoredPosition().x, x, 1e-3);
        EXPECT_NEAR(card->LocalRotation().z, turn, 1e-3);
        EXPECT_NEAR(stage->alpha, alpha, 1e-3);
    };
    run(3, 15, 45, 0.75);
    card->SetLocalScale(5);
    EXPECT_EQ(image->Sprite()->Name(), "card/2S");
    run(3, 20, 90, 0.5);
    EXPECT_EQ(image->Sprite()->Name(), "card/3S");
    EXPECT_FALSE(stage->IsEnabled());
    EXPECT_TRUE(card->IsActive());
    run(3, 35, 90, 0.25);
    run(3, 40, 90, 0);
    EXPECT_FALSE(card->IsActive());
    EXPECT_EQ(card->LocalScale().x, 5) << "free for code after its last key";
    card->SetAnchoredPosition({7, 7});
    run(3, 7, 90, 0);
}

TEST_F(AnimatorTest, SlowTracksMoveInSteps)
{
    Load("<state name='run'><alpha steps='10'>0: 1; 0.5: 0</alpha></state>");
    std::set<float> values;
    for (int frame = 0; frame < 25; ++frame) {
        world.Step();
        values.insert(stage->alpha);
        EXPECT_NEAR(stage->alpha, 1 - 2 * Clock::Now(), 0.2 + 1e-3) << "is at most one step late";
    }
    EXPECT_LE(values.size(), 6U);
    world.Run(0.1);
    EXPECT_EQ(stage->alpha, 0);
}

TEST_F(AnimatorTest, TriggersWaitAndAreUsedOnce)
{
    Load("<trigger name='never'/><state name='a' length='0.1'><exit to='b' on='go' at='end'/></state>"
         "<state name='b' length='0.1'><exit to='a'/></state><state name='any' on='jump'/>");
    animator->SetTrigger("go");
    world.Step();
    EXPECT_EQ(animator->CurrentState(), "a");
    world.Run(0.1);
    EXPECT_EQ(animator->CurrentState(), "b");
    world.Run(0.1);
    EXPECT_EQ(animator->CurrentState(), "a") << "the way without a condition is taken at the end";
    world.Run(0.5);
    EXPECT_EQ(animator->CurrentState(), "a");

    animator->SetTrigger("go");
    animator->ResetTrigger("go");
    world.Run(0.2);
    EXPECT_EQ(animator->CurrentState(), "a");
    animator->SetTrigger("jump");
    EXPECT_EQ(animator->CurrentState(), "a");
    world.Step();
    EXPECT_EQ(animator->CurrentState(), "any");

    EXPECT_EQ(console, Log());
    animator->SetTrigger("gone");
    animator->SetFlag("go", true);
    animator->Play("nowhere");
    EXPECT_EQ(console, Log({"\"object\" has no Trigger \"gone\"", "\"object\" has no Flag \"go\"",
                            "\"object\" has no state \"nowhere\""}));
    EXPECT_TRUE(Has(animator, "never", ParameterKind::Trigger));
    EXPECT_FALSE(Has(animator, "never", ParameterKind::Flag));
    EXPECT_FALSE(Has(Ref<Animator>(), "never", ParameterKind::Trigger));
}

TEST_F(AnimatorTest, Conditions)
{
    Load("<flag name='open' value='true'/><whole name='kind'/><number name='score'/>"
         "<state name='start'><exit to='shut' if='not open'/><exit to='two' if='open; kind is 2'/>"
         "<exit to='good' if='score above 0.5'/></state>"
         "<state name='shut'/><state name='two'/><state name='good'/>");
    struct Case {
        std::function<void()> set;
        std::string state;
    };
    for (const auto& [set, state] : std::vector<Case>{{[&] {}, "start"},
                                                      {[&] { animator->SetFlag("open", false); }, "shut"},
                                                      {[&] { animator->SetWhole("kind", 2); }, "two"},
                                                      {[&] { animator->SetNumber("score", 0.5); }, "start"},
                                                      {[&] { animator->SetNumber("score", 0.6); }, "good"}}) {
        animator->Restart();
        EXPECT_EQ(animator->Parameter("open"), 1);
        set();
        world.Run(0.1);
        EXPECT_EQ(animator->CurrentState(), state);
    }
}

TEST_F(AnimatorTest, TimeInPasses)
{
    EXPECT_EQ(animator->Time(), 1) << "without states";
    Load("<state name='once' length='0.5'/><state name='loop' length='0.5' loop='true'/><state "
         "name='still'/>");
    for (const std::string state : {"once", "loop"}) {
        animator->Play(state, 0, 0.5);
        EXPECT_EQ(animator->Time(), 0.5);
        world.Run(0.25);
        EXPECT_NEAR(animator->Time(), 1, 1e-6);
        world.Run(0.75);
        EXPECT_NEAR(animator->Time(), 2.5, 1e-6);
        animator->Play(state);
        EXPECT_NEAR(animator->Time(), 2.5, 1e-6) << "it goes on";
        animator->SetSpeed(0);
        world.Run(0.5);
        EXPECT_NEAR(animator->Time(), 2.5, 1e-6);
        animator->SetSpeed(2);
        world.Run(0.5);
        EXPECT_NEAR(animator->Time(), 4.5, 1e-6);
        animator->SetSpeed(1);
    }
    animator->Play("still");
    EXPECT_EQ(animator->Time(), 1);
    world.Run(0.1);
    EXPECT_GT(animator->Time(), 1);
    EXPECT_EQ(animator->States(), Log({"once", "loop", "still"}));
    EXPECT_EQ(animator->States(7), Log());
}

TEST_F(AnimatorTest, HidingGoesBackToTheStart)
{
    const std::string clip =
        "<flag name='f'/><state name='a'/><state name='b' length='1'><call at='0.5'>End</call></state>";
    for (bool keeps : {false, true}) {
        Load(clip);
        animator->keepState = keeps;
        animator->SetFlag("f", true);
        animator->Play("b");
        world.Run(0.25);
        animator->SetEnabled(false);
        world.Run(1);
        animator->SetEnabled(true);
        EXPECT_NEAR(animator->Time(), 0.25, 0.02) << "switched off it only holds";
        object->SetActive(false);
        world.Run(1);
        object->SetActive(true);
        EXPECT_EQ(animator->CurrentState(), keeps ? "b" : "a");
        EXPECT_EQ(animator->Parameter("f"), keeps);
        world.Run(0.5);
        EXPECT_EQ(TakeLog().size(), keeps ? 1u : 0u);
    }
    object->SetActive(false);
    animator->Play("b");
    object->SetActive(true);
    EXPECT_EQ(animator->CurrentState(), "b") << "what was asked for meanwhile holds";
}

TEST_F(AnimatorTest, CanForgetItsStateWhenDisabled)
{
    Load("<state name='a'/><state name='b' length='1'><call at='0.5'>End</call></state>");
    animator->resetWhenDisabled = true;
    animator->Play("b");
    world.Run(0.25);
    animator->SetEnabled(false);
    animator->SetEnabled(true);
    world.Run(1);
    EXPECT_EQ(animator->CurrentState(), "a");
    EXPECT_TRUE(TakeLog().empty());
}

TEST_F(AnimatorTest, CallsMayChangeAnything)
{
    Load("<state name='a' length='0.1'><call at='0.05'>Turn</call><call at='0.05'>Begin</call>"
         "<call at='end'>End</call></state><state name='b' length='0.1'><call at='end'>End</call></state>");
    const auto restart = [&](std::function<void()> onTurn) {
        stage->onTurn = std::move(onTurn);
        animator->Play("a", 0);
        world.Run(0.5);
        return TakeLog().size();
    };
    EXPECT_EQ(restart({}), 3u);
    EXPECT_EQ(restart([&] { animator->Play("b"); }), 2u) << "calls not reached are dropped";
    EXPECT_EQ(restart([&] { animator->SetEnabled(false); }), 1u);
    animator->SetEnabled(true);
    world.Run(0.5);
    EXPECT_EQ(TakeLog().size(), 2u);
    EXPECT_EQ(restart([&] { object->SetActive(false); }), 1u);
    object->SetActive(true);
    EXPECT_EQ(restart([&] { animator->SetClip(nullptr); }), 1u);
    EXPECT_EQ(animator->Time(), 1);
    Load("<state name='a'><call>Turn; Begin</call></state>");
    auto log = std::make_shared<Log>();
    stage->onTurn = [&] { object->Destroy(); };
    world.Run(0.1);
    EXPECT_FALSE(animator);
    EXPECT_EQ(console, Log());
}

TEST_F(AnimatorTest, CallsFindTheirOperation)
{
    auto inner = card->Add<Stage>();
    auto below = card->Add<Animator>();
    below->SetClip(std::make_shared<const Clip>("test.xml",
                                                "<clip><state name='a'><call>Begin; Stage.End; Animator.Fly; "
                                                "x:End; Animator.Play(b); End</call></state>"
                                                "<state name='b'/></clip>"));
    Load("<state name='a'><call>Card:Note(from above)</call></state>");
    world.Step();
    EXPECT_EQ(inner->log, Log({"begin 1", "end 1", "from above 1"}));
    EXPECT_EQ(below->CurrentState(), "b");
    EXPECT_EQ(console, Log({"test.xml: nobody below \"Card\" takes the call \"Animator.Fly\"",
                            "test.xml: nobody below \"Card\" takes the call \"x:End\""}));
}

TEST_F(AnimatorTest, StatesWithoutLengthTakeNoTime)
{
    Load("<state name='a'><call>Begin</call><exit to='b'/></state><state name='b'><call>End</call><exit "
         "to='c'/></state>"
         "<state name='c' length='0.1'><exit to='a'/></state>");
    world.Step();
    EXPECT_EQ(TakeLog().size(), 2u);
    EXPECT_EQ(animator->CurrentState(), "c");
    world.Run(1);
    EXPECT_EQ(TakeLog().size(), 20u) << "no time gets lost on the way";
    EXPECT_EQ(console, Log());
    Load("<state name='a'><exit to='b'/></state><state name='b'><exit to='a'/></state>");
    world.Step();
    EXPECT_EQ(console.size(), 1u);
}

TEST_F(AnimatorTest, Layers)
{
    Load("<state name='a' length='0.1'><call at='end'>End</call></state><layer><state name='x'/>"
         "<state name='y' on='go'><move node='Card'>0: 3 4</move></state></layer>");
    ASSERT_EQ(animator->LayerCount(), 2);
    animator->SetTrigger("go");
    world.Run(0.2);
    EXPECT_EQ(animator->CurrentState(0), "a");
    EXPECT_EQ(animator->CurrentState(1), "y");
    EXPECT_EQ(card->AnchoredPosition(), Vector2(3, 4));
    EXPECT_EQ(TakeLog().size(), 1u);
}

TEST(Clip, BrokenOnesNameTheLine)
{
    struct Case {
        std::string text;
        std::string complaint;
    };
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
    card->Add<Animator>()->SetClip(
        Clip::ReadDownloaded("ad", "<clip><state name='a'><call>Begin</call></state></clip>"));
    world.Step();
    EXPECT_EQ(stage->log, Log()) << "they reach nothing above them";
    EXPECT_EQ(std::exchange(console, {}).size(), 1u);
    EXPECT_FALSE(Clip::ReadDownloaded("ad", "<clip><state name='a'></clip>"));
    EXPECT_FALSE(Clip::ReadDownloaded("ad", "<clip>" + std::string(300'000, ' ') + "</clip>"));
    EXPECT_EQ(console.size(), 2u);
    EXPECT_THROW(Clip::Find("no/such"), Error);
}

}
