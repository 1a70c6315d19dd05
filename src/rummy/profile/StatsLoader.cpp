#include "rummy/profile/StatsLoader.h"

#include "rummy/models/RummyUserStats.h"

namespace rummy {

REGISTER_COMPONENT(StatsLoader)

void StatsLoader::Describe(Members<StatsLoader>& members)
{
    members.Field("winStreak", &StatsLoader::m_winStreak)
        .Field("gamesPlayed", &StatsLoader::m_gamesPlayed)
        .Field("roundsWon", &StatsLoader::m_roundsWon)
        .Field("bestStreakEver", &StatsLoader::m_bestStreakEver)
        .Field("winLose", &StatsLoader::m_winLose)
        .Field("pGinKnockBig", &StatsLoader::m_ginKnockBig)
        .Field("pGinKnockSmall", &StatsLoader::m_ginKnockSmall);
}

void StatsLoader::FillStats(const RummyUserStats& stats)
{
    m_winStreak->SetText(std::to_string(stats.CurrentWinStreak));
    m_gamesPlayed->SetText(std::to_string(stats.GamesPlayed));
    m_roundsWon->SetText(std::to_string(stats.RoundsWon));
    m_bestStreakEver->SetText(std::to_string(stats.LifetimeHighestWinStreak));
    m_winLose->SetText(Format("{0}/{1}", stats.GamesWon, int64_t(stats.GamesPlayed) - stats.GamesWon));

    const bool knocksMore = stats.PercentageOfGins < stats.PercentageOfKnocks;
    (knocksMore ? m_ginKnockSmall : m_ginKnockBig)->SetText(Format("{0}% Ginner", stats.PercentageOfGins));
    (knocksMore ? m_ginKnockBig : m_ginKnockSmall)->SetText(Format("{0}% Knocker", stats.PercentageOfKnocks));
    Object()->SetActive(true);
}

}
