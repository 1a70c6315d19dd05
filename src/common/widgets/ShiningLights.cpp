#include "common/widgets/ShiningLights.h"

#include "engine/scene/Members.h"

#include <numbers>

namespace common {

REGISTER_COMPONENT(ShiningLights, _speed, _lights, state, SetState)

void ShiningLights::SwitchAll(bool on)
{
    for (const auto& light : _lights)
        light->SetActive(on);
}

void ShiningLights::SetState(State newState)
{
    currentRoutine.Stop();
    SwitchAll(false);
    state = newState;
    switch (state) {
    case State::AllOn:
        return SwitchAll(true);
    case State::Alternating:
        currentRoutine = Alternate();
        break;
    case State::Follow:
        currentRoutine = Chase(1);
        break;
    case State::DoubleFollow:
        currentRoutine = Chase(2);
        break;
    case State::QuadFollow:
        currentRoutine = Chase(4);
        break;
    case State::Flashing:
        currentRoutine = Flash();
        break;
    default:
        break;
    }
}

Routine ShiningLights::Alternate()
{
    for (bool phase = true;; phase = !phase) {
        for (size_t i = 0; i < _lights.size(); ++i)
            _lights[i]->SetActive((i % 2 == 0) == phase);
        co_await Seconds(_speed);
    }
}

Routine ShiningLights::Flash()
{
    for (bool phase = true;; phase = !phase) {
        SwitchAll(phase);
        co_await Seconds(_speed);
    }
}

Routine ShiningLights::Chase(int lit)
{
    const int count = int(_lights.size());
    if (count == 0 || count < lit / 2)
        co_return;
    // A lap takes the same time on every ring.
    const double step = _speed / count * std::numbers::pi;
    for (int first = 0;; first = (first + 1) % count) {
        for (int i = 0; i < lit; ++i) {
            const int place = (first + count * i / lit) % count;
            _lights[size_t(place)]->SetActive(true);
            _lights[size_t((place + count - 1) % count)]->SetActive(false);
        }
        co_await Seconds(step);
    }
}

}
