#include "common/widgets/FPSCounter.h"

#include "engine/core/Clock.h"
#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

#include <cmath>

namespace common {

REGISTER_COMPONENT(FPSCounter)

Routine FPSCounter::Count()
{
    co_await EndOfFrame();
    double smoothed = Clock::step;
    double before = Clock::RealNow();
    while (true) {
        for (int frames = 0; frames < 60;) {
            co_await EndOfFrame();
            const double passed = Clock::RealNow() - before;
            before += passed;
            // On a slow display several steps run per drawn frame, and all real time passes in the first.
            if (passed > 0) {
                smoothed = 0.2 * passed + 0.8 * smoothed;
                ++frames;
            }
        }
        Get<ui::LabelBase>()->SetText(std::to_string(std::lrint(1 / smoothed)));
    }
}

}
