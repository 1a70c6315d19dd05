#include "server/services/Service.h"

namespace server {

namespace {

const Addition seasonDates("openings", {"getOpenings"});

// Tells when the next season of each feature starts, and from which level on the feature is open, by the name
// of its record. The plans say only when they end.
class Openings : public Service {
public:
    explicit Openings(World& world) : Service(world, "openings")
    {
        Add("/api/getOpenings", Needs::Token, &Openings::List);
    }

private:
    Json List(Player& player, const Json&)
    {
        Json openings = Json::Object();
        Json levels = Json::Object();
        for (const auto& [name, registration] : Service::Features()) {
            Service* feature = m_world.Feature(name);
            if (!feature)
                continue;
            if (const int64_t start = feature->NextSeason(player))
                openings.Set(feature->Name(), start);
            feature->AddLevels(levels);
        }
        return Success({{"ops", openings}, {"lvs", levels}});
    }
};

const Registered<Openings> registeredOpenings;

}

}
