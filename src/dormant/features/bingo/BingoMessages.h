/*
 * Declares the bingo messages in both directions: parsers and events for what the server sends,
 * and builders for the testers' requests. The adapter hands a message to the handler registered
 * for its code, the parser makes a model of it, and the matching event passes the model on. A
 * message that can't be read raises the base class's OnErrorReceived with the code and the reason
 * instead. The builders only return a message, and sending it is up to the caller.
 */
#pragma once

#include "dormant/features/framework/comm/FeatureSocketComms.h"
#include "features/bingo/BingoModel.h"
#include "features/framework/comm/MMessage.h"

namespace features::bingo {

// Bingo as a game server could send it, for a host that carries its features' traffic there. The card game
// asks the bingo service instead.
struct BingoParser {
    static BingoPlanModel ParsePlanCommand(const MMessage& message);                      // "H1"
    static BingoProgressModel ParseProgressCommand(const MMessage& message);              // "H2"
    static BingoDrawBallModel ParseDrawBallCommand(const MMessage& message);              // "H3"
    static BingoCollectionModel ParseBingoTierCollectionCommand(const MMessage& message); // "H4"
    static BingoCollectionModel ParseBingoPlanCollectionCommand(const MMessage& message); // "H5"
    static BingoUseBlockBreakerBoosterModel
    ParseUseBlockBreakerBoosterCommand(const MMessage& message);                             // "H6"
    static BingoUseMagnetBoosterModel ParseUseMagnetBoosterCommand(const MMessage& message); // "H7"
    static BingoUseJokerBoosterModel ParseUseJokerBoosterCommand(const MMessage& message);   // "H8"
    // True if the status in field 0 is 0.
    static bool ParseFtueCompletedCommand(const MMessage& message);                          // "H9"
};

// Receives what BingoParser reads, and raises an event for each message.
class BingoSocketComms final : public FeatureSocketComms {
public:
    // Registers the handlers for all nine codes with the adapter.
    explicit BingoSocketComms(const Ref<ICommsGameAdapter>& comms);

    Event<const BingoPlanModel&> OnPlanMessageReceived;
    Event<const BingoProgressModel&> OnPlanProgressMessageReceived;
    Event<const BingoDrawBallModel&> OnDrawBallMessageReceived;
    // Both collection events carry the same model, but only this one fills in the tier index.
    Event<const BingoCollectionModel&> OnTierCollectionMessageReceived;
    Event<const BingoCollectionModel&> OnPlanCollectionMessageReceived;
    Event<const BingoUseBlockBreakerBoosterModel&> OnUseBlockBreakerBoosterMessageReceived;
    Event<const BingoUseMagnetBoosterModel&> OnUseMagnetBoosterMessageReceived;
    Event<const BingoUseJokerBoosterModel&> OnUseJokerBoosterMessageReceived;
    Event<bool> OnFtueCompletedMessageReceived;
};

// A request is the code, the number of an action and, where the action needs values, one nested
// list with them.
class BingoDebugCommand final : public FeatureDebugCommand {
public:
    std::string Code() const override { return code; }

    static MMessage PurgeUserPlan() { return MMessage(code, {0}); }
    static MMessage SetBingoInventoryBooster() { return MMessage(code, {1}); }
    // Shares action 1 with the boosters. The nested good tells them apart by its type, followed by
    // an id and the amount.
    static MMessage SetBingoItems(int amount)
    {
        return MMessage(code, {1, CompositeParam({"BI", 0, amount})});
    }
    static MMessage SetBingoBoosters(int boosterId, int amount)
    {
        return MMessage(code, {1, CompositeParam({"BB", boosterId, amount})});
    }
    // The numbers travel as one nested parameter: 5 and 12 give {2, {5, 12}}.
    static MMessage DrawBalls(const std::vector<int>& numbers) { return MMessage(code, {2, List(numbers)}); }
    static MMessage SetRandomBomb(int tierIndex, int bombPatternId, int tileNumber)
    {
        return MMessage(code, {3, List({tierIndex, bombPatternId, tileNumber})});
    }
    static MMessage TriggerTierBomb(int tierIndex, int tileNumber)
    {
        return MMessage(code, {4, List({tierIndex, tileNumber})});
    }
    // Even a single value is wrapped in a list, so 40 points give {5, {40}}.
    static MMessage SetDuplicationBarPoints(int points) { return MMessage(code, {5, List({points})}); }
    static MMessage ResetDuplicationBar() { return MMessage(code, {6}); }
    static MMessage ResetFtue() { return MMessage(code, {7}); }
    // Built directly, because List takes only integers and the type is text.
    static MMessage SetDuplicationBarBooster(const std::string& type, int id)
    {
        return MMessage(code, {8, CompositeParam({type, id})});
    }
    static MMessage AwardTiers(const std::vector<int>& numbers) { return MMessage(code, {9, List(numbers)}); }

private:
    // Code() returns it as well, so the requests and the command that logs their answer share one
    // code.
    static constexpr const char* code = "XH";
};

}
