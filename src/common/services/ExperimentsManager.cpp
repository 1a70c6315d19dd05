/*
 * Stores the group number for each experiment id and picks the action to run by it. An id that has
 * no entry counts as group 1.
 */
#include "common/services/ExperimentsManager.h"

#include "common/base/Log.h"

#include "engine/data/Collections.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(ExperimentsManager)

void ExperimentsManager::LoadExperiments(const Json& experimentsJson)
{
    for (const Json& experiment : experimentsJson) {
        const std::string id = experiment["id"].Text();
        const int value = experiment["vVe"].Int();
        // A later entry for the same id wins. Ids that the reply does not list keep their value,
        // including an overridden one.
        m_experiments[id] = value;
        Log(Format("Experiment {0}: group {1}", id, value));
    }
}

int ExperimentsManager::GetValue(const std::string& expId) const
{
    return engine::data::GetOrDefault(m_experiments, expId, 1);
}

void ExperimentsManager::RunIf(const std::string& expId, int expectedVal, const Action& action) const
{
    if (GetValue(expId) == expectedVal)
        action();
}

void ExperimentsManager::With(const std::string& expId, const Action& action1,
                              const std::vector<Action>& alternatives) const
{
    // Group 2 gives index 0. Group 1 gives -1 and, with two alternatives, group 4 gives 2; both
    // lie outside the list and run action1.
    engine::data::GetOrDefault(alternatives, GetValue(expId) - 2, action1)();
}

}
