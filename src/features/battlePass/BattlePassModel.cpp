/*
 * Works out what the views show of a season from the plan and the progress that the model
 * inherits. Tiers count from 1 but vectors from 0, so the row lookups subtract one and check the
 * range before they read. Positions and bars follow the thresholds of the free row. SetCollected
 * writes a status into the model; the other functions leave it as it is.
 */
#include "features/battlePass/BattlePassModel.h"

#include "features/framework/goods/GoodKinds.h"
#include "foundation/DateUtils.h"

namespace features::battlePass {

bool BattlePassStepModel::IsCollectable() const
{
    return status == BattlePassModel::battlePassStateCompleted && !prize.IsEmpty();
}

TollgroveGoodsList BattlePassLeftovers::All() const
{
    // The coins go into a copy, so oldGoods keeps its contents and a second call does not add them
    // twice.
    TollgroveGoodsList all = oldGoods;
    if (awardedVault > 0)
        all.AddGood(std::make_shared<GoodCoins>(awardedVault, 0));
    return all;
}

bool BattlePassModel::IsExpired() const
{
    return DateUtils::UnixTimestamp() >= endDate;
}

bool BattlePassModel::HasEligiblePaidPlan() const
{
    return tiers.size() >= size_t(Tier::Premium1) && tiers[size_t(Tier::Premium1) - 1].eligible;
}

// The first product stands for the free row.
const BattlePassProductModel* BattlePassModel::PaidProduct() const
{
    return products.size() > 1 ? &products[1] : nullptr;
}

const std::vector<BattlePassStepModel>& BattlePassModel::StepsOf(Tier tier) const
{
    static const std::vector<BattlePassStepModel> none;
    // A tier of 0, as in Tier{}, wraps to the largest size_t and gets the empty list too.
    const auto index = size_t(tier) - 1;
    return index < tiers.size() ? tiers[index].steps : none;
}

int BattlePassModel::UncollectedSteps() const
{
    int uncollected = 0;
    for (const BattlePassTierModel& tier : tiers)
        if (tier.eligible)
            uncollected += int(std::ranges::count_if(tier.steps, &BattlePassStepModel::IsCollectable));
    return uncollected;
}

void BattlePassModel::SetCollected(Tier tier, int index)
{
    if (size_t(index) < StepsOf(tier).size()) // The season may have ended meanwhile.
        tiers[size_t(tier) - 1].steps[size_t(index)].status = battlePassStateAwarded;
}

int BattlePassModel::Notifications() const
{
    // With 5 fillings and 3 of them seen, the vault adds 2. A count below the seen one adds
    // nothing.
    return UncollectedSteps() + (FillsVault() ? std::max(0, vaultCompletedBulk - oldVaultBulk) : 0);
}

int64_t BattlePassModel::LargestCoinsPrize() const
{
    int64_t largest = 0;
    for (const BattlePassTierModel& tier : tiers)
        for (const BattlePassStepModel& step : tier.steps)
            largest = std::max(largest, GetGoodsCoinsValue(step.prize));
    return largest;
}

float BattlePassModel::PositionOf(int progress) const
{
    const auto& steps = StepsOf(Tier::Free);
    // With thresholds 10, 30 and 60, 40 crowns give 1 + 10/30 = 1.33. Fewer than 10 give 0, and 60
    // or more give 2.
    for (size_t i = 1; i < steps.size(); ++i) {
        const int last = steps[i - 1].threshold;
        if (progress < steps[i].threshold)
            return float(i - 1) +
                   std::max(0.F, float(progress - last) / float(std::max(1, steps[i].threshold - last)));
    }
    return float(std::max<size_t>(steps.size(), 1) - 1);
}

BattlePassBar BattlePassModel::Bar() const
{
    const auto& steps = StepsOf(Tier::Free);
    if (steps.empty())
        return {};
    const auto thresholdOf = [&](size_t step) { return step > 0 ? steps[step - 1].threshold : 0; };
    const auto reached = std::min(size_t(std::max(currentStage, 0)), steps.size());
    // With a last threshold of 60, 180 crowns and 50 per filling, 120 % 50 shows 20/50. FillsVault
    // implies a threshold above zero, so the division holds.
    if (FillsVault()) // It may open before the last step.
        return {(currentProgress - thresholdOf(reached)) % vaultBulkThreshold, vaultBulkThreshold};
    // With thresholds 10 and 30, stage 1 and 25 crowns show 15/20. After the last step the bar
    // stays on that step and is full.
    const size_t next = std::min(reached + 1, steps.size());
    const int last = thresholdOf(next - 1);
    return {std::min(currentProgress, thresholdOf(next)) - last, thresholdOf(next) - last};
}

}
