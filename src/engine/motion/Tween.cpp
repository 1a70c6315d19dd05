/*
 * Builds and starts tweens of object and component properties. Functions such as Move and Fade get
 * a Change from a ChangeOf overload, which settles what is read and written and which property
 * counts as taken, and wrap it in a TweenPlan with its own timeline. The setters edit that change
 * or timeline. A plan starts when it is destroyed, unless Start or a Sequence has taken its
 * timeline before.
 */
#include "engine/motion/Tween.h"

#include "engine/core/Console.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/motion/ComponentProperty.h"
#include "engine/motion/Path.h"
#include "engine/motion/Runner.h"

#include <numbers>

namespace engine::motion {

namespace {

// Local, world and anchored positions are the same property.
enum class ObjectProperty { Position, Rotation, Scale, Size };

struct Property {
    ObjectProperty kind;
    Vector3 (*read)(const SceneObject&);
    void (*write)(SceneObject&, Vector3);
};

constexpr Property localPlace{ObjectProperty::Position,
                              [](const SceneObject& o) { return o.LocalPosition(); },
                              [](SceneObject& o, Vector3 place) { o.SetLocalPosition(place); }};
constexpr Property worldPlace{ObjectProperty::Position, [](const SceneObject& o) { return o.Position(); },
                              [](SceneObject& o, Vector3 place) { o.SetPosition(place); }};
constexpr Property anchoredPlace{ObjectProperty::Position,
                                 [](const SceneObject& o) { return Vector3(o.AnchoredPosition()); },
                                 [](SceneObject& o, Vector3 place) { o.SetAnchoredPosition(place.Flat()); }};
constexpr Property rotation{ObjectProperty::Rotation, [](const SceneObject& o) { return o.LocalRotation(); },
                            [](SceneObject& o, Vector3 degrees) { o.SetLocalRotation(degrees); }};
constexpr Property scale{ObjectProperty::Scale, [](const SceneObject& o) { return o.LocalScale(); },
                         [](SceneObject& o, Vector3 scale) { o.SetLocalScale(scale); }};
constexpr Property size{ObjectProperty::Size, [](const SceneObject& o) { return Vector3(o.Size()); },
                        [](SceneObject& o, Vector3 size) { o.SetSize(size.Flat()); }};

// Fills in what the changes share and leaves read and write empty; Change::Seek does nothing
// without write. A given component becomes the target in place of the object, so the tween ends
// with that component.
Change ChangeOf(const Target& target, const Value& goal, const Timing& timing)
{
    Change change;
    change.target = change.object = target.object.Get();
    if (target.component)
        change.target = target.component.Get();
    if (change.target)
        change.life = change.target->LifeToken();
    change.goal = goal;
    change.duration = timing.seconds;
    change.ease = timing.ease;
    return change;
}

// The lambdas capture only a pointer and a number, so std::function does not allocate.
template <const Property& property>
Change ChangeOf(const Target& target, Vector3 goal, const Timing& timing)
{
    Change change = ChangeOf(target, goal, timing);
    // The object is the holder even if a component was given, so tweens started through either one
    // replace each other.
    change.holder = change.object;
    change.property = int(property.kind);
    // The pointer is not checked here. Whoever calls read or write must ask change.life first, as
    // Timeline::Seek does.
    change.read = [object = target.object.Get()] { return property.read(*object); };
    change.write = [object = target.object.Get()](const Value& value) {
        property.write(*object, value.As<Vector3>());
    };
    return change;
}

template <const Property& property>
Change ChangeOf(const Target& target, Axis axis, float goal, const Timing& timing)
{
    // The goal fills all three numbers and parts picks the one to write: for Y and 5 it is (5, 5,
    // 5), of which only y is applied. Tweens of the other axes can run beside it.
    Change change = ChangeOf<property>(target, Vector3{goal, goal, goal}, timing);
    change.parts = axis == Axis::X ? Change::X : axis == Axis::Y ? Change::Y : Change::Z;
    change.isUniform = true;
    return change;
}

Change ChangeOf(const Target& target, ComponentProperty property, const Value& goal, const Timing& timing)
{
    Change change = ChangeOf(target, goal, timing);
    if (!target.object)
        return change;
    PropertyAccess access = FindProperty(*target.object, property, target.component.Get());
    if (!access) {
        console::Warn("\"" + target.object->Name() + "\" has no " + NameOf(property) + " to change");
        // Without write the tween changes nothing, but it still takes its time and raises Done.
        return change;
    }
    // From here on the tween depends on the life of the component that was found.
    change.target = access.component.Get();
    change.life = change.target->LifeToken();
    change.holder = change.target;
    // This number may equal one of ObjectProperty. The holder, a component here and the object
    // there, keeps them apart.
    change.property = int(property);
    change.read = std::move(access.read);
    change.write = std::move(access.write);
    return change;
}

// Swings around the present value with falling height and ends at no offset. Being relative, it
// adds to what else changes the property. One vibration makes 2 swings: at time 0.25 the offset is
// the full amount, at 0.75 it is minus half the amount times the elasticity.
Change Punch(Change change, int vibrations, float elasticity)
{
    change.isRelative = true;
    change.ease = Ease::Linear;
    change.way = [amount = change.goal, swings = std::max(vibrations, 0) + 1, elasticity](const Value&,
                                                                                          double time) {
        const double place = time * swings;
        const int swing = std::min(int(place), swings - 1);
        const double height = 1 - double(swing) / swings;
        const double side = swing % 2 == 0 ? 1 : -std::clamp(elasticity, 0.f, 1.f);
        // The sine of pi is not exactly 0 in floating point, so the end is set outright.
        return amount * (time >= 1 ? 0 : height * side * std::sin((place - swing) * std::numbers::pi));
    };
    return change;
}

}

// --- Tween

bool Tween::IsRunning() const
{
    return m_timeline && m_timeline->IsRunning();
}

void Tween::Stop()
{
    if (m_timeline)
        m_timeline->Stop();
}

void Tween::Finish()
{
    if (m_timeline)
        m_timeline->Finish();
}

WaitAwaiter Tween::AwaitIn(RoutineFrame& frame) const
{
    // The copy keeps the timeline alive during the wait. Holding or stopping the tween ends the
    // wait too, as does the end of its owner.
    const auto ended = [tween = *this] { return !tween.IsRunning(); };
    return {frame, Until(ended)};
}

// --- TweenPlan

TweenPlan::TweenPlan(Change change) : m_timeline(std::make_shared<Timeline>(change.target, change.object))
{
    m_timeline->Add(std::move(change));
}

// This is what starts a plan that is written as a statement of its own.
TweenPlan::~TweenPlan()
{
    if (m_timeline)
        Start();
}

Tween TweenPlan::Start() const
{
    // Taking the timeline out makes a plan start only once: a second Start returns an empty Tween.
    // Done and the setters need a plan that still has its timeline.
    const auto timeline = std::exchange(m_timeline, nullptr);
    if (timeline) {
        const Change& change = timeline->changes.front();
        // During a delay Play writes nothing, so the From value is written here and shows while
        // the delay runs.
        if (timeline->delay > 0 && change.from && change.life.IsAlive())
            change.Write(*change.from);
        timeline->Play();
    }
    return Tween(timeline);
}

Event<>& TweenPlan::Done() const
{
    return m_timeline->Done;
}

TweenPlan&& TweenPlan::Ease(const Easing& ease) &&
{
    // The easing belongs to the change, so it goes along when the plan is put into a Sequence.
    m_timeline->changes.front().ease = ease;
    return std::move(*this);
}

TweenPlan&& TweenPlan::From(const Value& start) &&
{
    Change& change = m_timeline->changes.front();
    // A single number stands for all axes of a uniform change: Rotate(target, 45).From(90) starts
    // at (90, 90, 90), of which only z is written.
    const bool isNumber = start == Value(start.x);
    change.from = change.isUniform && isNumber ? Value(start.x, start.x, start.x) : start;
    return std::move(*this);
}

TweenPlan&& TweenPlan::Relative() &&
{
    m_timeline->changes.front().isRelative = true;
    return std::move(*this);
}

TweenPlan&& TweenPlan::Delay(double seconds) &&
{
    m_timeline->delay = seconds;
    return std::move(*this);
}

TweenPlan&& TweenPlan::Loop() &&
{
    // This makes the tween endless, so Sequence::Insert refuses the plan.
    m_timeline->repeat = Timeline::Repeat::FromStart;
    return std::move(*this);
}

TweenPlan&& TweenPlan::BackAndForth() &&
{
    m_timeline->repeat = Timeline::Repeat::BackAndForth;
    return std::move(*this);
}

// --- the animated properties

TweenPlan Move(const Target& target, Vector3 place, const Timing& timing)
{
    return TweenPlan(ChangeOf<localPlace>(target, place, timing));
}
TweenPlan Move(const Target& target, Axis axis, float place, const Timing& timing)
{
    return TweenPlan(ChangeOf<localPlace>(target, axis, place, timing));
}
TweenPlan MoveInWorld(const Target& target, Vector3 place, const Timing& timing)
{
    return TweenPlan(ChangeOf<worldPlace>(target, place, timing));
}
TweenPlan MoveInWorld(const Target& target, Axis axis, float place, const Timing& timing)
{
    return TweenPlan(ChangeOf<worldPlace>(target, axis, place, timing));
}
TweenPlan MoveAnchored(const Target& target, Vector2 place, const Timing& timing)
{
    return TweenPlan(ChangeOf<anchoredPlace>(target, Vector3(place), timing));
}
TweenPlan MoveAnchored(const Target& target, Axis axis, float place, const Timing& timing)
{
    return TweenPlan(ChangeOf<anchoredPlace>(target, axis, place, timing));
}

TweenPlan Rotate(const Target& target, Vector3 degrees, const Timing& timing)
{
    Change change = ChangeOf<rotation>(target, degrees, timing);
    // From 0 to 360 degrees the shorter way is no turn at all. A relative tween does not shorten
    // the way, so a full circle needs Relative.
    change.isTurn = true;
    return TweenPlan(std::move(change));
}
TweenPlan Rotate(const Target& target, float degrees, const Timing& timing)
{
    Change change = ChangeOf<rotation>(target, Axis::Z, degrees, timing);
    change.isTurn = true;
    return TweenPlan(std::move(change));
}
TweenPlan Scale(const Target& target, Vector3 to, const Timing& timing)
{
    return TweenPlan(ChangeOf<scale>(target, to, timing));
}
TweenPlan Scale(const Target& target, float to, const Timing& timing)
{
    Change change = ChangeOf<scale>(target, Vector3{to, to, to}, timing);
    change.isUniform = true;
    return TweenPlan(std::move(change));
}
TweenPlan Scale(const Target& target, Axis axis, float to, const Timing& timing)
{
    return TweenPlan(ChangeOf<scale>(target, axis, to, timing));
}
TweenPlan Resize(const Target& target, Vector2 to, const Timing& timing)
{
    return TweenPlan(ChangeOf<size>(target, Vector3(to), timing));
}
TweenPlan Resize(const Target& target, Axis axis, float to, const Timing& timing)
{
    return TweenPlan(ChangeOf<size>(target, axis, to, timing));
}

TweenPlan Fade(const Target& target, float alpha, const Timing& timing)
{
    return TweenPlan(ChangeOf(target, ComponentProperty::Alpha, alpha, timing));
}
TweenPlan Tint(const Target& target, Colour colour, const Timing& timing)
{
    return TweenPlan(ChangeOf(target, ComponentProperty::Colour, colour, timing));
}
TweenPlan Fill(const Target& target, float amount, const Timing& timing)
{
    return TweenPlan(ChangeOf(target, ComponentProperty::Fill, amount, timing));
}
TweenPlan Scroll(const Target& target, float position, const Timing& timing)
{
    return Scroll(target, Axis::Y, position, timing);
}
TweenPlan Scroll(const Target& target, Axis axis, float position, const Timing& timing)
{
    // These are two properties, so scrolling along one axis does not replace a tween of the other.
    return TweenPlan(ChangeOf(
        target, axis == Axis::X ? ComponentProperty::ScrollX : ComponentProperty::ScrollY, position, timing));
}

TweenPlan Count(const Owner* owner, double from, double to, const Timing& timing,
                std::function<void(double)> step)
{
    // There is no read, since from supplies the start, and no holder, so Runner::Replace ignores
    // the change and several counts can run side by side.
    Change change;
    change.target = owner;
    if (owner)
        change.life = owner->LifeToken();
    if (step)
        change.write = [step = std::move(step)](const Value& value) { step(value.x); };
    change.from = from;
    change.goal = to;
    change.duration = timing.seconds;
    change.ease = timing.ease;
    return TweenPlan(std::move(change));
}

TweenPlan PunchScale(const Target& target, Vector3 amount, const Timing& timing, int vibrations,
                     float elasticity)
{
    return TweenPlan(Punch(ChangeOf<scale>(target, amount, timing), vibrations, elasticity));
}
TweenPlan PunchTurn(const Target& target, Vector3 degrees, const Timing& timing, int vibrations,
                    float elasticity)
{
    return TweenPlan(Punch(ChangeOf<rotation>(target, degrees, timing), vibrations, elasticity));
}

TweenPlan PunchScale(const Target& target, float amount, const Timing& timing, int vibrations,
                     float elasticity)
{
    return PunchScale(target, {amount, amount, amount}, timing, vibrations, elasticity);
}
TweenPlan PunchTurn(const Target& target, float degrees, const Timing& timing, int vibrations,
                    float elasticity)
{
    return PunchTurn(target, {0, 0, degrees}, timing, vibrations, elasticity);
}

TweenPlan Follow(const Target& target, std::vector<Vector3> points, const Timing& timing, Course course)
{
    // Each section needs two control points and an end point. The start is not among the points.
    if (course == Course::Bezier && points.size() % 3 != 0)
        throw ArgumentError("a Bezier path takes its points in threes");
    Change change = ChangeOf<worldPlace>(target, {}, timing);
    // The path is built in the first call, because the start is known only once the tween begins,
    // and is kept for replays. In a relative tween the start is 0, so the points are offsets.
    change.way = [points = std::move(points), course, path = Path()](const Value& start,
                                                                     double progress) mutable {
        if (path.IsEmpty())
            path = Path(start.As<Vector3>(), points, course);
        // At limits the fraction to the path, so an ease that overshoots stays at its end.
        return path.At(progress);
    };
    return TweenPlan(std::move(change));
}

void StopAllOf(const Owner* target)
{
    // A null target would match every timeline that has no object, such as those of sequences, and
    // stop them all.
    if (target)
        Runner::Current().StopAllOf(target);
}

void StopAll()
{
    Runner::Current().StopAll();
}

void UseRealTime(bool real)
{
    // Each timeline copies this when it is made, so existing ones keep their clock.
    Runner::Current().inRealTime = real;
}

}
