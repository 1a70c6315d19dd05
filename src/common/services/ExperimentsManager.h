#pragma once

#include "engine/data/Json.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

#include <functional>
#include <map>
#include <vector>

namespace common {

// The player's group in each A/B experiment. Group 1 is the control group.
class ExperimentsManager final
    : public Component,
      public SingleInstance<ExperimentsManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(ExperimentsManager)

public:
    using Action = std::function<void()>;

    void LoadExperiments(const Json& experimentsJson); // from the login reply
    void OverrideValue(const std::string& expId, int val) { m_experiments[expId] = val; }

    int GetValue(const std::string& expId) const;
    void RunIf(const std::string& expId, int expectedVal, const Action& action) const;
    // Runs the action of the player's group. The alternatives start at group 2; a group without one runs
    // `action1`.
    void With(const std::string& expId, const Action& action1, const std::vector<Action>& alternatives) const;

private:
    std::map<std::string, int> m_experiments;
};

}
