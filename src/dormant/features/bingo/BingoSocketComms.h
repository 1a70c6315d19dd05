/*
 * Declares the receiving side of bingo's server traffic and the requests that testers can make.
 * Subscribers listen to one event for each kind of message, and to the inherited OnErrorReceived
 * for those that were refused or can't be read. The debug builders are static and keep no state,
 * so they work without a BingoSocketComms.
 */
#pragma once

#include "dormant/features/framework/comm/FeatureSocketComms.h"
#include "features/bingo/BingoModel.h"

namespace features::bingo {

// Receives what BingoParser reads, and raises an event for each message.
class BingoSocketComms final : public FeatureSocketComms {
public:
    // Registration happens here, so no further call is needed before messages can arrive.
    explicit BingoSocketComms(const Ref<ICommsGameAdapter>& comms);

    Event<const BingoPlanModel&> OnPlanMessageReceived;
    Event<const BingoProgressModel&> OnPlanProgressMessageReceived;
    Event<const BingoDrawBallModel&> OnDrawBallMessageReceived;
    Event<const BingoCollectionModel&> OnTierCollectionMessageReceived;
    Event<const BingoCollectionModel&> OnPlanCollectionMessageReceived;
    Event<const BingoUseBlockBreakerBoosterModel&> OnUseBlockBreakerBoosterMessageReceived;
    Event<const BingoUseMagnetBoosterModel&> OnUseMagnetBoosterMessageReceived;
    Event<const BingoUseJokerBoosterModel&> OnUseJokerBoosterMessageReceived;
    Event<bool> OnFtueCompletedMessageReceived;
};

// The first parameter of a request picks the action, from 0 to 9, and a nested list holds its
// values, if it has some.
class BingoDebugCommand final : public FeatureDebugCommand {
public:
    std::string Code() const override { return code; }

    static MMessage PurgeUserPlan() { return MMessage(code, {0}); }
    static MMessage SetBingoInventoryBooster() { return MMessage(code, {1}); }
    // An amount of 50 gives {1, {"BI", 0, 50}}, where the id is fixed at 0.
    static MMessage SetBingoItems(int amount)
    {
        return MMessage(code, {1, CompositeParam({"BI", 0, amount})});
    }
    static MMessage SetBingoBoosters(int boosterId, int amount)
    {
        return MMessage(code, {1, CompositeParam({"BB", boosterId, amount})});
    }
    static MMessage DrawBalls(const std::vector<int>& numbers) { return MMessage(code, {2, List(numbers)}); }
    // The order of the three values matters, as the list carries no names for them.
    static MMessage SetRandomBomb(int tierIndex, int bombPatternId, int tileNumber)
    {
        return MMessage(code, {3, List({tierIndex, bombPatternId, tileNumber})});
    }
    static MMessage TriggerTierBomb(int tierIndex, int tileNumber)
    {
        return MMessage(code, {4, List({tierIndex, tileNumber})});
    }
    static MMessage SetDuplicationBarPoints(int points) { return MMessage(code, {5, List({points})}); }
    static MMessage ResetDuplicationBar() { return MMessage(code, {6}); }
    static MMessage ResetFtue() { return MMessage(code, {7}); }
    static MMessage SetDuplicationBarBooster(const std::string& type, int id)
    {
        return MMessage(code, {8, CompositeParam({type, id})});
    }
    static MMessage AwardTiers(const std::vector<int>& numbers) { return MMessage(code, {9, List(numbers)}); }

private:
    // Used for building the requests and, through Code(), for the command that receives the
    // answer.
    static constexpr const char* code = "XH";
};

}
