/*
 * Derives a stage's percentage and the momentum factor in force from the stored points and end
 * time.
 */
#include "cardGames/quests/Quest.h"

#include "foundation/DateUtils.h"

namespace cardGames {

int32_t QuestStage::StageProgressPercent() const
{
    // Avoids dividing by zero when a stage has no length.
    if (startQuestPoints >= targetQuestPoints)
        return 100;
    const double start = double(startQuestPoints);
    const double percent = (double(currentQuestPoints) - start) / (double(targetQuestPoints) - start) * 100;
    return int32_t(std::clamp(percent, double(INT32_MIN), 100.0));
}

double Momentum::PresentFactor() const
{
    return DateUtils::TotalSeconds(endDate) >= 1 ? factor : 1;
}

}
