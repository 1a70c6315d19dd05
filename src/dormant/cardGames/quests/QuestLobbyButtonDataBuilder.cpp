/*
 * Fills the data of a lobby button from the active quest. The checks run from the strongest state
 * to the weakest: no quest, a level that is too low, a stage to collect, a quest about to end, and
 * plain progress. An early return leaves the fields of the later states untouched.
 */
#include "dormant/cardGames/quests/QuestLobbyButtonDataBuilder.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/quests/QuestsController.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(QuestLobbyButtonDataBuilder)

namespace {

// In seconds, so 172800.
constexpr int64_t countdownLength = 48 * 3600;

}

bool QuestLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    const auto quests = QuestsController::Instance();
    constexpr auto update = &QuestLobbyButtonDataBuilder::UpdatedDataArrived;
    // Fill can run more than once, so the old handler is removed first and a single one remains.
    // This happens before the quest is looked up, so that data arriving later is still noticed
    // when there is no quest yet.
    quests->OnQuestsDataReceived.Remove(this, update);
    quests->OnQuestsDataReceived.Add(this, update);
    const auto quest = quests->GetActiveQuest();
    if (!quest)
        return false;
    data.bottomText = "Quests";
    data.iconDeltaSize = {100, 100};
    data.buttonIcon = quests->GetQuestBoostIconFooter(quest->questId);
    if (SignedInLevel() < quests->OpeningLevel()) {
        data.lobbyButtonNewState = LobbyButtonState::Locked;
        data.lockText = wording::Level(int(quests->OpeningLevel()));
        return true;
    }
    data.lobbyButtonNewState = LobbyButtonState::Running;
    data.onClickAction = WhileAlive(quests.Get(), [quests] { quests->OpenQuestPopup(); });

    const auto& momentum = quest->currentMomentumData;
    data.shouldShowMomentum = true;
    data.momentumText = wording::Times(int(momentum->PresentFactor()));
    data.momentumFactor = momentum->PresentFactor();
    // The lambda holds its own copy of the momentum pointer, although the local name is only a
    // reference.
    data.timeLeftMomentumGetterFunc = [momentum] { return DateUtils::TotalSeconds(momentum->endDate) + 1; };

    const auto isWaiting = [](const CompletedQuestStage& stage) {
        return stage.stageState == QuestStageState::Completed;
    };
    // A completed stage waiting to be collected takes the place of both the countdown and the
    // progress bar.
    data.shouldShowCollect = std::ranges::any_of(quest->completedStages, isWaiting);
    if (data.shouldShowCollect)
        return true;
    // With 36 hours left, 129600 is below the limit, and the countdown is shown whatever the
    // progress. Above the limit, 35 percent gives a fill of 0.35 and the text "35%", while 0
    // percent shows no bar.
    if (DateUtils::TotalSeconds(quest->endDate) < countdownLength) {
        data.timeLeftGetterFunc = [quest] { return DateUtils::TotalSeconds(quest->endDate); };
        data.onTimerEnded = WhileAlive(this, [this] { OnTimerEnded.Raise(metaType); });
    } else if (const int percent = quest->currentStageData->StageProgressPercent(); percent >= 1) {
        data.shouldShowProgressBar = true;
        data.progressAmountFill = float(percent) / 100;
        data.progressAmountText = Format("{0}%", percent);
    }
    return true;
}

}
