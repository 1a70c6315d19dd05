/*
 * Writes a record of statistics into the labels and activates the block last, when the texts are
 * in place.
 */
#include "rummy/profile/StatsLoader.h"

#include "foundation/Wording.h"
#include "rummy/models/RummyUserStats.h"

namespace rummy {

REGISTER_COMPONENT(StatsLoader, m_winStreak, m_gamesPlayed, m_roundsWon, m_bestStreakEver, m_winLose,
                   m_pGinKnockBig, m_pGinKnockSmall)

void StatsLoader::FillStats(const RummyUserStats& stats)
{
    m_winStreak->SetText(wording::Amount(stats.currentWinStreak));
    m_gamesPlayed->SetText(wording::Amount(stats.gamesPlayed));
    m_roundsWon->SetText(wording::Amount(stats.roundsWon));
    m_bestStreakEver->SetText(wording::Amount(stats.lifetimeHighestWinStreak));
    // Losses are derived: 50 games played and 30 won give "30/20". The subtraction is done in 64
    // bits.
    m_winLose->SetText(wording::Amount(stats.gamesWon) + "/" +
                       wording::Amount(int64_t(stats.gamesPlayed) - stats.gamesWon));

    // The larger share gets the big label: 40 by gin and 60 by knocking put knocking there. With
    // equal shares gin takes it.
    const bool knocksMore = stats.percentageOfGins < stats.percentageOfKnocks;
    (knocksMore ? m_pGinKnockSmall : m_pGinKnockBig)
        ->SetText(wording::Percent(stats.percentageOfGins) + " by gin");
    (knocksMore ? m_pGinKnockBig : m_pGinKnockSmall)
        ->SetText(wording::Percent(stats.percentageOfKnocks) + " by knocking");
    Object()->SetActive(true);
}

}
