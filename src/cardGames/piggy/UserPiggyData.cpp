#include "cardGames/piggy/UserPiggyData.h"

#include "cardGames/models/ModelManager.h"

namespace cardGames {

void UserPiggyData::SetDates(int32_t coinsMultiplierStartInterval, int32_t coinsMultiplierEndInterval,
                             int32_t endInterval)
{
    const auto now = DateTime::LocalNow();
    const bool hasBoost = coinsMultiplierEndInterval > 0 && CoinsMultiplier > 1;
    CoinsMultiplierStartDate = now + TimeSpan::FromSeconds(hasBoost ? coinsMultiplierStartInterval : -1);
    CoinsMultiplierEndDate = now + TimeSpan::FromSeconds(hasBoost ? coinsMultiplierEndInterval : -1);
    EndDate = now + TimeSpan::FromSeconds(endInterval);
    EndDateInterval = endInterval;
}

bool UserPiggyData::IsBoostActive() const
{
    const auto now = DateTime::LocalNow();
    return CoinsMultiplier > 1 && CoinsMultiplierStartDate <= now && now < CoinsMultiplierEndDate;
}

float UserPiggyData::GetPiggyFillPercentage() const
{
    // With an empty range the result is NaN, which matches no range of goods.
    return float((double(CoinsBalance) - double(InitialCoins)) / (double(Cap) - double(InitialCoins))) * 100;
}

bool UserPiggyData::IsPiggyFillWithinRange(float min, float max) const
{
    const float fill = GetPiggyFillPercentage();
    return min <= fill && fill <= max;
}

std::shared_ptr<IMSGoodsList> UserPiggyData::GetGoods() const
{
    for (const PiggyGoodsRange& range : GoodsRanges) {
        if (IsPiggyFillWithinRange(range.RangeMin, range.RangeMax))
            return range.Goods;
    }
    auto coins = std::make_shared<IMSGoodsList>();
    coins->SetCoinsValue(CoinsBalance);
    return coins;
}

std::shared_ptr<IMSGoodsList> UserPiggyData::GoodsWhenFull() const
{
    constexpr float full = 100;
    const auto range = std::ranges::find_if(GoodsRanges, [](const PiggyGoodsRange& each) {
        return each.RangeMin <= full && full <= each.RangeMax;
    });
    auto goods = range == GoodsRanges.end() ? std::make_shared<IMSGoodsList>()
                                            : std::make_shared<IMSGoodsList>(*range->Goods);
    goods->SetCoinsValue(Cap);
    return goods;
}

std::shared_ptr<IMSGoodsList> UserPiggyData::GoodsWithCoins(float factor) const
{
    auto goods = std::make_shared<IMSGoodsList>(*GetGoods());
    goods->SetCoinsValue(std::llround(double(CoinsBalance) * factor));
    return goods;
}

bool UserPiggyData::ShowCapacityReminder() const
{
    if (CapReminderList.empty() || CapReminderList.back().empty())
        return false;
    return GetPiggyFillPercentage() >= float(CapReminderList.back().front());
}

bool UserPiggyData::UpdateAfterMatch(const EndGamePiggyData& endGame)
{
    PrevState = PiggyState;
    PiggyState = endGame.PiggyState;
    PiggyPlanID = endGame.PiggyPlanID;
    CoinsBalance = endGame.PiggyTotalCoins;
    OnPiggyUpdated(endGame.PiggyCoinsDelta);
    return PrevState == PiggyState::Accumulating && PiggyState == PiggyState::Full;
}

void UserPiggyData::OverrideToCooldownStateWhileRefreshing()
{
    CoinsBalance = Cap = InitialCoins = 0;
    CoinsMultiplier = Cost = 0;
    CapReminderList.clear();
    EndDateInterval = 0;
    EndDate = DateTime::LocalNow() - TimeSpan::FromSeconds(1);
    PiggyState = PrevState = PiggyState::Cooldown;
    PackageID = "dummy piggy";
    PackageMetaData.clear();
    PiggyPlanID = -1;
}

bool ModelManager::UpdatePiggy(const EndGamePiggyData& endGame)
{
    return m_piggy && m_piggy->UpdateAfterMatch(endGame);
}

}
