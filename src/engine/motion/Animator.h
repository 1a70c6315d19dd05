#pragma once

#include "engine/motion/Clip.h"
#include "engine/scene/Component.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine::motion {

// Plays a clip on its object and the nodes below: moves them, and calls the operations that the
// game's flow waits for. At rest it costs nothing.
class Animator final : public Component {
    COMPONENT(Animator)

public:
    void SetClip(ClipPointer clip);

    // Makes a state current at once. The first form lets it go on if it is that already.
    void Play(std::string_view state);
    void Play(std::string_view state, int layer, double time = 0); // in passes

    // A trigger stays set until a way out uses it.
    void SetTrigger(std::string_view name) { Set(name, ParameterKind::Trigger, 1); }
    void ResetTrigger(std::string_view name) { Set(name, ParameterKind::Trigger, 0); }
    void SetFlag(std::string_view name, bool value) { Set(name, ParameterKind::Flag, value); }
    void SetWhole(std::string_view name, int value) { Set(name, ParameterKind::Whole, value); }
    void SetNumber(std::string_view name, double value) { Set(name, ParameterKind::Number, value); }
    double Parameter(std::string_view name) const; // 0 if there is none
    bool Has(std::string_view name, ParameterKind kind) const;

    int LayerCount() const { return int(m_layers.size()); }
    std::vector<std::string> States(int layer = 0) const;
    std::string CurrentState(int layer = 0) const;
    bool HasState(std::string_view state, int layer = 0) const;
    double Length(int layer = 0) const; // of the current state, in seconds
    // In passes of the current state. It counts on after the end, and is 1 without states.
    double Time(int layer = 0) const;

    double Speed() const { return m_speed; }
    void SetSpeed(double speed); // 0 holds
    void SetRealTime(bool real);
    void Restart(); // first states, parameters as at the start

    ClipPointer clip;
    bool keepState = false; // when it is hidden

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Set(std::string_view name, ParameterKind kind, double value);

    struct Layer {
        size_t state = 0;
        double time = 0;
    };

    std::vector<Layer> m_layers;
    double m_speed = 1;
};

// False without an animator too.
inline bool Has(const Ref<Animator>& animator, std::string_view name, ParameterKind kind)
{
    return animator && animator->Has(name, kind);
}

}
