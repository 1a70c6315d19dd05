#include "rummy/profile/StatsLoader.h"

#include "foundation/Wording.h"
#include "rummy/models/RummyUserStats.h"

namespace rummy {

REGISTER_COMPONENT(StatsLoader, m_winStreak, m_gamesPlayed, m_roundsWon, m_bestStreakEver, m_winLose,
                   m_pGinKnockBig, m_pGinKnockSmall)

void StatsLoader::FillStats(const RummyUserStats& stats)
{
    m_winStreak->SetText(std::to_string(stats.CurrentWinStreak));
    m_gamesPlayed->SetText(std::to_string(stats.GamesPlayed));
    m_roundsWon->SetText(std::to_string(stats.RoundsWon));
    m_bestStreakEver->SetText(std::to_string(stats.LifetimeHighestWinStreak));
    m_winLose->SetText(Format("{0}/{1}", stats.GamesWon, int64_t(stats.GamesPlayed) - stats.GamesWon));

    const bool knocksMore = stats.PercentageOfGins < stats.PercentageOfKnocks;
    (knocksMore ? m_pGinKnockSmall : m_pGinKnockBig)
        ->SetText(wording::Percent(stats.PercentageOfGins) + " by gin");
    (knocksMore ? m_pGinKnockBig : m_pGinKnockSmall)
        ->SetText(wording::Percent(stats.PercentageOfKnocks) + " by knocking");
    Object()->SetActive(true);
}

}
