#pragma once

#include "dormant/features/framework/comm/FeatureSocketComms.h"
#include "features/framework/comm/MMessage.h"
#include "features/monopoly/MonopolyModel.h"

namespace features::monopoly {

struct MonopolyCollectionModel {
    CollectionType collectionType = CollectionType::Tier;
    TollgroveGoodsList goods{};
};

// The board game as a game server could send it, for a host that carries its features' traffic there. The
// card game asks the board game's service instead.
struct MonopolyParser {
    static MonopolyPlanModel ParsePlanCommand(const MMessage& message);                   // "Q1"
    static AwardDataModel ParseAwardItemsCommand(const MMessage& message);                // "Q2"
    static TablePlanConfigModel ParseTableConfiguration(const MMessage& message);         // "Q3"
    static MonopolyProgressModel ParseProgressCommand(const MMessage& message);           // "Q4"
    static MonopolyRollDiceModel ParseMonopolyRollDiceCommand(const MMessage& message);   // "Q5"
    static MonopolyCollectionModel ParseCollectPrizeCommand(const MMessage& message);     // "Q6"
    static MonopolyGoCollectModel ParseMonopolyGoCollectCommand(const MMessage& message); // "Q7"
    // Returns the gems that are left.
    static int64_t ParseMonopolyPayPrisonGemsCommand(const MMessage& message); // "Q8"
    // These return a number of rolls: those of the guide, and those that a match has earned.
    static int ParseMonopolyFtueCommand(const MMessage& message);        // "Q9"
    static int ParseAwardedMonopolyRollCommand(const MMessage& message); // "QB"
};

// Receives what MonopolyParser reads, and raises an event for each message.
class MonopolySocketComms final : public FeatureSocketComms {
public:
    explicit MonopolySocketComms(const Ref<ICommsGameAdapter>& comms);

    Event<const MonopolyPlanModel&> OnPlanMessageReceived;
    Event<const AwardDataModel&> OnAwardDataReceived;
    Event<const TablePlanConfigModel&> OnConfigDataReceived;
    Event<const MonopolyProgressModel&> OnPlanProgressMessageReceived;
    Event<const MonopolyRollDiceModel&> OnRollDiceMessageReceived;
    Event<const MonopolyCollectionModel&> OnCollectionMessageReceived;
    Event<const MonopolyGoCollectModel&> OnGoCollectMessageReceived;
    Event<int64_t> OnPayPrisonGemsMessageReceived; // carries the gems that are left
    Event<int> OnFtueMessageReceived;              // carries the rolls that the guide gives
    Event<int> OnAwardedMonopolyRollsMessageReceived;

    void GetPlan() const { Send(MMessage("Q1")); }
    void GetLobbyConfig() const { Send(MMessage("Q3")); }
    void GetProgressPlan() const { Send(MMessage("Q4")); }
    void RollDice() const { Send(MMessage("Q5")); }
    void CollectTier() const { Send(MMessage("Q6", {0})); }
    void CollectPlan() const { Send(MMessage("Q6", {1})); }
    void GoCollect() const { Send(MMessage("Q7")); }
    void PayPrisonGems() const { Send(MMessage("Q8")); }
    void FtueCompleted() const { Send(MMessage("Q9")); }
};

class MonopolyDebugCommand final : public FeatureDebugCommand {
public:
    std::string Code() const override { return code; }

    static MMessage SetRolls(int rollsAmount) { return MMessage(code, {0, rollsAmount}); }
    // The server wants the damage.
    static MMessage SetBossHp(int bossHealth, int bossMaxHealth)
    {
        return MMessage(code, {1, std::clamp(bossMaxHealth - bossHealth, 0, bossMaxHealth)});
    }
    static MMessage SetUserTier(int tier) { return MMessage(code, {2, tier}); }
    static MMessage SetNextDiceValue(int diceValue)
    {
        return MMessage(code, {3, std::clamp(diceValue, 1, 6)});
    }
    static MMessage PurgeUserPlan() { return MMessage(code, {4}); }
    static MMessage SetGoBarFillPercentage(int percentage)
    {
        return MMessage(code, {5, std::clamp(percentage, 0, 100)});
    }
    static MMessage FillInGameBar(int amount) { return MMessage(code, {6, amount}); }
    static MMessage SetGoBarFillWithItems(int amount) { return MMessage(code, {7, amount}); }

private:
    static constexpr const char* code = "X8";
};

}
