#include "features/battlePass/BattlePassModel.h"

#include "foundation/DateUtils.h"

namespace features::battlePass {

bool BattlePassStepModel::IsCollectable() const
{
    return status == BattlePassModel::battlePassStateCompleted && !prize.IsEmpty();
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
    const auto index = size_t(tier) - 1;
    return index < tiers.size() ? tiers[index].steps : none;
}

std::vector<std::pair<Tier, int>> BattlePassModel::UncollectedPrizes() const
{
    std::vector<std::pair<Tier, int>> uncollected;
    for (size_t i = 0; i < tiers.size(); ++i)
        for (const BattlePassStepModel& step : tiers[i].steps)
            if (tiers[i].eligible && step.IsCollectable())
                uncollected.emplace_back(Tier(i + 1), step.id);
    return uncollected;
}

void BattlePassModel::SetCollected(Tier tier, int step)
{
    for (size_t i = 0; i < tiers.size(); ++i)
        for (BattlePassStepModel& each : tiers[i].steps)
            if (Tier(i + 1) == tier && each.id == step)
                each.status = battlePassStateAwarded;
}

int BattlePassModel::Notifications() const
{
    return UncollectedSteps() + (IsVaultLocked() ? 0 : std::max(0, vaultCompletedBulk - oldVaultBulk));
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
    for (size_t i = 1; i < steps.size(); ++i) {
        const int last = steps[i - 1].threshold;
        if (progress < steps[i].threshold)
            return float(i - 1) +
                   std::max(0.F, float(progress - last) / float(std::max(1, steps[i].threshold - last)));
    }
    return float(std::max<size_t>(steps.size(), 1) - 1);
}

int BattlePassModel::CrownsADayTo(int step) const
{
    constexpr double day = 86'400;
    if (step < 1 || step > StepCount())
        return 0;
    const int missing = std::max(0, StepsOf(Tier::Free)[size_t(step) - 1].threshold - currentProgress);
    return int(std::ceil(missing / std::max(1.0, double(endDate - engine::Clock::UnixSeconds()) / day)));
}

BattlePassBar BattlePassModel::Bar() const
{
    const auto& steps = StepsOf(Tier::Free);
    if (steps.empty())
        return {};
    const auto thresholdOf = [&](size_t step) { return step > 0 ? steps[step - 1].threshold : 0; };
    const auto reached = std::min(size_t(std::max(currentStage, 0)), steps.size());
    if (FillsVault()) // It may open before the last step.
        return {(currentProgress - thresholdOf(reached)) % vaultBulkThreshold, vaultBulkThreshold};
    const size_t next = std::min(reached + 1, steps.size());
    const int last = thresholdOf(next - 1);
    return {std::min(currentProgress, thresholdOf(next)) - last, thresholdOf(next) - last};
}

}
