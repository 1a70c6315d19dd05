/*
 * Turns the server's reply for a profile into a statistics object. The result is never null, so a
 * caller cannot tell an empty reply from the pointer.
 */
#include "rummy/models/RummyUserStats.h"

namespace rummy {

std::shared_ptr<RummyUserStats> RummyUserStats::ParseUserStats(const Json& stats)
{
    auto result = std::make_shared<RummyUserStats>();
    // Returning here keeps the struct's defaults, such as level 1 and country "ZZ".
    if (!stats || (stats.IsText() && stats.IsEmpty()))
        return result;
    result->currentWinStreak = stats["cWSk"].Int();
    result->lifetimeHighestWinStreak = stats["lHWSk"].Int();
    result->gamesWon = stats["nGWTl"].Int();
    result->gamesPlayed = stats["nGPTl"].Int();
    result->roundsPlayed = stats["nRPd"].Int();
    result->roundsWon = stats["nRWn"].Int();
    result->percentageOfGins = stats["gPGe"].Int();
    result->percentageOfKnocks = stats["kPGe"].Int();
    result->country = stats["coy"].Text();
    // The three values are read as a group; without a level they stay at 1, 1 and 2.
    if (stats["lel"]) {
        result->hasLevel = true;
        result->level = stats["lel"].Int();
        result->xp = stats["xp"].Long();
        result->xpThreshold = stats["xTd"].Long();
    }
    return result;
}

}
