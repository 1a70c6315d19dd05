#pragma once

#include "engine/motion/Clip.h"
#include "engine/motion/ComponentProperty.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine::motion {

// Plays a clip on its object and the nodes below. It animates them and makes the calls that the game's flow
// waits for. An idle animator costs nothing.
class Animator final : public Component {
    COMPONENT(Animator)

public:
    void SetClip(ClipPointer clip);

    // Enters a state at once. The first form does nothing if the state is already current. The second
    // restarts it, at a time given in passes.
    void Play(const std::string& state);
    void Play(std::string_view state, int layer, double time = 0);

    // A trigger stays set until a transition consumes it.
    void SetTrigger(const std::string& name) { Set(name, ParameterKind::Trigger, 1); }
    void ResetTrigger(const std::string& name) { Set(name, ParameterKind::Trigger, 0); }
    void SetFlag(std::string_view name, bool value) { Set(name, ParameterKind::Flag, value); }
    void SetWhole(std::string_view name, int value) { Set(name, ParameterKind::Whole, value); }
    void SetNumber(std::string_view name, double value) { Set(name, ParameterKind::Number, value); }
    double Parameter(std::string_view name) const; // 0 if there is none
    bool Has(std::string_view name, ParameterKind kind) const;

    int LayerCount() const { return int(m_layers.size()); }
    std::vector<std::string> States(int layer = 0) const;
    bool HasState(std::string_view state, int layer = 0) const;
    std::string CurrentState(int layer = 0) const;
    double Length(int layer = 0) const; // of the current state, in seconds
    // Returns the time in passes of the current state. It keeps counting after the end, and is 1 without
    // states.
    double Time(int layer = 0);

    double Speed() const { return m_speed; }
    void SetSpeed(double speed); // 0 pauses
    void SetRealTime(bool real);
    void Restart(); // returns to the first states and the initial parameters

    bool keepState = false;         // while its object is hidden
    bool resetWhenDisabled = false; // otherwise SetEnabled(false) only pauses it

    // AwakeList calls these.
    void Step();
    bool StaysAwake() { return m_listed = m_awake; }

protected:
    void OnFieldsSet() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    // A track, bound to the node that it animates.
    struct Mover {
        const Clip::Track* track;
        Ref<SceneObject> object;
        PropertyAccess access{}; // set if the track changes a component property
        Value start{};           // used if the first key isn't at 0
        size_t keysPassed = 0;   // in the current pass
    };
    struct Layer {
        std::shared_ptr<const std::vector<Clip::State>> states; // keeps the clip alive
        size_t state = 0;
        bool entered = false;
        bool ended = false;
        bool resting = false; // only the time advances
        double time = 0;      // seconds, in the current pass
        int passes = 0;
        double clock = 0; // the clock reading at which `time` was valid
        size_t callsMade = 0;
        int turn = 0; // increases on each state change, which a clip call may cause
        std::vector<Mover> movers{};

        const Clip::State& State() const { return (*states)[state]; }
    };

    const Layer* At(int layer) const;
    void Set(std::string_view name, ParameterKind kind, double value);
    double Now() const;
    void Wake();
    void GoToStart();
    void PassRest(Layer& layer) const;
    void Enter(Layer& layer, size_t state, double time = 0);
    void Step(Layer& layer, double seconds);
    bool MoveTo(Layer& layer, double time);
    void Write(Layer& layer);
    static Value Read(const Mover& mover);
    static void Write(const Mover& mover, const Value& value);
    void Make(const Clip::Call& call);
    bool TakeExit(Layer& layer, bool atEnd);

    ClipPointer m_clip;
    std::vector<double> m_parameters;
    std::vector<std::shared_ptr<Layer>> m_layers; // a call may change the clip while a layer steps
    double m_speed = 1;
    bool m_realTime = false;
    bool m_awake = false;
    bool m_listed = false;
    int64_t m_lastStep = 0; // the frame, or 0 if it has been woken since
};

// Returns false for a null animator too.
inline bool Has(const Ref<Animator>& animator, std::string_view name, ParameterKind kind)
{
    return animator && animator->Has(name, kind);
}

}
