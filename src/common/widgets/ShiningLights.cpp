/*
 * Runs at most one light pattern at a time, held in m_currentRoutine. SetState ends the old
 * pattern, darkens the lights and starts the next; enabling the component does the same with the
 * stored state.
 */
#include "common/widgets/ShiningLights.h"

#include "engine/scene/Members.h"

#include <numbers>

namespace common {

REGISTER_COMPONENT(ShiningLights, m_speed, m_lights, m_state, SetState)

void ShiningLights::SwitchAll(bool on)
{
    for (const auto& light : m_lights)
        light->SetActive(on);
}

void ShiningLights::SetState(State newState)
{
    // Stopped first, or the old pattern could go on switching lights under the new one.
    m_currentRoutine.Stop();
    // Chase relies on this dark start, because it switches off only the light behind each lit one.
    SwitchAll(false);
    m_state = newState;
    switch (m_state) {
    case State::AllOn:
        return SwitchAll(true);
    case State::Alternating:
        m_currentRoutine = Alternate();
        break;
    case State::Follow:
        m_currentRoutine = Chase(1);
        break;
    case State::DoubleFollow:
        m_currentRoutine = Chase(2);
        break;
    case State::QuadFollow:
        m_currentRoutine = Chase(4);
        break;
    case State::Flashing:
        m_currentRoutine = Flash();
        break;
    default:
        break;
    }
}

Routine ShiningLights::Alternate()
{
    // The lights with even indices are lit in the first phase, those with odd indices in the next.
    for (bool phase = true;; phase = !phase) {
        for (size_t i = 0; i < m_lights.size(); ++i)
            m_lights[i]->SetActive((i % 2 == 0) == phase);
        co_await Seconds(m_speed);
    }
}

Routine ShiningLights::Flash()
{
    for (bool phase = true;; phase = !phase) {
        SwitchAll(phase);
        co_await Seconds(m_speed);
    }
}

Routine ShiningLights::Chase(int lit)
{
    const int count = int(m_lights.size());
    if (count == 0 || count < lit / 2)
        co_return;
    // A lap takes the same time on every ring.
    const double step = m_speed / count * std::numbers::pi;
    for (int first = 0;; first = (first + 1) % count) {
        for (int i = 0; i < lit; ++i) {
            // Spreads the lit places evenly: with 12 lights and lit = 4, the first step lights 0,
            // 3, 6 and 9.
            const int place = (first + count * i / lit) % count;
            m_lights[size_t(place)]->SetActive(true);
            m_lights[size_t((place + count - 1) % count)]->SetActive(false);
        }
        co_await Seconds(step);
    }
}

}
