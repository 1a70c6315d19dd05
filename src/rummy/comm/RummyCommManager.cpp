#include "rummy/comm/RummyCommManager.h"

#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(RummyCommManager)

void RummyCommManager::Describe(Members<RummyCommManager>& members)
{
    members.Field("fakeStarsData", &RummyCommManager::fakeStarsData)
        .Field("maxPages", &RummyCommManager::maxPages);
}

}
