/*
 * Describes the event to a lobby button, or returns false when it isn't active. A player below the
 * required level gets the lock text and nothing to click. Otherwise the button gets its click, a
 * chest's picture and at most one extra, with collecting before the countdown and the countdown
 * before the progress bar.
 */
#include "dormant/rummy/topicals/older/TopicalLobbyButtonDataBuilder.h"

#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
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
    // Fill can run again and again, so the handler is removed before it is added, which keeps it
    // subscribed once. This comes before the early returns, so updates are also heard while the
    // event is inactive or locked.
    topicals->OnTopicalProgressUpdated.Remove(this, update);
    topicals->OnTopicalProgressUpdated.Add(this, update);
    const auto topical = topicals->CurrentlyActiveTopical();
    if (!topicals->IsActive())
        return false;
    data.bottomText = "Chests of Fortune";
    data.buttonIconPosition = {0, 35};
    data.iconDeltaSize = {100, 100};
    if (!topicals->IsTopicalRequirementsFilled()) {
        data.lobbyButtonNewState = LobbyButtonState::Locked;
        data.lockText = wording::Level(int(topicals->MinLevel()));
        return true;
    }
    data.lobbyButtonNewState = LobbyButtonState::Running;
    data.onClickAction = WhileAlive(
        topicals.Get(), [topicals] { topicals->OpenTopicalPopup(PopupManager::AddMode::ShowAndRemove); });
    const auto [last, next] = topical->GetLastAndNextCheckpoints();
    if (const auto* chest = next ? next : last)
        data.buttonIcon = NewTopicalsController::ChestSprite(chest->chestAssetId, false);

    const auto [points, target] = topical->GetCurrentProgression();
    const float part = target > 0 ? float(points) / float(target) : 1;
    const int64_t end = topical->plan.endDate;
    data.shouldShowCollect = part >= 1;
    if (data.shouldShowCollect)
        return true;
    if (DateUtils::TotalSeconds(end) < countdownLength) {
        data.timeLeftGetterFunc = [end] { return DateUtils::TotalSeconds(end); };
        // The percentage is cut, not rounded: 1 point of 200 gives 0 and no bar, 91 of 200 gives
        // 45.
        data.onTimerEnded = WhileAlive(this, [this] { OnTimerEnded.Raise(metaType); });
    } else if (const int percent = int(part * 100); percent >= 1) {
        data.shouldShowProgressBar = true;
        data.progressAmountFill = part;
        data.progressAmountText = Format("{0}%", percent);
    }
    return true;
}

}
