#include "dormant/cardGames/quests/QuestLobbyButtonDataBuilder.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/quests/QuestsController.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(QuestLobbyButtonDataBuilder)

namespace {

constexpr int64_t countdownLength = 48 * 3600;

}

bool QuestLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    const auto quests = QuestsController::Instance();
    constexpr auto update = &QuestLobbyButtonDataBuilder::UpdatedDataArrived;
    quests->OnQuestsDataReceived.Remove(this, update);
    quests->OnQuestsDataReceived.Add(this, update);
    const auto quest = quests->GetActiveQuest();
    if (!quest)
        return false;
    data.BottomText = "Quests";
    data.IconDeltaSize = {100, 100};
    data.ButtonIcon = quests->GetQuestBoostIcon_Footer(quest->m_questId);
    if (SignedInLevel() < quests->MinQuestsLevel) {
        data.LobbyButtonNewState = LobbyButtonState::Locked;
        data.LockText = Format("LVL {0}", quests->MinQuestsLevel);
        return true;
    }
    data.LobbyButtonNewState = LobbyButtonState::Running;
    data.OnclickAction = WhileAlive(quests.Get(), [quests] { quests->FooterButtonClicked(); });

    const auto& momentum = quest->m_currentMomentumData;
    data.ShouldShowMomentum = true;
    data.MomentumText = Format("x{0}", int(momentum->PresentFactor()));
    data.MomentumFactor = momentum->PresentFactor();
    data.TimeLeftMomemntumGetterFunc = [momentum] {
        return DateUtils::TotalSeconds(momentum->m_endDate) + 1;
    };

    const auto isWaiting = [](const CompletedQuestStage& stage) {
        return stage.stageState == QuestStageState::Completed;
    };
    data.ShouldShowCollect = std::ranges::any_of(quest->m_completedStages, isWaiting);
    if (data.ShouldShowCollect)
        return true;
    if (DateUtils::TotalSeconds(quest->m_endDate) < countdownLength) {
        data.TimeLeftGetterFunc = [quest] { return DateUtils::TotalSeconds(quest->m_endDate); };
        data.OnTimerEnded = WhileAlive(this, [this] { OnTimerEnded.Raise(metaType); });
    } else if (const int percent = quest->m_currentStageData->StageProgressPercent(); percent >= 1) {
        data.ShouldShowProgressBar = true;
        data.ProgressAmountFill = float(percent) / 100;
        data.ProgressAmountText = Format("{0}%", percent);
    }
    return true;
}

}
