#include "foundation/NextQuestion.h"

#include "engine/core/Clock.h"

namespace foundation {

Routine NextQuestion::AskAfter(int64_t date)
{
    constexpr double quietTime = 600; // in seconds. The date may be corrected meanwhile.
    if (date < Clock::UnixSeconds()) {
        GrowingPause pause = m_pause;
        co_await engine::RealSeconds(pause.Next());
        m_pause = pause; // Only a pause that is over makes the next one longer.
    }
    for (int64_t left; (left = date - Clock::UnixSeconds()) >= 0;) {
        co_await engine::RealSeconds(std::min(double(left) + 1, quietTime));
        m_pause.Reset();
    }
    m_ask();
}

}
