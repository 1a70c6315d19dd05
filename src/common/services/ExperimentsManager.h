#pragma once

#include "engine/core/Instance.h"
#include "engine/data/Json.h"
#include "engine/scene/Component.h"

#include <functional>
#include <map>
#include <vector>

namespace common {

// In which groups of the makers' experiments the player is. Group 1 sees the game as it is.
class ExperimentsManager final
    : public Component,
      public SingleInstance<ExperimentsManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(ExperimentsManager)

public:
    using Action = std::function<void()>;

    void LoadExperiments(const Json& experimentsJson); // as the login tells them
    void OverrideValue(const std::string& expId, int val) { experiments[expId] = val; }

    int GetValue(const std::string& expId) const;
    void RunIf(const std::string& expId, int expectedVal, const Action& action) const;
    // The first alternative is that of group 2. Whoever has none gets the first action.
    void With(const std::string& expId, const Action& action1, const std::vector<Action>& alternatives) const;

private:
    std::map<std::string, int> experiments;
};

}
