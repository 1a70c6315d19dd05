#pragma once

#include "engine/core/Jobs.h"
#include "engine/core/Ref.h"

#include <functional>
#include <string>

namespace engine::device {

// Returns the id of the player's account with a service that is stood in for. It is the first line of this
// file in the data folder. Without the file, it is a new one that nobody can guess, because the local server
// opens an account to whoever knows the id. Returns an empty text if a new id can't be stored, because the
// next start would not find the account again.
std::string StandInId(const std::string& file);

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
