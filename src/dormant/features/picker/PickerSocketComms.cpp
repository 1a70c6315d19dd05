/*
 * Connects the picker's message codes to parsers and events, and sends the requests that need more
 * than a bare code. Opening a box and collecting a prize depend on the model's active plan, while
 * purging a plan does not.
 */
#include "dormant/features/picker/PickerSocketComms.h"

#include "engine/data/Collections.h"

namespace features::picker {

namespace {

// Replaces the status texts for the answer to an opened box.
class OpenBoxMessage final : public FeatureMessage<PickerActionModel> {
    using FeatureMessage::FeatureMessage;
    std::string StatusText(int status) const override
    {
        // Indexed by status, from 0 for OK to 6, so a new text belongs at the end.
        constexpr const char* texts[] = {"OK",
                                         "NO ACTIVE PLAN",
                                         "INSUFFICIENT ITEMS BALANCE",
                                         "INVALID SESSION ID",
                                         "BOX ALREADY OPEN",
                                         "INVALID STATE",
                                         "INTERNAL SERVER ERROR"};
        return engine::data::ContainsIndex(texts, status) ? texts[status] : "UNKNOWN ERROR";
    }
};

}

// Reads the host through the feature at once, so the feature can't be null here.
PickerSocketComms::PickerSocketComms(const Ref<TollgroveBaseFeature>& feature, const Ref<PickerModel>& model)
    : FeatureSocketComms(feature->Host().comms), m_feature(feature), m_model(model)
{
    Receive("P1", PickerParser::ParsePlanCommand, OnPlanMessageReceived);
    Receive<FeatureNotice>("P2", PickerParser::ParseAwardCommand, OnAwardDataReceived);
    ReceiveAs<FeatureTables>("P3", PickerParser::ParseTableConfiguration, OnConfigDataReceived);
    Receive("P4", PickerParser::ParseProgressCommand, OnPlanProgressMessageReceived);
    Receive<FeatureNotice>("P5", PickerParser::ParseNotifyAwardedPickersCommand,
                           OnNotifyAwardedPickersCommand);
    // The other answers do without OpenBoxMessage, since its texts fit this request only.
    ReceiveAs<OpenBoxMessage>("P6", PickerParser::ParseOpenBoxCommand, OnBoxOpened);
    Receive("P7", PickerParser::ParseCollectPrizeCommand, OnPrizeCollected);
    Receive("P8", PickerParser::ParseCloseLoungeCommand, OnLoungeClosedMessageReceived);
}

void PickerSocketComms::SendInPlan(const char* operation, const MMessage& message) const
{
    // Tested at the moment of sending. A request without a plan is reported and lost, so the
    // caller has to ask again once there is one.
    if (m_model->activePlan)
        Send(message);
    else
        m_feature->ReportEvent(Format("PickerController: {0}: model is null", operation));
}

void PickerSocketComms::SendOpenBoxCommand(int boxIndex, int multiplier) const
{
    SendInPlan("SendOpenBoxCommand", MMessage("P6", {boxIndex, multiplier}));
}

void PickerSocketComms::SendCollectTierCommand() const
{
    SendInPlan("SendCollectTierCommand", MMessage("P7", {0}));
}

void PickerSocketComms::SendCollectPlanCommand() const
{
    // The 1 is what ParseCollectPrizeCommand reads as PrizeType::Plan.
    SendInPlan("SendCollectPlanCommand", MMessage("P7", {1}));
}

void PickerSocketComms::SendPurgePlanCommand(int planId) const
{
    // Sent without a look at the model, because the id comes from the caller.
    Send(PickerDebugCommand::PurgeUserPlan(planId));
}

}
