#include "server/services/Service.h"

namespace server {

namespace {

// Tells when the next season of each feature starts, by the name of its record. The plans say only when they
// end.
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
        for (const auto& [name, create] : Service::Features())
            if (Service* feature = m_world.Feature(name))
                if (const int64_t start = feature->NextSeason(player))
                    openings.Set(feature->Name(), start);
        return Success({{"ops", openings}});
    }
};

const Registered<Openings> registeredOpenings;

}

}
