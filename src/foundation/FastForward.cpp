/*
 * Polls the watched predicate in each late frame and switches game time between normal and triple
 * speed. A press counts only once the predicate has held for two frames running, and the first
 * frame in which it fails, or is empty, restores normal speed.
 */
#include "foundation/FastForward.h"

#include "engine/ui/ElementList.h"
#include "engine/ui/Input.h"

namespace foundation {

REGISTER_COMPONENT(FastForward)

namespace {

constexpr double speed = 3;

}

void FastForward::OnLateFrame()
{
    const bool wasPlaying = std::exchange(m_wasPlaying, m_isPlaying && m_isPlaying());
    if (!m_wasPlaying) {
        if (m_isFast)
            ui::Input::IgnoreHastyPresses();
        SetFast(false);
    } else if (wasPlaying && IsPressed()) {
        SetFast(true);
    }
}

// Whatever lies over the screen, such as a popup, keeps its own time.
bool FastForward::IsPressed() const
{
    const auto input = ui::Input::Instance();
    if (!input || !input->WentDown() || input->TouchCount() == 0)
        return false;
    const auto pressed = ui::TopmostAt(input->FirstTouch());
    return pressed && pressed->GetAbove<FastForward>().Get() == this;
}

void FastForward::SetFast(bool isFast)
{
    // Idle frames all pass false, so without this comparison they would keep overwriting a time
    // scale set elsewhere.
    if (std::exchange(m_isFast, isFast) != isFast)
        Clock::SetTimeScale(isFast ? speed : 1);
}

}
