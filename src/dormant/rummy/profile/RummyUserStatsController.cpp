/*
 * Leaves parsing and creation to RummyUserStats, so that users of the base class receive rummy's
 * own type. The other three overrides share one error text.
 */
#include "dormant/rummy/profile/RummyUserStatsController.h"

#include "engine/scene/Members.h"
#include "rummy/models/RummyUserStats.h"

namespace rummy {

namespace {

constexpr const char* notSupported = "rummy keeps its statistics on the server";

}

REGISTER_COMPONENT(RummyUserStatsController)

RummyUserStatsController::Stats RummyUserStatsController::ParseUserStats(const Json& statsJson) const
{
    return RummyUserStats::ParseUserStats(statsJson);
}

RummyUserStatsController::Stats RummyUserStatsController::CreateUserStats() const
{
    // These statistics have not been filled from a reply yet.
    return std::make_shared<RummyUserStats>();
}

// Throws whatever the result was, so a caller has to leave this step out for rummy.
void RummyUserStatsController::UpdateEndMatch(bool, int64_t)
{
    throw Error(notSupported);
}

void RummyUserStatsController::HandleSaveUserStatsJson(const std::string&)
{
    throw Error(notSupported);
}

std::string RummyUserStatsController::LoadUserStatsJson() const
{
    throw Error(notSupported);
}

}
