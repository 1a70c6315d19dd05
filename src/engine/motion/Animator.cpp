/*
 * Runs the layers of a clip, each of which is in one state at a time. Waking puts the animator on
 * the frame's list. A step then advances the layers, writes the tracks' values to the nodes, makes
 * the calls that are due and follows exits whose conditions hold. The layers share one set of
 * parameters. A call or a switched node can play another state, stop the animator or swap the clip
 * in the middle of a step, so the loops compare a layer's turn number before they go on.
 */
#include "engine/motion/Animator.h"

#include "engine/core/Clock.h"
#include "engine/core/Console.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/motion/AwakeList.h"
#include "engine/scene/CallChain.h"
#include "engine/scene/DownloadableClasses.h"
#include "engine/scene/Members.h"

namespace engine::motion {

REGISTER_COMPONENT(Animator, m_clip, keepState, resetWhenDisabled, m_speed, m_realTime, SetTrigger,
                   ResetTrigger, Play)

namespace {

using Property = Clip::Property;

bool IsSwitch(Property property)
{
    return property == Property::Sprite || property == Property::Active || property == Property::Enabled;
}

std::optional<ComponentProperty> ComponentPropertyOf(Property property)
{
    switch (property) {
    case Property::Alpha:
        return ComponentProperty::Alpha;
    case Property::Colour:
        return ComponentProperty::Colour;
    case Property::Fill:
        return ComponentProperty::Fill;
    default:
        return std::nullopt;
    }
}

void WriteSwitch(SceneObject& object, const Clip::Track& track, const Clip::Key& key)
{
    const CallChain chain; // Showing a node starts the animators below it.
    if (!chain.MayContinue())
        return;
    if (track.property == Property::Active)
        return object.SetActive(key.value.x != 0);
    if (track.property == Property::Sprite) {
        // The rest of the clip plays even if this sprite is unknown: others wait for its calls.
        Guarded(&typeid(Animator), "sprite", [&] {
            if (!ChangeSprite(object, key.text))
                console::Warn("\"" + object.Name() + "\" has no sprite to change");
        });
        return;
    }
    for (const auto& component : object.ComponentList())
        if (component->Class().IsCalled(track.component))
            return component->SetEnabled(key.value.x != 0);
    console::Warn("\"" + object.Name() + "\" has no " + track.component + " to switch");
}

}

// --- queries and commands

void Animator::SetClip(ClipPointer clip)
{
    m_clip = std::move(clip);
    OnFieldsSet();
    if (IsRunning())
        OnEnabled();
}

void Animator::OnFieldsSet()
{
    // A step may still be working on an old layer through its own copy of the pointer. The new
    // turn number tells it to stop.
    for (const auto& layer : m_layers)
        ++layer->turn;
    m_layers.clear();
    if (m_clip) {
        // The pointer shares ownership of the clip but points at the states of one layer. Empty
        // layers are left out, so State() is valid from the start, with index 0.
        for (const auto& states : m_clip->layers)
            if (!states.empty())
                m_layers.push_back(std::make_shared<Layer>(Layer{{m_clip, &states}}));
    }
    GoToStart();
}

void Animator::Play(const std::string& state)
{
    for (int i = 0; i < LayerCount(); ++i) {
        if (HasState(state, i)) {
            // Before a layer is entered, CurrentState already names its first state. Comparing
            // names alone would skip a state that has not begun.
            if (!m_layers[size_t(i)]->entered || CurrentState(i) != state)
                Play(state, i);
            return;
        }
    }
    console::Warn("\"" + Object()->Name() + "\" has no state \"" + state + "\"");
}

void Animator::Play(std::string_view state, int layer, double time)
{
    if (!HasState(state, layer))
        return console::Warn("\"" + Object()->Name() + "\" has no state \"" + std::string(state) + "\"");
    const auto played = m_layers[size_t(layer)];
    const auto& states = *played->states;
    const size_t index = size_t(std::ranges::find(states, state, &Clip::State::name) - states.begin());
    // The time is given in passes: 0.5 in a state of 2 seconds starts at 1 second. Calls that are
    // due are left to the next step.
    Enter(*played, index, time * states[index].length);
    Write(*played);
    Wake();
}

void Animator::Set(std::string_view name, ParameterKind kind, double value)
{
    if (!Has(name, kind)) {
        return console::Warn("\"" + Object()->Name() + "\" has no " + NameOf(kind) + " \"" +
                             std::string(name) + "\"");
    }
    const auto& known = m_clip->parameters;
    double& parameter =
        m_parameters[size_t(std::ranges::find(known, name, &Clip::Parameter::name) - known.begin())];
    if (parameter == value)
        return;
    parameter = value;
    Wake();
}

double Animator::Parameter(std::string_view name) const
{
    for (size_t i = 0; i < m_parameters.size(); ++i)
        if (m_clip->parameters[i].name == name)
            return m_parameters[i];
    return 0;
}

bool Animator::Has(std::string_view name, ParameterKind kind) const
{
    return m_clip && std::ranges::any_of(m_clip->parameters, [&](const Clip::Parameter& parameter) {
               return parameter.name == name && parameter.kind == kind;
           });
}

const Animator::Layer* Animator::At(int layer) const
{
    return layer >= 0 && layer < LayerCount() ? m_layers[size_t(layer)].get() : nullptr;
}

std::vector<std::string> Animator::States(int layer) const
{
    std::vector<std::string> names;
    if (const Layer* asked = At(layer))
        for (const Clip::State& state : *asked->states)
            names.push_back(state.name);
    return names;
}

bool Animator::HasState(std::string_view state, int layer) const
{
    const Layer* asked = At(layer);
    return asked && std::ranges::find(*asked->states, state, &Clip::State::name) != asked->states->end();
}

std::string Animator::CurrentState(int layer) const
{
    const Layer* asked = At(layer);
    return asked ? asked->State().name : "";
}

double Animator::Length(int layer) const
{
    const Layer* asked = At(layer);
    return asked ? asked->State().length : 0;
}

// Brings a resting layer up to date first, unless the animator is stopped. After two passes and
// 0.5 seconds of a 2-second loop the result is 2.25. A state without length gives 1 plus its
// seconds.
double Animator::Time(int layer)
{
    if (!At(layer))
        return 1;
    Layer& asked = *m_layers[size_t(layer)];
    if (IsRunning())
        PassRest(asked);
    const double length = asked.State().length;
    return length > 0 ? asked.passes + asked.time / length : 1 + asked.time;
}

void Animator::SetSpeed(double speed)
{
    // The rest so far is counted at the old speed. Clearing the flag matters after a speed of 0,
    // because PassRest would only move the time on, without writing tracks or making calls.
    for (const auto& layer : m_layers) {
        if (IsRunning())
            PassRest(*layer);
        layer->resting = false;
    }
    m_speed = std::max(speed, 0.0);
    Wake();
}

void Animator::SetRealTime(bool real)
{
    // Rest is settled on the old clock first. Each layer then takes a reading of the new one, or
    // the gap between the two clocks would count as time that has passed.
    for (const auto& layer : m_layers)
        if (IsRunning())
            PassRest(*layer);
    m_realTime = real;
    for (const auto& layer : m_layers)
        layer->clock = Now();
}

void Animator::Restart()
{
    GoToStart();
    if (IsRunning())
        OnEnabled();
}

// --- shown and hidden

void Animator::GoToStart()
{
    m_parameters.clear();
    if (m_clip)
        for (const Clip::Parameter& parameter : m_clip->parameters)
            m_parameters.push_back(parameter.value);
    for (const auto& layer : m_layers) {
        // A fresh layer would begin at turn 0 again. Counting on from the old number lets a step
        // in progress see that its state is gone.
        const int turn = layer->turn + 1;
        *layer = Layer{layer->states};
        layer->turn = turn;
    }
}

void Animator::OnEnabled()
{
    const auto layers = m_layers;
    for (const auto& layer : layers) {
        // Reading the clock here leaves out the time spent disabled. A layer that has kept its
        // state goes on from where it was.
        layer->clock = Now();
        if (!layer->entered) {
            Enter(*layer, 0);
            Write(*layer);
        }
    }
    Wake();
}

void Animator::OnDisabled()
{
    for (const auto& layer : m_layers)
        PassRest(*layer);
    m_awake = false;
    // If the object is still shown, only the component was switched off and resetWhenDisabled
    // decides. If the object is hidden, the animator starts over unless keepState is set.
    if (Object()->IsShown() ? resetWhenDisabled : !keepState)
        GoToStart();
}

double Animator::Now() const
{
    return m_realTime ? Clock::RealNow() : Clock::Now();
}

void Animator::Wake()
{
    if (!IsRunning() || m_layers.empty())
        return;
    m_awake = true;
    // Clearing the frame number allows another step in this frame. m_listed stays true until the
    // list drops the animator, so waking it twice does not list it twice.
    m_lastStep = 0;
    if (!std::exchange(m_listed, true))
        AwakeList<Animator, Phase::Animators>::Add(this);
}

// --- the steps of a frame

void Animator::Step()
{
    if (!m_awake || std::exchange(m_lastStep, Clock::Frame()) == Clock::Frame())
        return;
    m_awake = false; // unless a layer has more to do
    const auto layers = m_layers;
    for (const auto& layer : layers) {
        if (!IsRunning())
            return;
        PassRest(*layer);
        const double now = Now();
        const double seconds = (now - std::exchange(layer->clock, now)) * m_speed;
        Step(*layer, seconds);
        const Clip::State& state = layer->State();
        // Such a loop is left only through a changed parameter or a command, and both wake the
        // animator. An exit at the end would need the passes to be stepped.
        const bool isIdle = state.loops && state.tracks.empty() && state.calls.empty() &&
                            std::ranges::none_of(state.exits, &Clip::Exit::atEnd);
        layer->resting = layer->ended || isIdle || m_speed == 0;
        // A call in this step may have woken the animator, and a plain assignment would lose that.
        m_awake |= !layer->resting;
    }
}

// Catches up on the time of an idle layer, which is not counted until it is needed.
void Animator::PassRest(Layer& layer) const
{
    if (!layer.resting)
        return;
    const double now = Now();
    layer.time += (now - std::exchange(layer.clock, now)) * m_speed;
    // An idle loop of 2 seconds at time 5 becomes two more passes and time 1. The clip reader
    // refuses loops without a length, so the divisor is not 0.
    if (layer.State().loops) {
        const double passes = std::floor(layer.time / layer.State().length);
        layer.passes += int(passes);
        layer.time -= passes * layer.State().length;
    }
}

// Prepares a state but neither writes values nor makes calls, which is left to the callers. Tracks
// are bound to their nodes here, once per entry.
void Animator::Enter(Layer& layer, size_t state, double time)
{
    ++layer.turn;
    layer.state = state;
    layer.entered = true;
    layer.ended = layer.resting = false;
    layer.time = time;
    layer.passes = 0;
    layer.clock = Now();
    const auto& calls = layer.State().calls;
    // Calls before the starting time count as made. With calls at 0, 0.5 and 1 and an entry at
    // 0.5, callsMade is 1 and the call at 0.5 is still to come.
    layer.callsMade = size_t(std::ranges::lower_bound(calls, time, {}, &Clip::Call::time) - calls.begin());
    layer.movers.clear();
    for (const Clip::Track& track : layer.State().tracks) {
        const auto object = Object()->Find(track.node);
        if (!object) {
            console::Warn(m_clip->name + ": no node \"" + track.node + "\" below \"" + Object()->Name() +
                          "\"");
            continue;
        }
        Mover& mover = layer.movers.emplace_back(Mover{&track, object});
        if (const auto property = ComponentPropertyOf(track.property)) {
            mover.access = FindProperty(*object, *property);
            if (!mover.access)
                console::Warn(m_clip->name + ": \"" + track.node + "\" has no " + NameOf(*property) +
                              " to change");
        }
        // Without a key at 0 the track blends from the value that the node has now. A loop keeps
        // this value for its later passes.
        if (track.keys.front().time > 0)
            mover.start = Read(mover);
    }
}

void Animator::Step(Layer& layer, double seconds)
{
    // An exit taken here drops the seconds of this frame, so the new state is shown from its time
    // 0.
    if (TakeExit(layer, layer.ended))
        seconds = 0;
    // More transitions than this in one frame mean a cycle of zero-length states.
    for (int turns = 0; turns < 100; ++turns) {
        if (layer.ended) {
            layer.time += seconds;
            return;
        }
        const Clip::State& state = layer.State();
        double time = layer.time + seconds;
        // A time just short of the end is moved onto it, so that rounding does not cost another
        // frame. At 0.9 of 1 second with 0.3 to spend, the time becomes 1 and 0.2 seconds are left
        // for what follows.
        if (time >= state.length - Clock::slack)
            time = state.length;
        seconds = std::max(seconds - (time - layer.time), 0.0);
        if (!MoveTo(layer, time) || time < state.length)
            return;
        if (TakeExit(layer, true))
            continue;
        if (!state.loops) {
            layer.ended = true;
            continue;
        }
        // The next pass makes the calls and writes the switches again. If no seconds are left, its
        // first values wait for the next frame and this one shows the end.
        ++layer.passes;
        layer.time = 0;
        layer.callsMade = 0;
        for (Mover& mover : layer.movers)
            mover.keysPassed = 0;
        if (seconds <= 0)
            return;
    }
    console::Warn(m_clip->name + ": \"" + layer.State().name + "\" changes without end");
}

// Returns false if a clip call has changed the state or stopped the animator.
bool Animator::MoveTo(Layer& layer, double time)
{
    const int turn = layer.turn;
    const auto goesOn = [&] { return layer.turn == turn && IsRunning(); };
    layer.time = time;
    // Values are written before the calls, so that the called code finds the nodes as they are at
    // this time.
    Write(layer);
    while (goesOn() && layer.callsMade < layer.State().calls.size()) {
        const Clip::Call& call = layer.State().calls[layer.callsMade];
        if (call.time > time + Clock::slack)
            break;
        // Counted before the call, which may enter another state and set callsMade for it.
        // Counting afterwards would skip a call there.
        ++layer.callsMade;
        Make(call);
    }
    return goesOn();
}

void Animator::Write(Layer& layer)
{
    const int turn = layer.turn;
    for (size_t i = 0; layer.turn == turn && i < layer.movers.size(); ++i) {
        Mover& mover = layer.movers[i];
        const auto& keys = mover.track->keys;
        // Once its last key is written, a track leaves the node alone until the next pass or
        // entry.
        if (!mover.object || mover.keysPassed == keys.size())
            continue;
        const double time = layer.time;
        const auto next = std::ranges::upper_bound(keys, time + Clock::slack, {}, &Clip::Key::time);
        const size_t passed = size_t(next - keys.begin());
        // The count starts at 0 in each pass. If one step passes several keys of a switch, only
        // the last of them is written.
        const bool isNew = std::exchange(mover.keysPassed, passed) != passed;
        if (IsSwitch(mover.track->property)) {
            if (isNew)
                WriteSwitch(*mover.object, *mover.track, keys[passed - 1]);
        } else if (next == keys.end()) {
            Write(mover, keys.back().value);
        } else {
            // Between the keys 0: 10 and 0.3: 40, a linear easing gives progress 0.5 and value 25
            // at time 0.15. The easing is that of the key ahead. Before the first key the blend
            // runs from mover.start at time 0.
            const double from = passed > 0 ? keys[passed - 1].time : 0;
            const Value start = passed > 0 ? keys[passed - 1].value : mover.start;
            const double progress = next->ease((time - from) / (next->time - from));
            Write(mover, start + (next->value - start) * progress);
        }
    }
}

Value Animator::Read(const Mover& mover)
{
    const SceneObject& object = *mover.object;
    switch (mover.track->property) {
    case Property::Move:
        return object.AnchoredPosition();
    case Property::Depth:
        return object.LocalPosition().z;
    case Property::Turn:
        return object.LocalRotation();
    case Property::Scale:
        return object.LocalScale();
    case Property::Size:
        return object.Size();
    default:
        return mover.access ? mover.access.read() : Value();
    }
}

void Animator::Write(const Mover& mover, const Value& value)
{
    SceneObject& object = *mover.object;
    switch (mover.track->property) {
    case Property::Move:
        return object.SetAnchoredPosition(value.As<Vector2>());
    case Property::Depth:
        return object.SetLocalPosition(Vector3(object.LocalPosition().Flat(), value.As<float>()));
    case Property::Turn:
        return object.SetLocalRotation(value.As<Vector3>());
    case Property::Scale:
        return object.SetLocalScale(value.As<Vector3>());
    case Property::Size:
        return object.SetSize(value.As<Vector2>());
    default:
        if (mover.access)
            mover.access.write(value);
    }
}

// Gives the call to the first component that knows the operation, and to no other. A call without
// a path climbs through the parents until one is found. A path or a foreign clip limits the search
// to one node.
void Animator::Make(const Clip::Call& call)
{
    const auto from = Object()->Find(call.node);
    const bool goesUp = call.node.empty() && !m_clip->isForeign;
    for (SceneObject* object = from.Get(); object; object = goesUp ? object->Parent().Get() : nullptr) {
        for (const Ref<Component>& component : object->GetAll<Component>()) {
            const ClassInfo& type = component->Class();
            // The game inserts its own views into downloaded ones, and a downloaded clip must not call them.
            if (m_clip->isForeign && !IsDownloadable(type))
                continue;
            if ((call.className.empty() || type.IsCalled(call.className)) &&
                type.FindOperation(call.operation)) {
                component->Call(call.operation, call.argument);
                return;
            }
        }
    }
    console::Warn(m_clip->name + ": nobody below \"" + Object()->Name() + "\" takes the call \"" + call.text +
                  "\"");
}

bool Animator::TakeExit(Layer& layer, bool atEnd)
{
    const auto holds = [this](const Clip::Condition& condition) {
        const double value = m_parameters[condition.parameter];
        switch (condition.test) {
        case Clip::Condition::Test::Is:
            return value == condition.value;
        case Clip::Condition::Test::IsNot:
            return value != condition.value;
        case Clip::Condition::Test::Above:
            return value > condition.value;
        default:
            return value < condition.value;
        }
    };
    for (const Clip::Exit& exit : layer.State().exits) {
        if ((exit.atEnd && !atEnd) || !std::ranges::all_of(exit.conditions, holds))
            continue;
        // Only the exit that is taken uses up its triggers. As the layers share the parameters, a
        // later layer no longer sees a trigger that an earlier one has used.
        for (const Clip::Condition& condition : exit.conditions)
            if (m_clip->parameters[condition.parameter].kind == ParameterKind::Trigger)
                m_parameters[condition.parameter] = 0;
        Enter(layer, exit.state);
        return true;
    }
    return false;
}

}
