/*
 * Keeps the state that the mini game's views show and tells them of changes through events. Whole
 * replies come in through SetPlan and Refresh, which replace a base part of the model but keep
 * certain parts that the reply left out; single steps of a sequence go through the smaller
 * setters. Fields are written before their event is raised, so a handler reads the new values.
 * Payment, revive cost and expiry are worked out from the fields on each call.
 */
#include "features/miniGame/MiniGameModel.h"

#include "features/framework/goods/GoodKinds.h"
#include "foundation/DateUtils.h"
#include "foundation/Lists.h"

namespace features::miniGame {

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

void MiniGameProgress::SetStages(int amount, int highest, int current)
{
    // The amount is limited first, since it bounds the other two, and a minimum of 1 keeps their
    // range valid. With 10 stages, a highest of 0 becomes 0 and a current of 12 becomes 9.
    stagesAmount = std::clamp(amount, 1, mostThings);
    maxStageReached = std::clamp(highest - 1, 0, stagesAmount - 1);
    currentStage = std::clamp(current - 1, 0, stagesAmount - 1);
}

void MiniGameProgress::SetRevives(std::vector<int> costs)
{
    // The size must be taken before the list is moved away.
    revivesLeft = int(costs.size());
    reviveCostList = std::move(costs);
}

// --- the model

bool MiniGameModel::IsInCoolDown() const
{
    return cooldownEndDate > DateUtils::UnixTimestamp();
}

UserAction MiniGameModel::StartPayment() const
{
    if (plan != PlanType::Lobby && plan != PlanType::Ticket)
        return UserAction::Invalid;
    // A Lobby climb is free once its cooldown is over and costs gems before that. A Ticket climb
    // costs gems unless the tickets reach the fee and are more than 0.
    const bool paysTickets = plan == PlanType::Lobby ? !IsInCoolDown() : mainCurrency.IsSufficientBalance();
    return paysTickets ? UserAction::PayWithTickets : UserAction::PayWithGems;
}

bool MiniGameModel::IsExpired() const
{
    return DateUtils::UnixTimestamp() >= endDate;
}

std::optional<int> MiniGameModel::GetRevivalCost() const
{
    // The costs already used are skipped: with costs of 10, 20 and 40 and 2 revives left, the
    // index is 1 and the cost 20. More revives than costs make the index negative, which gives
    // nullopt.
    const auto next = std::ssize(reviveCostList) - revivesLeft;
    if (revivesLeft <= 0 || next < 0)
        return std::nullopt;
    return reviveCostList[size_t(next)];
}

void MiniGameModel::SetPlan(MiniGamePlan plan)
{
    if (plan.assetBundlePath.empty())
        plan.assetBundlePath = assetBundlePath;
    if (plan.lobbyIconPath.empty())
        plan.lobbyIconPath = lobbyIconPath;
    if (plan.mainCurrencyMaxCapacity < 1) // Not every plan limits the tickets.
        plan.mainCurrencyMaxCapacity = INT64_MAX;
    // Only the plan's part is replaced; the progress stays, and no event is raised.
    static_cast<MiniGamePlan&>(*this) = std::move(plan);
}

void MiniGameModel::Refresh(const MiniGameProgress& progress)
{
    // What must survive is copied before the assignments below overwrite it. IsPending has to see
    // the old state as well: going from C to P without new sentences drops the old ones.
    const MiniGameBoxes boxes = progress.hasBoxes ? progress : *this;
    const TollgroveGoodsList jackpot = progress.hasJackpot ? progress.jackpotGoods : jackpotGoods;
    // The sentences of a climb would hide the start of the next one.
    const bool hasClimbEnded = !IsPending() && progress.state == minigameStatePending;
    const std::vector<MiniGameAssistant> sentences =
        progress.hasAssistant || hasClimbEnded ? progress.assistant : assistant;
    static_cast<MiniGameProgress&>(*this) = progress;
    static_cast<MiniGameBoxes&>(*this) = boxes;
    jackpotGoods = jackpot;
    assistant = sentences;
    OnMainCurrencyBalanceChanged.Raise();
    OnRefreshModel.Raise();
}

void MiniGameModel::SetState(const std::string& state)
{
    this->state = state;
    OnStateChanged.Raise();
}

void MiniGameModel::UpdateMainCurrencyBalance(int64_t balance)
{
    // Setting the same balance again raises nothing.
    if (std::exchange(mainCurrency.balance, balance) != balance)
        OnMainCurrencyBalanceChanged.Raise();
}

void MiniGameModel::UpdateItemCurrencyBalance(int64_t balance)
{
    secondaryItemCurrency.balance = balance;
    OnItemCurrencyBalanceChanged.Raise(balance); // The header may show another one.
}

void MiniGameModel::AddToCurrentStage(int stages)
{
    currentStage += stages;
    maxStageReached = std::max(maxStageReached, currentStage);
    OnCurrentStageChanged.Raise();
}

void MiniGameModel::SetGoods(const MiniGameBoxes& boxes)
{
    static_cast<MiniGameBoxes&>(*this) = boxes;
    OnGoodsChanged.Raise();
}

void MiniGameModel::UpdateTierGoods(const TollgroveGoodsList& goods)
{
    tierGoods = goods;
    OnTierGoodsChanged.Raise();
}

void MiniGameModel::SetAssistant(std::vector<MiniGameAssistant> assistant)
{
    this->assistant = std::move(assistant);
    OnAssistantChanged.Raise();
}

void MiniGameModel::SetLives(int amount)
{
    revivesLeft = amount;
    OnLivesChanged.Raise();
}

// --- marks in boxes

namespace {

constexpr int fakeGoodIdSkull = 40;
constexpr int fakeGoodIdSkipOneLevel = 41; // the quantity is the number of stages
constexpr int fakeGoodIdWinAll = 42;

bool Holds(const TollgroveGoodsList& goods, int mark)
{
    // IsFakeItem comes first, as it makes sure that the list has a first good.
    return MiniGameGoodsUtilities::IsFakeItem(goods) && goods.goods.front()->id == mark;
}

}

bool MiniGameGoodsUtilities::IsFakeItem(const TollgroveGoodsList& goods)
{
    return !goods.IsEmpty() && goods.goods.front()->TypeCode() == GoodFake::goodsCode;
}

bool MiniGameGoodsUtilities::IsFakeFailItem(const TollgroveGoodsList& goods)
{
    return Holds(goods, fakeGoodIdSkull);
}

bool MiniGameGoodsUtilities::IsSkipLevelItem(const TollgroveGoodsList& goods)
{
    return Holds(goods, fakeGoodIdSkipOneLevel);
}

bool MiniGameGoodsUtilities::IsCollectAllItem(const TollgroveGoodsList& goods)
{
    return Holds(goods, fakeGoodIdWinAll);
}

int MiniGameGoodsUtilities::StagesToClimb(const TollgroveGoodsList& goods)
{
    // A quantity of 2 climbs 3 stages, the usual one and 2 more. The limit of 100 applies before
    // the number is narrowed to int.
    return IsSkipLevelItem(goods) ? int(std::clamp<int64_t>(goods.goods.front()->quantity, 0, 100)) + 1 : 1;
}

}
