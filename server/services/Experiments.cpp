#include "server/services/Service.h"

namespace server {

namespace {

// Tells each player the groups of data/experiments.json, and those that a test has chosen.
class Experiments : public Service {
public:
    explicit Experiments(World& world) : Service(world, "experiments")
    {
        const Json groups = ReadData("experiments.json");
        for (const auto& [id, group] : groups.Members())
            world.experiments[id] = group.Int();
    }

    void AddToLogin(Player&, Json& reply) override
    {
        Json groups = Json::Array();
        for (const auto& [id, group] : m_world.experiments)
            groups.Add(Json::Object({{"id", id}, {"vVe", group}}));
        reply.Set("ab", groups);
    }
};

const Registered<Experiments> registeredExperiments;

}

}
