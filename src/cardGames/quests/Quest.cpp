#include "cardGames/quests/Quest.h"

#include "foundation/DateUtils.h"

namespace cardGames {

int32_t QuestStage::StageProgressPercent() const
{
    if (m_startQuestPoints >= m_targetQuestPoints)
        return 100;
    const double start = double(m_startQuestPoints);
    const double percent =
        (double(m_currentQuestPoints) - start) / (double(m_targetQuestPoints) - start) * 100;
    return int32_t(std::clamp(percent, double(INT32_MIN), 100.0));
}

double Momentum::PresentFactor() const
{
    return DateUtils::TotalSeconds(m_endDate) >= 1 ? m_factor : 1;
}

}
