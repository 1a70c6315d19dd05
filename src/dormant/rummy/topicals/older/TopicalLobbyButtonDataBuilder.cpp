#include "dormant/rummy/topicals/older/TopicalLobbyButtonDataBuilder.h"

#include "foundation/DateUtils.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace rummy {

REGISTER_COMPONENT(TopicalLobbyButtonDataBuilder)

namespace {

constexpr int64_t countdownLength = 8 * 3600;

}

bool TopicalLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    const auto topicals = NewTopicalsController::Instance();
    constexpr auto update = &TopicalLobbyButtonDataBuilder::UpdatedDataArrived;
    topicals->OnTopicalProgressUpdated.Remove(this, update);
    topicals->OnTopicalProgressUpdated.Add(this, update);
    const auto topical = topicals->CurrentlyActiveTopical();
    if (!topicals->IsActive())
        return false;
    data.BottomText = "Chests of Fortune";
    data.ButtonIconPosition = {0, 35};
    data.IconDeltaSize = {100, 100};
    data.OnclickAction = WhileAlive(topicals.Get(), [topicals] { topicals->FooterButtonClicked(); });
    if (!topicals->IsTopicalRequirementsFilled()) {
        data.LobbyButtonNewState = LobbyButtonState::Locked;
        data.LockText = Format("LVL {0}", topicals->MinLevel());
        return true;
    }
    data.LobbyButtonNewState = LobbyButtonState::Running;
    const auto [last, next] = topical->GetLastAndNextCheckpoints();
    if (const auto* chest = next ? next : last)
        data.ButtonIcon = NewTopicalsController::ChestSprite(chest->ChestAssetId, false);

    const auto [points, target] = topical->GetCurrentProgression();
    const float part = target > 0 ? float(points) / float(target) : 1;
    const int64_t end = topical->Plan.EndDate;
    data.ShouldShowCollect = part >= 1;
    if (data.ShouldShowCollect)
        return true;
    if (DateUtils::TotalSeconds(end) < countdownLength) {
        data.TimeLeftGetterFunc = [end] { return DateUtils::TotalSeconds(end); };
        data.OnTimerEnded = WhileAlive(this, [this] { OnTimerEnded.Raise(metaType); });
    } else if (const int percent = int(part * 100); percent >= 1) {
        data.ShouldShowProgressBar = true;
        data.ProgressAmountFill = part;
        data.ProgressAmountText = Format("{0}%", percent);
    }
    return true;
}

}
