#include "cardGames/endGame/EndGameAwards.h"

#include "common/base/Log.h"

namespace cardGames {

SideBetContainer::SideBetContainer(const Match& match, const Table& table, int64_t payout,
                                   int64_t coinBalance)
    : factor(match.coins4PointsFactor), payout(std::abs(payout))
{
    if (factor < 1) {
        LogError("current C4P match has coins factor of 0!!! CHECK THE DB");
        return;
    }
    hasActiveSideBet = true;
    pointsDiff = int(this->payout / factor);
    maximumCoinsReached = table.isCapReachedOrOverridden;
    if (maximumCoinsReached)
        return;

    cap = std::min<int64_t>(match.coins4PointsCap, coinBalance);
    if (this->payout == 0)
        LogWarning(
            "payout was 0, while possible it really shouldn't happen. bad data from server for match: " +
            match.id);
    if (this->payout >= cap) {
        LogWarning(Format("c4p payout of {0} is beyond the cap of {1}. bad data from server for match: {2}",
                          this->payout, cap, match.id));
        Log("if the player lost all his money this will trigger but this is false-positive!");
    }
    if (this->payout < factor)
        LogWarning(Format("factor = {0} > cap = {1}. cap should've been set to reach? table ID: {2}", factor,
                          cap, match.id));
}

EndGameAwards::EndGameAwards(cardGames::EndAs endAs, int64_t xpPayout, const SideBetContainer& sideBet,
                             const StarsDataContainer& starsData, int64_t totalCoinsPayout)
    : endAs(endAs), xpPayout(xpPayout), coinsPayout(totalCoinsPayout), sideBet(sideBet)
{
    if (starsData.isMultiplierMatch) {
        this->starsData = starsData;
        starsTotalLoss = starsData.totalLoss;
        multiplier = starsData.Multiplier(IsQuit(endAs));
    } else if (sideBet.hasActiveSideBet && IsWon(endAs)) {
        coinsPayout -= sideBet.payout;
    }
}

}
