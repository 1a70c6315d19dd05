/*
 * Keeps the state of the climb and tells the views about changes through events. Server replies
 * come in through Refresh, which replaces the progress as a whole, or through the small setters,
 * which change one part and raise the event for it. The static Of functions and the setters of
 * MiniGameProgress turn the server's codes and counts into the model's own form first. The goods
 * utilities at the end recognise boxes that hold a mark instead of a prize.
 */
#include "features/minigame/MiniGameModel.h"

#include "features/framework/goods/GoodKinds.h"
#include "foundation/DateUtils.h"

namespace features::minigame {

// --- what the server says

MiniGameAssistant MiniGameAssistant::Of(std::string sentenceId, std::string_view openId,
                                        std::string_view closeId)
{
    constexpr std::string_view onEndPanel = "4";
    constexpr std::string_view waitsForTap = "1";
    return {.sentenceId = std::move(sentenceId),
            .isOnEndPanel = openId == onEndPanel,
            .waitsForTap = closeId == waitsForTap};
}

MiniGameBoxes MiniGameBoxes::Of(TollgroveGoodsList won, std::vector<TollgroveGoodsList> others)
{
    constexpr size_t mostBoxes = 6;
    // The won list takes one box, so five others are the most that fit: 1 + 5 = 6.
    if (others.size() >= mostBoxes)
        throw Error("there are too many boxes");
    return {std::move(won), std::move(others)};
}

void MiniGameProgress::SetStages(int amount, int highest, int current)
{
    constexpr int mostStages = 60;
    // StagesAmount must be set first, because it bounds both indexes below, and its minimum of 1
    // keeps their upper bound from going below 0. With amount 10, highest 4 and current 12, the
    // results are 10, 3 and 9. A count of 0 also ends up as index 0.
    StagesAmount = std::clamp(amount, 1, mostStages);
    MaxStageReached = std::clamp(highest - 1, 0, StagesAmount - 1);
    CurrentStage = std::clamp(current - 1, 0, StagesAmount - 1);
}

void MiniGameProgress::SetRevives(std::vector<int> costs)
{
    // The size is read before the list is moved from, since it can't be relied on afterwards.
    RevivesLeft = int(costs.size());
    ReviveCostList = std::move(costs);
}

// --- the model

bool MiniGameModel::IsInCoolDown() const
{
    return CooldownEndDate > DateUtils::UnixTimestamp();
}

bool MiniGameModel::IsExpired() const
{
    return DateUtils::UnixTimestamp() >= EndDate;
}

std::optional<int> MiniGameModel::GetRevivalCost() const
{
    // The list keeps its length while RevivesLeft falls, so the difference is the number of
    // revives used since the reply. With costs {10, 20, 30}, 3 left gives index 0 and cost 10, and
    // 2 left gives index 1 and cost 20. More revives than costs would make the index negative,
    // which also returns nullopt.
    const auto next = std::ssize(ReviveCostList) - RevivesLeft;
    if (RevivesLeft <= 0 || next < 0)
        return std::nullopt;
    return ReviveCostList[size_t(next)];
}

void MiniGameModel::Refresh(const MiniGameProgress& progress)
{
    // Both copies are taken before the assignment below overwrites the old values that they may
    // have to preserve.
    const MiniGameBoxes boxes = progress.HasBoxes ? progress : *this;
    const TollgroveGoodsList jackpot = progress.HasJackpot ? progress.JackpotGoods : JackpotGoods;
    static_cast<MiniGameProgress&>(*this) = progress;
    static_cast<MiniGameBoxes&>(*this) = boxes;
    JackpotGoods = jackpot;
    onMainCurrecyBalanceChanged.Raise();
    onItemCurrecyBalanceChanged.Raise(SecondaryItemCurrency.balance);
    // Raised last, when all fields are in place. Refresh doesn't raise onStateChanged or
    // onTierGoodsChanged, so a view that shows those parts must follow this event too.
    onRefreshModel.Raise();
}

void MiniGameModel::SetState(const std::string& state)
{
    State = state;
    onStateChanged.Raise();
}

void MiniGameModel::UpdateMainCurrencyBalance(int64_t balance)
{
    // exchange stores the new balance and returns the old one, so listeners hear only of real
    // changes.
    if (std::exchange(MainCurrency.balance, balance) != balance)
        onMainCurrecyBalanceChanged.Raise();
}

void MiniGameModel::UpdateItemCurrencyBalance(int64_t balance)
{
    if (std::exchange(SecondaryItemCurrency.balance, balance) != balance)
        onItemCurrecyBalanceChanged.Raise(balance);
}

void MiniGameModel::AddToCurrentStage(int stages)
{
    CurrentStage += stages;
    MaxStageReached = std::max(MaxStageReached, CurrentStage);
    onCurrentStageChanged.Raise();
}

void MiniGameModel::SetGoods(const MiniGameBoxes& boxes)
{
    static_cast<MiniGameBoxes&>(*this) = boxes;
    onGoodsChanged.Raise();
}

void MiniGameModel::UpdateTierGoods(const TollgroveGoodsList& goods)
{
    TierGoods = goods;
    onTierGoodsChanged.Raise();
}

void MiniGameModel::SetAssistant(std::vector<MiniGameAssistant> assistant)
{
    Assistant = std::move(assistant);
    onAssitantChanged.Raise();
}

void MiniGameModel::SetLives(int amount)
{
    // Leaves ReviveCostList as it is, which is what moves GetRevivalCost on to the next price.
    RevivesLeft = amount;
    onLivesChanged.Raise();
}

// --- marks in boxes

namespace {

constexpr int FAKE_GOOD_ID_SKULL = 40;
constexpr int FAKE_GOOD_ID_SKIP_ONE_LEVEL = 41; // the quantity is the number of stages
constexpr int FAKE_GOOD_ID_WIN_ALL = 42;

bool Holds(const TollgroveGoodsList& goods, int mark)
{
    // IsFakeItem comes first because it rules out an empty list before front() is used.
    return MiniGameGoodsUtilities::IsFakeItem(goods) && goods.Goods.front()->ID == mark;
}

}

bool MiniGameGoodsUtilities::IsFakeItem(const TollgroveGoodsList& goods)
{
    return !goods.IsEmpty() && goods.Goods.front()->TypeCode() == GoodFake::CODE;
}

bool MiniGameGoodsUtilities::IsFakeFailItem(const TollgroveGoodsList& goods)
{
    return Holds(goods, FAKE_GOOD_ID_SKULL);
}

bool MiniGameGoodsUtilities::IsSkipLevelItem(const TollgroveGoodsList& goods)
{
    return Holds(goods, FAKE_GOOD_ID_SKIP_ONE_LEVEL);
}

bool MiniGameGoodsUtilities::IsCollectAllItem(const TollgroveGoodsList& goods)
{
    return Holds(goods, FAKE_GOOD_ID_WIN_ALL);
}

int MiniGameGoodsUtilities::StagesToClimb(const TollgroveGoodsList& goods)
{
    // The quantity counts the stages skipped on top of the normal step, so 2 gives 3 stages.
    // Clamping happens in 64 bits, before the cast to int could cut the number.
    return IsSkipLevelItem(goods) ? int(std::clamp<int64_t>(goods.Goods.front()->Quantity, 0, 100)) + 1 : 1;
}

}
