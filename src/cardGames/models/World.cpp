/*
 * Works out the limits of a table offer and places offers on a page.
 */
#include "cardGames/models/World.h"

#include "cardGames/models/ModelManager.h"

namespace cardGames {

bool Match::IsLocked() const
{
    const auto models = ModelManager::Instance();
    // Without a signed-in player the level is 0, which locks tables from minLevel 1 upwards.
    const int32_t level = models && models->user ? models->user->GetLevel() : 0;
    return minLevel == -1 || level < minLevel;
}

int32_t Match::Coins4PointsMaxPointsDifference() const
{
    // Rounds down: a cap of 1000 at 300 coins a point gives 3.
    return coins4PointsFactor <= 0 ? 0 : int32_t(coins4PointsCap / coins4PointsFactor);
}

float SingleMatch::MaxMultiplier() const
{
    if (!IsStarsMatch())
        return 1;
    return starsMultipliers.empty() ? 0 : starsMultipliers.back();
}

void Page::AddMatch(std::shared_ptr<Match> match, int32_t idx)
{
    // An index past the end is cut to the size, so it appends.
    const auto place = idx < 0 ? matches.end() : matches.begin() + std::min(size_t(idx), matches.size());
    matches.insert(place, std::move(match));
}

}
