/*
 * Copies the stars settings and the score of a match into one snapshot, from which the multiplier
 * for the points gap is chosen.
 */
#include "cardGames/endGame/StarsDataContainer.h"

namespace cardGames {

StarsDataContainer::StarsDataContainer(const SingleMatch& match, const Table* table, int32_t playersPoints,
                                       int32_t opponentsPoints, bool is2ndPlace)
{
    // Other matches keep the defaults, so their Multiplier is the initial quitMultiplier of 1.
    if (!match.IsStarsMatch())
        return;
    isMultiplierMatch = true;
    buyIn = match.buyIn;
    thresholds = match.starsThresholds;
    multipliers = match.starsMultipliers;
    this->playersPoints = playersPoints;
    this->opponentsPoints = opponentsPoints;
    pointsGap = std::abs(playersPoints - opponentsPoints);
    this->is2ndPlace = is2ndPlace;
    if (table) {
        maximumCoinsReached = table->isCapReachedOrOverridden;
        totalLoss = table->starsTotalLoss;
        quitMultiplier = table->quitMultiplier;
    }
}

float StarsDataContainer::Multiplier(bool endedByQuit) const
{
    if (endedByQuit || multipliers.empty())
        return quitMultiplier;
    // With thresholds 10, 20 and 30 a gap of 10 already picks index 1; a gap of 30 gives 3, which
    // is cut to the last multiplier.
    const auto next = std::ranges::upper_bound(thresholds, pointsGap);
    return multipliers[std::min(size_t(next - thresholds.begin()), multipliers.size() - 1)];
}

}
