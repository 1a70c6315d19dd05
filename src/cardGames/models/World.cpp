#include "cardGames/models/World.h"

#include "cardGames/models/ModelManager.h"

namespace cardGames {

bool Match::IsLocked() const
{
    const auto models = ModelManager::Instance();
    const int32_t level = models && models->m_user ? models->m_user->GetLevel() : 0;
    return m_min_level == -1 || level < m_min_level;
}

int32_t Match::Coins4PointsMaxPointsDifference() const
{
    return Coins4PointsFactor <= 0 ? 0 : Coins4PointsCap / Coins4PointsFactor;
}

float SingleMatch::MaxMultiplier() const
{
    if (!IsStarsMatch())
        return 1;
    return StarsMultipliers.empty() ? 0 : StarsMultipliers.back();
}

void Page::AddMatch(std::shared_ptr<Match> match, int32_t idx)
{
    const auto place = idx < 0 ? Matches.end() : Matches.begin() + std::min(size_t(idx), Matches.size());
    Matches.insert(place, std::move(match));
}

}
