/*
 * Steps a test world and checks what the tweens of the motion library do to the scene object and
 * component of the fixture. A test typically begins a tween, lets m_world run for part of its
 * duration or past its end, and reads position, scale, rotation, alpha or colour. Completions go
 * through one shared callback into m_completions, so a single number tells whether tweens ended
 * once, twice or not at all. Easing functions and curves are plain calculations, so they are
 * tested at the end without a world.
 */
#include "engine/WorldTest.h"

#include "engine/content/Assets.h"
#include "engine/motion/ComponentProperty.h"
#include "engine/motion/Sequence.h"
#include "engine/ui/CanvasGroup.h"

using namespace engine;
using motion::Ease;

namespace tweenTest {

using Log = std::vector<std::string>;

// Has animated properties, and records the calls that it gets.
class Swatch : public Component {
    COMPONENT(Swatch)

public:
    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }
    Colour GetColour() const { return colour; }
    void SetColour(const Colour& value) { colour = value; }

    void Write(std::string line) { log.push_back(std::move(line)); }
    // Given as a completion, to show that an exception there reaches neither the world nor the
    // next completion.
    void Fail() { throw Error("broken"); }
    // Waits in two ways, first for a span of time and then for the tween itself. Both results go
    // into seen, so a test has to read the first before the second overwrites it.
    Routine WaitForScale()
    {
        // The tween is not awaited. It lasts as long as the wait below, so both fall due in the
        // same step, and the scale must already be 3 when the routine goes on.
        motion::Scale(this, 3, 0.5);
        co_await Seconds(0.5);
        seen = Object()->LocalScale().x;
        co_await motion::Scale(this, 5, 0.2);
        seen = Object()->LocalScale().x;
    }

    float alpha = 1;
    Colour colour;
    Log log;
    float seen = 0;
};
REGISTER_COMPONENT(Swatch)

static const motion::PropertyBinding alpha(motion::ComponentProperty::Alpha, &Swatch::Alpha,
                                           &Swatch::SetAlpha);
// Tint is called with the object and not with the swatch, so this pair of getter and setter is its
// way to the field.
static const motion::PropertyBinding colour(motion::ComponentProperty::Colour, &Swatch::GetColour,
                                            &Swatch::SetColour);

class TweenTest : public WorldTest {
protected:
    // Steps until the clock has reached the given time. The slack is needed because added-up steps
    // may fall short of it by a rounding error, and the loop would then take one step too many.
    void RunUntil(double time)
    {
        while (Clock::Now() < time - Clock::slack)
            m_world.Step();
    }
    float X() const { return m_object->LocalPosition().x; }

    Ref<SceneObject> m_object = SceneObject::Make("a");
    // Initialised from m_object, so it has to be declared after it.
    Ref<Swatch> m_swatch = m_object->Add<Swatch>();
    int m_completions = 0;
    std::function<void()> m_complete = [this] { ++m_completions; };
};

// The value is set within the call, but the completion has to wait for the world: Then is called
// on the returned tween, so a completion fired inside Move would find nobody to tell.
TEST_F(TweenTest, WithoutTimeItIsThereAtOnceAndCompletesLater)
{
    motion::Move(m_object, {5, 6}, 0).Then(m_complete);
    EXPECT_EQ(m_object->LocalPosition(), Vector3(5, 6));
    EXPECT_EQ(m_completions, 0);
    m_world.Run(0.1);
    EXPECT_EQ(m_completions, 1);
}

TEST_F(TweenTest, AfterADelayItBeginsWhereItIs)
{
    const double start = Clock::Now();
    // Takes effect at once, so the delayed tween below finds 0 as its start and not the usual 1.
    motion::Scale(m_object, 0, 0);
    motion::Scale(m_object, 1, 0.5).Delay(0.05).Ease(Ease::OutBack).Then(m_complete);
    RunUntil(start + 0.05);
    // The delay is just over, and nothing may have moved yet.
    EXPECT_EQ(m_object->LocalScale().x, 0);
    float largest = 0;
    while (m_completions == 0) {
        m_world.Step();
        // OutBack shoots past its goal before it settles, so the largest value must exceed 1
        // although the last one is exactly 1.
        largest = std::max(largest, m_object->LocalScale().x);
    }
    // The delay of 0.05 and the duration of 0.5 add up, with no extra step between or after them.
    EXPECT_NEAR(Clock::Now(), start + 0.55, 1e-6);
    EXPECT_GT(largest, 1);
    EXPECT_EQ(m_object->LocalScale(), Vector3(1, 1, 1));
    // A further second shows that the completion does not come again.
    m_world.Run(1);
    EXPECT_EQ(m_completions, 1);
}

TEST_F(TweenTest, DyingTargetsEndItSilently)
{
    motion::Move(m_object, {9, 9}, 0.2).Then(m_complete);
    motion::Fade(m_object, 0, 0.2).Then(m_complete);
    // The callback itself checks that the swatch is alive, so a single call after the destruction
    // would fail the test.
    motion::Count(m_swatch.Get(), 0, 1, 0.2, [this](double) { ASSERT_TRUE(m_swatch); }).Then(m_complete);
    motion::Sequence sequence(m_swatch.Get());
    sequence.Pause(0.2).Call(m_complete).Then(m_complete).Play();
    m_world.Run(0.1);
    // From here on the console may hold only what the destruction and the later tweens write,
    // which must be nothing.
    m_console.clear();
    m_object->Destroy();
    EXPECT_EQ(m_console, Log());
    // A tween begun on a destroyed object is ignored quietly. Its duration of zero would otherwise
    // set the position at once and complete soon after.
    motion::Move(m_object, {9, 9}, 0).Then(m_complete);
    m_world.Run(1);
    EXPECT_EQ(m_completions, 0);
    EXPECT_EQ(m_console, Log());
    EXPECT_FALSE(sequence.IsRunning());
}

TEST_F(TweenTest, FromAStartThatHoldsDuringTheDelay)
{
    m_object->SetLocalScale({-1, 1, 1});
    // From takes effect in the call, on all axes, and replaces the mirrored scale set above. After
    // 0.2 s the delay has used 0.1 s, so half of the duration is over: 0.5 + 0.5 * 0.5 = 0.75.
    motion::Scale(m_object, 1, 0.2).From(0.5).Delay(0.1).Ease(Ease::Linear);
    EXPECT_EQ(m_object->LocalScale(), Vector3(0.5, 0.5, 0.5));
    m_world.Run(0.2);
    EXPECT_NEAR(m_object->LocalScale().y, 0.75, 1e-3);
}

TEST_F(TweenTest, TimesOfTheStyle)
{
    // The duration and the easing of "popup-in" come from the assets, so the folder has to be set
    // before the style is used.
    content::SetAssetsFolder(assetsFolder);
    motion::Tween tween = motion::Scale(m_object, 2, "popup-in");
    m_world.Run(0.4);
    // Past the goal and still running after 0.4 s, but over by 0.5 s: this pins down both the
    // easing and the duration of the style.
    EXPECT_GT(m_object->LocalScale().x, 2) << "out-back";
    EXPECT_TRUE(tween.IsRunning());
    m_world.Run(0.1);
    EXPECT_FALSE(tween.IsRunning());
    // An unknown style is an error and does not fall back to some default.
    EXPECT_THROW(motion::Scale(m_object, 2, "popup-gone"), ArgumentError);
}

TEST_F(TweenTest, TheOneBegunLaterDecides)
{
    // Called first, but its delay lets it begin after the next one, and beginning is what counts.
    // It takes X over at 0.1 s and ends at 30, while the other one would have ended at 10.
    motion::Move(m_object, motion::Axis::X, 30, 0.2).Delay(0.1).Then(m_complete);
    motion::Move(m_object, motion::Axis::X, 10, 0.3).Then(m_complete);
    motion::Move(m_object, motion::Axis::Y, 7, 0.1);
    m_world.Run(0.5);
    EXPECT_EQ(m_object->LocalPosition(), Vector3(30, 7));
    // The tween that lost its only axis still completes, so code that waits for it is not left
    // hanging.
    EXPECT_EQ(m_completions, 2);
}

// The old one would go on after the shorter new one, and have the last word.
TEST_F(TweenTest, ANewOneReplacesTheOneThatRuns)
{
    using Change = std::function<void(float value, double seconds)>;
    // Each entry pairs a call that begins a tween with one that reads the same property, so that
    // one loop can test them all.
    const std::vector<std::pair<Change, std::function<float()>>> properties{
        {[&](float value, double seconds) { motion::Scale(m_object, value, seconds); },
         [&] { return m_object->LocalScale().y; }},
        {[&](float value, double seconds) { motion::Move(m_object, {0, value}, seconds); },
         [&] { return m_object->LocalPosition().y; }},
        {[&](float value, double seconds) { motion::Rotate(m_object, value, seconds); },
         [&] { return m_object->LocalRotation().z; }},
        {[&](float value, double seconds) { motion::Fade(m_swatch, value, seconds); },
         [&] { return m_swatch->alpha; }}};
    // The first tween would end after 0.3 s at 0.2, the second ends after 0.1 + 0.1 = 0.2 s at
    // 0.5. The value is read at 0.5 s, when both would be over, so 0.5 shows that the first was
    // dropped.
    for (size_t i = 0; i < properties.size(); ++i) {
        const auto& [change, now] = properties[i];
        change(0.2F, 0.3);
        m_world.Run(0.1);
        change(0.5F, 0.1);
        m_world.Run(0.4);
        EXPECT_FLOAT_EQ(now(), 0.5F) << i;
    }

    // One axis is replaced, and the other one goes on.
    motion::Move(m_object, {10, 20}, 0.3).Then(m_complete);
    m_world.Run(0.1);
    // A different function from Move, yet it takes over the X axis, since both change the same
    // position.
    motion::MoveAnchored(m_object, motion::Axis::X, 1, 0.1);
    m_world.Run(0.4);
    EXPECT_EQ(m_object->LocalPosition(), Vector3(1, 20));
    EXPECT_EQ(m_completions, 1);
}

TEST_F(TweenTest, RelativeOnesAddUp)
{
    m_object->SetLocalPosition({1, 0});
    // Relative tweens add their share and do not replace each other: 1 + 100 + 10 = 111 for X, and
    // 50 from the second one alone for Y.
    motion::Move(m_object, {100, 0}, 0.3).Relative();
    m_world.Run(0.1);
    motion::Move(m_object, {10, 50}, 0.3).Relative().Ease(Ease::OutBounce);
    motion::PunchScale(m_object, 1, 0.3);
    m_world.Run(0.1);
    // Begun while the first punch still swings. Each has to take back just what it added, or the
    // scale would not return to 1.
    motion::PunchScale(m_object, 1, 0.3);
    m_world.Run(0.5);
    EXPECT_NEAR(X(), 111, 1e-4);
    EXPECT_NEAR(m_object->LocalPosition().y, 50, 1e-4);
    EXPECT_NEAR(m_object->LocalScale().x, 1, 1e-6);
}

TEST_F(TweenTest, TurnsTheShortWay)
{
    // From 350 to 10 the short way is 20 degrees forward through 360, not 340 back, so the middle
    // is 360.
    m_object->SetLocalRotation({0, 0, 350});
    motion::Rotate(m_object, 10, 0.2).Ease(Ease::Linear);
    m_world.Run(0.1);
    EXPECT_NEAR(m_object->LocalRotation().z, 360, 1e-3);
    m_world.Run(0.2);
    // The end is the goal as it was given, 10, and not the 370 that the turn has counted up to.
    EXPECT_EQ(m_object->LocalRotation().z, 10);
    // A relative turn is not shortened, or two full turns would be none at all. Half of 720 added
    // to 10 gives 370.
    motion::Rotate(m_object, 720, 0.2).Relative().Ease(Ease::Linear);
    m_world.Run(0.1);
    EXPECT_NEAR(m_object->LocalRotation().z, 370, 1e-3);
}

TEST_F(TweenTest, StopAndFinish)
{
    motion::Tween stopped = motion::Move(m_object, {10, 0}, 1).Ease(Ease::Linear).Then(m_complete);
    motion::Tween finished = motion::Scale(m_object, 3, 1).Then(m_complete);
    m_world.Run(0.5);
    // Stop leaves the target where it is and calls no completion; Finish jumps to the goal and
    // completes within the call. The second Finish must do nothing, so the count stays at 1.
    stopped.Stop();
    finished.Finish();
    finished.Finish();
    EXPECT_EQ(m_completions, 1);
    m_world.Run(1);
    EXPECT_EQ(m_completions, 1);
    // At 10 units a second, the tolerance of 0.2 stands for 0.02 s of running time.
    EXPECT_NEAR(X(), 5, 0.2);
    EXPECT_EQ(m_object->LocalScale().x, 3);

    motion::Fade(m_object, 0, 1).Then(m_complete);
    motion::Sequence(m_swatch.Get())
        .Append(motion::Move(SceneObject::Make("other"), {1, 0}, 0.2))
        .Join(motion::Move(m_object, {1, 0}, 0.2))
        .Then(m_complete)
        .Play();
    // Ends the fade and the part of the sequence that moves m_object. The sequence was made with a
    // component of that same object, but it goes on with its other part and completes, which makes
    // the count 2.
    motion::StopAllOf(m_object.Get());
    m_world.Run(2);
    EXPECT_EQ(m_swatch->alpha, 1);
    EXPECT_EQ(m_completions, 2) << "the sequence goes on without the part";
    EXPECT_NEAR(X(), 5, 0.2);
}

TEST_F(TweenTest, LooksAndNumbers)
{
    // With a group on the object, fading the object changes the group and leaves the swatch's
    // alpha to the tween that names the swatch.
    auto group = m_object->Add<ui::CanvasGroup>();
    std::vector<double> counted;
    motion::Fade(m_object, 0, 0.1).Then(m_complete);
    motion::Fade(m_swatch, 0.5, 0.1);
    motion::Tint(m_object, {0.5, 0, 0, 1}, 0.1);
    // Nothing here can be filled. That is logged once, and the tween still runs for its time and
    // completes, so whatever waits for it goes on.
    motion::Fill(m_object, 1, 0.1).Then(m_complete);
    // The goal is 2^53 - 1, the largest whole number below which a double has no gaps. A detour
    // through float would round it, and the exact comparison below would fail.
    motion::Count(m_swatch.Get(), 100, 9'007'199'254'740'991, 0.1, [&](double n) { counted.push_back(n); });
    EXPECT_EQ(m_console, Log(1, "\"a\" has no Fill to change"));
    m_world.Run(0.2);
    EXPECT_EQ(group->Alpha(), 0) << "with all that stands below";
    EXPECT_EQ(m_swatch->alpha, 0.5);
    EXPECT_EQ(m_swatch->colour, Colour({0.5, 0, 0, 1}));
    EXPECT_EQ(m_completions, 2) << "what cannot be changed still takes its time";
    EXPECT_EQ(counted.front(), 100);
    EXPECT_EQ(counted.back(), 9'007'199'254'740'991);
    // An exact number of calls, the one with the starting value included. It depends on the step
    // length of the test world.
    EXPECT_EQ(counted.size(), 7u);
}

TEST_F(TweenTest, RealTimeIgnoresTheGamesSpeed)
{
    Clock::SetTimeScale(0);
    // The switch counts at the moment a tween is made. The move keeps real time after it is turned
    // off again, while the scale follows the game's clock, which stands still.
    motion::UseRealTime(true);
    motion::Move(m_object, {4, 0}, 0.2);
    motion::UseRealTime(false);
    motion::Scale(m_object, 4, 0.2);
    m_world.Run(0.3);
    EXPECT_EQ(X(), 4);
    EXPECT_EQ(m_object->LocalScale().x, 1);
}

TEST_F(TweenTest, RoutinesFindTheTargetOnItsGoal)
{
    m_swatch->WaitForScale();
    m_world.Run(0.5);
    EXPECT_EQ(m_swatch->seen, 3);
    m_world.Run(0.2);
    EXPECT_EQ(m_swatch->seen, 5);
}

TEST_F(TweenTest, HiddenTargetsMoveOn)
{
    m_object->SetActive(false);
    // Tweens are not tied to the object being active, so something hidden is at its goal when it
    // is shown again.
    motion::Move(m_object, {4, 0}, 0.2);
    m_world.Run(0.2);
    EXPECT_EQ(X(), 4);
}

TEST_F(TweenTest, AFailingCallStopsNothing)
{
    // Throws for each value it gets, and still runs to its end and completes.
    motion::Count(m_swatch.Get(), 0, 1, 0.1, [](double) { throw Error("broken"); }).Then(m_complete);
    // The first of two completions throws, and the second has to be called all the same. Together
    // with the count above that makes 2.
    motion::Move(m_object, {4, 0}, 0.1).Then(m_swatch.Get(), &Swatch::Fail).Then(m_complete);
    m_world.Run(0.2);
    EXPECT_EQ(m_completions, 2);
    EXPECT_EQ(X(), 4);
    EXPECT_TRUE(Logged("tweenTest.Swatch.tween: broken"));
}

TEST_F(TweenTest, CallsMayTurnEverythingRound)
{
    motion::Tween tween;
    tween = motion::Move(m_object, {4, 0}, 0.1).Then([&] {
        // Replaces the handle of the tween whose completion is just running. The new move takes no
        // time, so it sets X to 8 at once and leaves only its completion pending.
        tween = motion::Move(m_object, {8, 0}, 0).Then(m_complete);
    });
    motion::Count(m_swatch.Get(), 0, 1, 0.1, [&](double n) {
        if (n == 1)
            motion::StopAll();
    }).Then(m_complete);
    m_world.Run(0.1);
    EXPECT_EQ(X(), 8);
    EXPECT_EQ(m_completions, 0);
    m_world.Run(0.1);
    EXPECT_EQ(m_completions, 0) << "stopped before its completion came";
}

TEST_F(TweenTest, Punches)
{
    // How often it passes the middle, and how far it swings to the other side.
    for (auto [vibrations, elasticity, crossings, lowest] :
         {std::tuple(0, 1.f, 0, 0.f), std::tuple(1, 1.f, 1, -5.f), std::tuple(3, 0.5f, 3, -3.75f),
          std::tuple(3, 0.f, 0, 0.f)}) {
        // A punch swings out to 10 degrees and back to where it was. More vibrations mean more
        // passes through the middle, and an elasticity of 0 keeps it on one side.
        motion::PunchTurn(m_object, 10, 2, vibrations, elasticity);
        float least = 0, most = 0, before = 0;
        int crossed = 0;
        for (int i = 0; i < 119; ++i) {
            m_world.Step();
            const float now = m_object->LocalRotation().z;
            crossed += before * now < 0;
            // Values next to zero are not kept, so that a sample on the middle does not hide a
            // crossing: with 0.5, 0, -0.5 the last one is compared with 0.5 and counts.
            before = std::abs(now) > 1e-3 ? now : before;
            least = std::min(least, now);
            most = std::max(most, now);
        }
        EXPECT_EQ(crossed, crossings);
        EXPECT_NEAR(most, 10, 0.1);
        EXPECT_NEAR(least, lowest, 0.1);
        m_world.Run(0.1);
        // Exactly zero, so that repeated punches leave nothing behind.
        EXPECT_EQ(m_object->LocalRotation(), Vector3());
    }
}

TEST_F(TweenTest, Paths)
{
    // Returns the place after half of the time and checks on the way that the path ends exactly on
    // its last point. The easing is linear, so half of the time is half of the way.
    const auto middle = [&](std::vector<Vector3> points, motion::Course course) {
        // The path begins where the object stands, so the points do not include the start.
        m_object->SetPosition({});
        const Vector3 end = points.back();
        motion::Follow(m_object, points, 1, course).Ease(Ease::Linear);
        m_world.Run(0.5);
        const Vector3 place = m_object->Position();
        m_world.Run(0.6);
        EXPECT_EQ(m_object->Position(), end);
        return place;
    };
    // By length, not by points: the middle of 10 + 30 units lies on the second part.
    const Vector3 straight = middle({{10, 0}, {10, 30}}, motion::Course::Straight);
    // Half of 40 units is 20: 10 to the right and then 10 up.
    EXPECT_NEAR(straight.x, 10, 0.01);
    EXPECT_NEAR(straight.y, 10, 0.01);
    // The path from 0 over (50, 50) to (100, 0) is symmetric, so it passes the point in the middle
    // at half time.
    const Vector3 smooth = middle({{50, 50}, {100, 0}}, motion::Course::Smooth);
    EXPECT_NEAR(smooth.x, 50, 0.01);
    EXPECT_NEAR(smooth.y, 50, 0.01);
    const Vector3 bezier = middle({{0, 40, 8}, {100, 40, 8}, {100, 0}}, motion::Course::Bezier);
    // A cubic curve weighs its four points 1, 3, 3 and 1 eighths at the middle: y = (3 * 40 + 3 *
    // 40) / 8 = 30, and z = (3 * 8 + 3 * 8) / 8 = 6.
    EXPECT_NEAR(bezier.y, 30, 0.01);
    EXPECT_NEAR(bezier.z, 6, 0.01);
    // A curve takes two control points and an end, so a single point is refused.
    EXPECT_THROW(motion::Follow(m_object, {{1, 1}}, 1, motion::Course::Bezier), ArgumentError);
}

TEST(Ease, AllGoFromZeroToOne)
{
    // Goes through the names of the enum, so an ease that is added there is tested too.
    for (const auto& [name, value] : NamesOf(Ease()).Entries()) {
        const auto ease = Ease(value);
        EXPECT_EQ(motion::At(ease, 0), 0) << name;
        EXPECT_EQ(motion::At(ease, 1), 1) << name;
        // Close to the ends there must be no jump. The circular ones are steep on one side, so
        // they get more room: OutCirc at 0.001 is already about 0.045.
        EXPECT_NEAR(motion::At(ease, 0.001), 0, 0.02 + (ease == Ease::OutCirc) * 0.05) << name;
        EXPECT_NEAR(motion::At(ease, 0.999), 1, 0.02 + (ease == Ease::InCirc) * 0.05) << name;
    }
    struct Case {
        Ease ease;
        double time;
        double value;
    };
    // One known value for each shape, such as 1 - 0.5^2 = 0.75 for OutQuad and 4 * 0.25^3 = 0.0625
    // for InOutCubic. InBack is below zero because it first draws back.
    for (auto [ease, time, value] : std::vector<Case>{{Ease::InSine, 0.5, 0.292893},
                                                      {Ease::OutQuad, 0.5, 0.75},
                                                      {Ease::InOutCubic, 0.25, 0.0625},
                                                      {Ease::InQuart, 0.5, 0.0625},
                                                      {Ease::OutQuint, 0.5, 0.96875},
                                                      {Ease::InExpo, 0.5, 0.03125},
                                                      {Ease::OutCirc, 0.5, 0.866025},
                                                      {Ease::InBack, 0.5, -0.0876975},
                                                      {Ease::OutBounce, 0.5, 0.765625},
                                                      {Ease::InOutBounce, 0.75, 0.8828125}})
        EXPECT_NEAR(motion::At(ease, time), value, 1e-5) << NameOf(ease);
}

TEST(Curve, SmoothThroughItsKeys)
{
    using motion::Curve;
    // A curve without keys gives back the time itself.
    EXPECT_EQ(Curve().At(0.3), 0.3);
    const auto read = [](std::string text) {
        FieldSource source;
        source.text = std::move(text);
        return FieldKind<Curve>::Read(source);
    };
    // Each key is a time and a value, and they may come in any order. Before the first key and
    // after the last one the curve keeps their values, 0 and 0.5 here.
    const Curve curve = read("1 0.5; 0 0; 0.4 1.2");
    for (auto [time, value] : {std::pair(-1.0, 0.0), {0, 0}, {0.4, 1.2}, {1, 0.5}, {2, 0.5}})
        EXPECT_NEAR(curve.At(time), value, 1e-6);
    double before = 0;
    for (double time = 0; time <= 0.4; time += 0.01) {
        // Smoothing must not swing beyond the keys: between 0 and 0.4 the curve only rises, and it
        // does not pass 1.2 although it turns there.
        EXPECT_GE(curve.At(time), before);
        EXPECT_LE(curve.At(time), 1.2001);
        before = curve.At(time);
    }
    // The second key lacks its value.
    EXPECT_THROW(read("0 0; 1"), Error);
}

}
