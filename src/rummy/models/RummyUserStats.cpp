#include "rummy/models/RummyUserStats.h"

namespace rummy {

std::shared_ptr<RummyUserStats> RummyUserStats::ParseUserStats(const Json& stats)
{
    auto result = std::make_shared<RummyUserStats>();
    if (!stats || (stats.IsText() && stats.IsEmpty()))
        return result;
    result->CurrentWinStreak = stats["cWSk"].Int();
    result->LifetimeHighestWinStreak = stats["lHWSk"].Int();
    result->GamesWon = stats["nGWTl"].Int();
    result->GamesPlayed = stats["nGPTl"].Int();
    result->RoundsPlayed = stats["nRPd"].Int();
    result->RoundsWon = stats["nRWn"].Int();
    result->PercentageOfGins = stats["gPGe"].Int();
    result->PercentageOfKnocks = stats["kPGe"].Int();
    result->Country = stats["coy"].Text();
    if (stats["lel"]) {
        result->HasLevel = true;
        result->Level = stats["lel"].Int();
        result->XP = stats["xp"].Long();
        result->XP_Threshold = stats["xTd"].Long();
    }
    return result;
}

}
