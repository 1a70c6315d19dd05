/*
 * Reads the marks in a box's goods and keeps the player's pickers and multiplier consistent. New
 * progress and a new picker count both pass through SetCurrentFactor, so the factor falls when the
 * player can no longer pay it. The events are raised after the fields are set.
 */
#include "features/picker/PickerModel.h"

#include "features/framework/goods/GoodKinds.h"

namespace features::picker {

namespace {

// The marks in a box that holds no goods.
constexpr int firstGem = 30;
constexpr int lastGem = 34;
constexpr int jackpotItem = 35;
constexpr int disqualifyItem = 36;
constexpr int emptyItem = 37;

int MarkIn(const TollgroveGoodsList& goods)
{
    // 0 lies outside the marks above, so goods without a fake good match none of them.
    const auto mark = goods.GetGood<GoodFake>();
    return mark ? mark->id : 0;
}

}

bool PickerGoodsExtension::IsJackpotItem(const TollgroveGoodsList& goods)
{
    return MarkIn(goods) == jackpotItem;
}

bool PickerGoodsExtension::IsDisqualifyItem(const TollgroveGoodsList& goods)
{
    return MarkIn(goods) == disqualifyItem;
}

bool PickerGoodsExtension::IsEmptyItem(const TollgroveGoodsList& goods)
{
    return MarkIn(goods) == emptyItem;
}

int PickerGoodsExtension::GetGemId(const TollgroveGoodsList& goods)
{
    const int mark = MarkIn(goods);
    return mark >= firstGem && mark <= lastGem ? mark : -1;
}

int PickerGoodsExtension::GetGemQuantity(const TollgroveGoodsList& goods)
{
    return IsPickerGemItem(goods) ? int(goods.GetGood<GoodFake>()->quantity) : 0;
}

int PickerGoodsExtension::GetPickerQuantity(const TollgroveGoodsList& goods)
{
    int64_t quantity = 0;
    for (const auto& good : goods.GetGoodsOfType<GoodPicker>())
        quantity += good->quantity;
    return int(quantity);
}

bool PickerProgressModel::IsBoxWhole(int index) const
{
    return index >= 0 && index < std::ssize(boxesState) && boxesState[size_t(index)] > 0;
}

void PickerModel::SetProgress(const PickerProgressModel& progress)
{
    // Replaces only the progress. The active plan, the tables and the subscribers stay.
    static_cast<PickerProgressModel&>(*this) = progress;
    m_undelivered = 0;
    SetCurrentFactor(m_factor);
    OnPlanChanged.Raise();
}

void PickerModel::SetPickers(int amount, int undelivered)
{
    pickersAmount = std::max(0, amount);
    // Added up, as pickers from an earlier box may still be on their way.
    m_undelivered += undelivered;
    SetCurrentFactor(m_factor);
    OnPicksAmountChanged.Raise();
}

void PickerModel::ShowDelivered(int amount)
{
    m_undelivered = std::max(0, m_undelivered - amount);
    OnPicksAmountChanged.Raise();
}

int PickerModel::AffordableFactor() const
{
    // With 3 pickers and a maximum of 5 this is 3. With no pickers it is 1, so the factor never
    // falls to 0.
    return std::clamp(pickersAmount, 1, std::max(1, maxPickerMultiplier));
}

void PickerModel::SetCurrentFactor(int factor)
{
    const int allowed = std::clamp(factor, 1, AffordableFactor());
    // Stores the new value before the event, which comes only with a real change.
    if (std::exchange(m_factor, allowed) != allowed)
        OnFactorChanged.Raise(allowed);
}

}
