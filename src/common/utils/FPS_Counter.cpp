/*
 * Measures the real time between drawn frames, smooths it, and writes the resulting rate to the
 * label after every 60 pictures.
 */
#include "common/utils/FPS_Counter.h"

#include "engine/core/Clock.h"
#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

#include <cmath>

namespace common::utils {

REGISTER_COMPONENT(FPS_Counter)

void FPS_Counter::Describe(engine::Members<FPS_Counter>&) {}

engine::Routine FPS_Counter::Count()
{
    co_await engine::EndOfFrame();
    double smoothed = engine::Clock::Step;
    double before = engine::Clock::RealNow();
    while (true) {
        for (int pictures = 0; pictures < 60;) {
            co_await engine::EndOfFrame();
            const double passed = engine::Clock::RealNow() - before;
            before += passed;
            // A slow display takes several steps for a picture, and real time passes in the first.
            if (passed > 0) {
                // The newest time weighs a fifth, so one slow picture moves the rate only partly.
                // After a steady 1/60 second, a picture of 0.05 gives about 0.0233, shown as 43.
                smoothed = 0.2 * passed + 0.8 * smoothed;
                ++pictures;
            }
        }
        Get<engine::ui::LabelBase>()->SetText(std::to_string(std::lrint(1 / smoothed)));
    }
}

}
