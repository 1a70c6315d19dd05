/*
 * Works out what the piggy bank holds and whether its boost runs, from balances and dates that the
 * server's data set. SetDates turns intervals into the local dates that IsBoostActive compares
 * with the clock. The fill percentage picks the goods range in GetGoods, on which GoodsWithCoins
 * builds its copy. UpdateAfterMatch moves the state on and tells the listeners.
 */
#include "cardGames/piggy/UserPiggyData.h"

#include <algorithm>

namespace cardGames {

void UserPiggyData::SetDates(int32_t coinsMultiplierStartInterval, int32_t coinsMultiplierEndInterval,
                             int32_t endInterval)
{
    const auto now = DateTime::LocalNow();
    const bool hasBoost = coinsMultiplierEndInterval > 0 && coinsMultiplier > 1;
    // For example, a boost of 600 s in a bank that ends in 300 s is cut to 300 s.
    if (endInterval > 0) // The offer ends with the bank.
        coinsMultiplierEndInterval = std::min(coinsMultiplierEndInterval, endInterval);
    // Without a boost both dates lie one second in the past, so IsBoostActive is false.
    coinsMultiplierStartDate = now + TimeSpan::FromSeconds(hasBoost ? coinsMultiplierStartInterval : -1);
    coinsMultiplierEndDate = now + TimeSpan::FromSeconds(hasBoost ? coinsMultiplierEndInterval : -1);
    endDate = now + TimeSpan::FromSeconds(endInterval);
    endDateInterval = endInterval;
}

bool UserPiggyData::IsBoostActive() const
{
    const auto now = DateTime::LocalNow();
    return coinsMultiplier > 1 && coinsMultiplierStartDate <= now && now < coinsMultiplierEndDate;
}

// With 100 initial coins, a cap of 1100 and a balance of 600 this gives 500 / 1000, or 50. The
// result isn't clamped.
float UserPiggyData::GetPiggyFillPercentage() const
{
    // With an empty range the result is NaN, which matches no range of goods.
    return float((double(coinsBalance) - double(initialCoins)) / (double(cap) - double(initialCoins))) * 100;
}

bool UserPiggyData::IsPiggyFillWithinRange(float min, float max) const
{
    const float fill = GetPiggyFillPercentage();
    return min <= fill && fill <= max;
}

std::shared_ptr<IMSGoodsList> UserPiggyData::GetGoods() const
{
    // Both ends of a range are inclusive, so where two ranges meet the earlier one wins.
    for (const PiggyGoodsRange& range : goodsRanges) {
        if (IsPiggyFillWithinRange(range.rangeMin, range.rangeMax))
            return range.goods;
    }
    auto coins = std::make_shared<IMSGoodsList>();
    coins->SetCoinsValue(coinsBalance);
    return coins;
}

std::shared_ptr<IMSGoodsList> UserPiggyData::GoodsWithCoins(float factor) const
{
    // The copy keeps the new coin value out of the goods that the range shares.
    auto goods = std::make_shared<IMSGoodsList>(*GetGoods());
    goods->SetCoinsValue(std::llround(double(coinsBalance) * factor));
    return goods;
}

bool UserPiggyData::ShowCapacityReminder() const
{
    if (capReminderList.empty() || capReminderList.back().empty())
        return false;
    return GetPiggyFillPercentage() >= float(capReminderList.back().front());
}

bool UserPiggyData::UpdateAfterMatch(const EndGamePiggyData& endGame)
{
    prevState = piggyState;
    piggyState = endGame.piggyState;
    piggyPlanID = endGame.piggyPlanID;
    coinsBalance = endGame.piggyTotalCoins;
    // Raised last, so that listeners see the new state and balance.
    OnPiggyUpdated.Raise(endGame.piggyCoinsDelta);
    return prevState == PiggyState::Accumulating && piggyState == PiggyState::Full;
}

void UserPiggyData::OverrideToCooldownStateWhileRefreshing()
{
    coinsBalance = cap = initialCoins = 0;
    coinsMultiplier = cost = 0;
    capReminderList.clear();
    endDateInterval = 0;
    endDate = DateTime::LocalNow() - TimeSpan::FromSeconds(1);
    piggyState = prevState = PiggyState::Cooldown;
    packageID = "dummy piggy";
    packageMetaData.clear();
    piggyPlanID = -1;
}

}
