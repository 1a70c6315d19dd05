#include "cardGames/endGame/EndGameAwards.h"

#include "common/base/Log.h"

namespace cardGames {

SideBetContainer::SideBetContainer(const Match& match, const Table& table, int64_t payout,
                                   int64_t coinBalance)
    : Factor(match.Coins4PointsFactor), Payout(std::abs(payout))
{
    if (Factor < 1) {
        LogError("current C4P match has coins factor of 0!!! CHECK THE DB");
        return;
    }
    HasActiveSideBet = true;
    PointsDiff = int(Payout / Factor);
    MaximumCoinsReached = table.IsCapReachedOrOverriden;
    if (MaximumCoinsReached)
        return;

    Cap = std::min<int64_t>(match.Coins4PointsCap, coinBalance);
    if (Payout == 0)
        LogWarning(
            "payout was 0, while possible it really shouldn't happen. bad data from server for match: " +
            match.m_id);
    if (Payout >= Cap) {
        LogWarning(Format("c4p payout of {0} is beyond the cap of {1}. bad data from server for match: {2}",
                          Payout, Cap, match.m_id));
        Log("if the player lost all his money this will trigger but this is false-positive!");
    }
    if (Payout < Factor)
        LogWarning(Format("factor = {0} > cap = {1}. cap should've been set to reach? table ID: {2}", Factor,
                          Cap, match.m_id));
}

EndGameAwards::EndGameAwards(cardGames::EndAs endAs, int64_t xpPayout, const SideBetContainer& sideBet,
                             const StarsDataContainer& starsData, int64_t totalCoinsPayout)
    : EndAs(endAs), XpPayout(xpPayout), CoinsPayout(totalCoinsPayout), sideBet(sideBet)
{
    if (starsData.IsMultiplierMatch) {
        StarsData = starsData;
        StarsTotalLoss = starsData.TotalLoss;
        Multiplier = starsData.Multiplier(IsQuit(endAs));
    } else if (sideBet.HasActiveSideBet && IsWon(endAs)) {
        CoinsPayout -= sideBet.Payout;
    }
}

void EndGameAwards::SubtractBuyIn(int64_t buyIn)
{
    if (IsWon(EndAs))
        CoinsPayout -= buyIn;
    else
        BuyInLost = buyIn;
}

}
