#include "cardGames/endGame/StarsDataContainer.h"

namespace cardGames {

StarsDataContainer::StarsDataContainer(const SingleMatch& match, const Table* table, int32_t playersPoints,
                                       int32_t opponentsPoints, bool is2ndPlace)
{
    if (!match.IsStarsMatch())
        return;
    IsMultiplierMatch = true;
    BuyIn = match.m_buy_in;
    Thresholds = match.StarsThresholds;
    Multipliers = match.StarsMultipliers;
    PlayersPoints = playersPoints;
    OpponentsPoints = opponentsPoints;
    PointsGap = std::abs(playersPoints - opponentsPoints);
    Is2ndPlace = is2ndPlace;
    if (table) {
        MaximumCoinsReached = table->IsCapReachedOrOverriden;
        TotalLoss = table->StarsTotalLoss;
        QuitMultiplier = table->QuitMultiplier;
    }
}

float StarsDataContainer::Multiplier(bool endedByQuit) const
{
    if (endedByQuit || Multipliers.empty())
        return QuitMultiplier;
    const auto next = std::ranges::upper_bound(Thresholds, PointsGap);
    return Multipliers[std::min(size_t(next - Thresholds.begin()), Multipliers.size() - 1)];
}

}
