#pragma once

#include "dormant/features/framework/comm/FeatureSocketComms.h"
#include "features/framework/content/TablePlanConfigModel.h"
#include "features/race/RaceModels.h"

namespace features::race {

// The race as a game server could send it, for a host that carries its features' traffic there. The card game
// asks the race's service instead.
struct RaceParser {
    static RacePlanModel ParsePlanCommand(const MMessage& message);               // "R1"
    static AwardDataModel ParseAwardCommand(const MMessage& message);             // "R2"
    static TablePlanConfigModel ParseTableConfiguration(const MMessage& message); // "R3"
    static RaceProgressModel ParseProgressCommand(const MMessage& message);       // "R4" and "R5"
    static RaceCollectionModel ParseCollectCommand(const MMessage& message);      // "R6"
};

// Receives what RaceParser reads, and raises an event for each message.
class RaceSocketComms final : public FeatureSocketComms {
public:
    explicit RaceSocketComms(const Ref<ICommsGameAdapter>& comms);

    Event<const RacePlanModel&> OnPlanMessageReceived;
    Event<const AwardDataModel&> OnAwardDataReceived;
    Event<const TablePlanConfigModel&> OnConfigDataReceived;
    Event<const RaceProgressModel&> OnPlanProgressMessageReceived;
    Event<const RaceProgressModel&> OnAssignToRaceMessageReceived;
    Event<const RaceCollectionModel&> OnCollectionMessageReceived;

    void CollectWinningScreen() const { Send(MMessage("R6", {0})); }
    void CollectLosingScreen() const { Send(MMessage("R6", {1})); }
};

class RaceDebugCommand final : public FeatureDebugCommand {
public:
    std::string Code() const override { return code; }

    static MMessage PurgePlan() { return MMessage(code, {0}); }
    static MMessage InstantWin() { return MMessage(code, {1}); }
    static MMessage InstantLose() { return MMessage(code, {2}); }
    static MMessage SetUserItems(int amount) { return MMessage(code, {3, amount}); }
    static MMessage SetOpponentsItemsBalance(const std::vector<int>& balances)
    {
        return MMessage(code, {4, List(balances)});
    }
    static MMessage SetTimer(int minutes) { return MMessage(code, {5, minutes}); }
    static MMessage RaceNotification() { return MMessage(code, {6}); }

private:
    static constexpr const char* code = "RX";
};

}
