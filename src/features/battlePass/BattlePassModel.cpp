#include "features/battlePass/BattlePassModel.h"

#include "foundation/DateUtils.h"

namespace features::battlePass {

bool BattlePassStepModel::IsCollectable() const
{
    return Status == BattlePassModel::BATTLEPASS_STATE_COMPLETED && !Prize.IsEmpty();
}

bool BattlePassModel::IsExpired() const
{
    return DateUtils::UnixTimestamp() >= EndDate;
}

bool BattlePassModel::HasEligiblePaidPlan() const
{
    return Tiers.size() >= size_t(Tier::Premium1) && Tiers[size_t(Tier::Premium1) - 1].Eligible;
}

// The first product stands for the free row.
const BattlePassProductModel* BattlePassModel::PaidProduct() const
{
    return Products.size() > 1 ? &Products[1] : nullptr;
}

const std::vector<BattlePassStepModel>& BattlePassModel::StepsOf(Tier tier) const
{
    static const std::vector<BattlePassStepModel> none;
    const auto index = size_t(tier) - 1;
    return index < Tiers.size() ? Tiers[index].Steps : none;
}

int BattlePassModel::UncollectedSteps() const
{
    int64_t uncollected = 0;
    for (const BattlePassTierModel& tier : Tiers)
        if (tier.Eligible)
            uncollected += std::ranges::count_if(tier.Steps, &BattlePassStepModel::IsCollectable);
    return int(uncollected);
}

void BattlePassModel::SetCollected(std::optional<std::pair<Tier, int>> step)
{
    for (size_t tier = 0; tier < Tiers.size(); ++tier)
        for (BattlePassStepModel& each : Tiers[tier].Steps)
            if (Tiers[tier].Eligible && each.IsCollectable() &&
                (!step || *step == std::pair(Tier(tier + 1), each.ID)))
                each.Status = BATTLEPASS_STATE_AWARDED;
}

int BattlePassModel::Notifications() const
{
    return UncollectedSteps() + (IsVaultLocked() ? 0 : std::max(0, VaultCompletedBulk - OldVaultBulk));
}

int64_t BattlePassModel::LargestCoinsPrize() const
{
    int64_t largest = 0;
    for (const BattlePassTierModel& tier : Tiers)
        for (const BattlePassStepModel& step : tier.Steps)
            largest = std::max(largest, GetGoodsCoinsValue(step.Prize));
    return largest;
}

float BattlePassModel::PositionOf(int progress) const
{
    const auto& steps = StepsOf(Tier::Free);
    for (size_t i = 1; i < steps.size(); ++i) {
        const int last = steps[i - 1].Threshold;
        if (progress < steps[i].Threshold)
            return float(i - 1) +
                   std::max(0.F, float(progress - last) / float(std::max(1, steps[i].Threshold - last)));
    }
    return float(std::max<size_t>(steps.size(), 1) - 1);
}

BattlePassBar BattlePassModel::Bar() const
{
    const auto& steps = StepsOf(Tier::Free);
    if (steps.empty())
        return {};
    if (FillsVault())
        return {(CurrentProgress - steps.back().Threshold) % VaultBulkThreshold, VaultBulkThreshold};
    const auto next = std::min(size_t(std::max(CurrentStage, 0)), steps.size() - 1);
    const int last = next > 0 ? steps[next - 1].Threshold : 0;
    return {std::min(CurrentProgress, steps[next].Threshold) - last, steps[next].Threshold - last};
}

}
