#pragma once

#include "dormant/features/framework/comm/FeatureSocketComms.h"
#include "features/framework/comm/MMessage.h"
#include "features/framework/host/TollgroveBaseFeature.h"
#include "features/picker/PickerModel.h"

namespace features::picker {

struct CollectedPrize {
    PrizeType type = PrizeType::Tier;
    TollgroveGoodsList goods{};
};

// Pickers that a match has earned.
struct AwardedPickers {
    int amount = 0;
    std::string sessionId{}; // of the player's visit to the picker, if there is one
};

// The picker as a game server could send it, for a host that carries its features' traffic there. The card
// game asks the picker's service instead.
struct PickerParser {
    static PickerPlanModel ParsePlanCommand(const MMessage& message);                // "P1"
    static AwardDataModel ParseAwardCommand(const MMessage& message);                // "P2"
    static TablePlanConfigModel ParseTableConfiguration(const MMessage& message);    // "P3"
    static PickerProgressModel ParseProgressCommand(const MMessage& message);        // "P4"
    static AwardedPickers ParseNotifyAwardedPickersCommand(const MMessage& message); // "P5"
    static PickerActionModel ParseOpenBoxCommand(const MMessage& message);           // "P6"
    static CollectedPrize ParseCollectPrizeCommand(const MMessage& message);         // "P7"
    static std::string
    ParseCloseLoungeCommand(const MMessage& message); // "P8"; returns the visit's session id
};

// Asks the game server, and raises an event for each message that PickerParser reads.
class PickerSocketComms final : public FeatureSocketComms {
public:
    PickerSocketComms(const Ref<TollgroveBaseFeature>& feature, const Ref<PickerModel>& model);

    Event<const PickerPlanModel&> OnPlanMessageReceived;
    Event<const AwardDataModel&> OnAwardDataReceived;
    Event<const TablePlanConfigModel&> OnConfigDataReceived;
    Event<const PickerProgressModel&> OnPlanProgressMessageReceived;
    Event<const AwardedPickers&> OnNotifyAwardedPickersCommand;
    Event<const PickerActionModel&> OnBoxOpened;
    Event<const CollectedPrize&> OnPrizeCollected;
    Event<const std::string&> OnLoungeClosedMessageReceived; // carries the session id

    void SendGetPickerPlanCommand() const { Send(MMessage("P1")); }
    void SendGetTableConfigCommand() const { Send(MMessage("P3")); }
    void SendGetPlanProgressCommand() const { Send(MMessage("P4")); }
    void SendExchangeItemsCommand() const { Send(MMessage("P6")); }
    void SendCloseLoungeCommand() const { Send(MMessage("P8")); }
    void SendPurgePlanCommand(int planId) const;
    // Without a plan, these only report that it is missing.
    void SendOpenBoxCommand(int boxIndex, int multiplier) const;
    void SendCollectTierCommand() const;
    void SendCollectPlanCommand() const;

private:
    void SendInPlan(const char* operation, const MMessage& message) const;

    Ref<TollgroveBaseFeature> m_feature;
    Ref<PickerModel> m_model;
};

class PickerDebugCommand final : public FeatureDebugCommand {
public:
    std::string Code() const override { return code; }

    static MMessage PurgeUserPlan(int planId) { return MMessage(code, {0, planId}); }
    static MMessage SetMiniJackpotItem(int planId, int type, int quantity)
    {
        return MMessage(code, {1, planId, List({type, quantity})});
    }
    static MMessage SetPickerBalance(int planId, int balance)
    {
        return MMessage(code, {2, planId, List({balance})});
    }
    static MMessage FillUpInGameItemsBar(int planId) { return MMessage(code, {3, planId}); }

private:
    static constexpr const char* code = "X5";
};

}
