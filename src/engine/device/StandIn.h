#pragma once

#include "engine/core/Jobs.h"
#include "engine/core/Ref.h"

#include <functional>

namespace engine::device {

// What the desktop stand-ins of external services share. Tests change the condition to see how the game copes
// with a service that fails or never answers.
class StandIn {
public:
    enum class Condition { Working, Failing, Silent };

    Condition condition = Condition::Working;

protected:
    bool IsFailing() const { return condition == Condition::Failing; }

    // Runs the answer in a later frame, unless the service is silent by then. `self` is the stand-in.
    void Later(const Owner* self, std::function<void()> answer) const
    {
        Post(WhileAlive(self, [this, answer = std::move(answer)] {
            if (condition != Condition::Silent)
                answer();
        }));
    }
};

}
