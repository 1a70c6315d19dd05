/*
 * Works out what the points and the match have paid. The side bet is built first, and
 * EndGameAwards then uses it to split the total payout, or takes the figures of the stars instead
 * when the match has a multiplier.
 */
#include "cardGames/endGame/EndGameAwards.h"

#include "common/base/Log.h"

namespace cardGames {

SideBetContainer::SideBetContainer(const Match& match, const Table& table, int64_t payout,
                                   int64_t coinBalance)
    : factor(match.coins4PointsFactor), payout(std::abs(payout))
{
    // Leaving here keeps hasActiveSideBet false, so the summaries treat the table as one without a
    // side bet.
    if (factor < 1) {
        LogError("Table " + match.id + " pays coins for points, but has no price for a point");
        return;
    }
    hasActiveSideBet = true;
    // The member has lost its sign, unlike the parameter: a payout of -600 at 50 a point gives 12
    // points.
    pointsDiff = int(this->payout / factor);
    maximumCoinsReached = table.isCapReachedOrOverridden;
    if (maximumCoinsReached)
        return;

    cap = std::min<int64_t>(match.coins4PointsCap, coinBalance);
    if (this->payout == 0)
        Log("No coins are paid for points at table " + match.id);
    else if (this->payout > match.coins4PointsCap) // The player's balance may be lower after the match.
        LogWarning(Format("The payout of {0} is above the cap of {1} at table {2}", this->payout,
                          match.coins4PointsCap, match.id));
    else if (this->payout < factor)
        LogWarning(Format("The payout of {0} is below the price of a point, {1}, at table {2}", this->payout,
                          factor, match.id));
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
        // The total includes the side bet, which is shown apart: 1000 with a side bet of 300
        // leaves 700.
        coinsPayout -= sideBet.payout;
    }
}

}
