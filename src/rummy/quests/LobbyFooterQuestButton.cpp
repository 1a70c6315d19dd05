/*
 * Feeds the quest button in the lobby's footer from the active quest, which is asked for anew each
 * time instead of being kept here. New quest data reaches CheckActivation() through one
 * subscription and QuestDataArrived() through the other, which refreshes the button or ends it.
 * Without an active quest, the badge, the progress bar and the image are left as they are.
 */
#include "rummy/quests/LobbyFooterQuestButton.h"

#include "cardGames/quests/QuestsController.h"
#include "common/base/DateUtils.h"
#include "common/services/LocalDataController.h"
#include "rummy/lobby/footer/FooterWidgets.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFooterQuestButton)

namespace {

std::shared_ptr<Quest> ShownQuest()
{
    return QuestsController::Instance()->GetActiveQuest();
}

}

int LobbyFooterQuestButton::GetMinLevel() const
{
    return QuestsController::Instance()->MinQuestsLevel;
}

bool LobbyFooterQuestButton::IsFeatureActive() const
{
    // Two conditions must hold: the setting, which counts as on when it is missing, and an active
    // quest.
    return LocalDataController::Instance()->GetSettingAsBool("IsQuestFooterButtonActive", true) &&
           ShownQuest();
}

void LobbyFooterQuestButton::ListenForActivation()
{
    QuestsController::Instance()->OnQuestsDataReceived.Add(this, &LobbyFooterQuestButton::CheckActivation);
}

void LobbyFooterQuestButton::SetListeners()
{
    QuestsController::Instance()->OnQuestsDataReceived.Add(this, &LobbyFooterQuestButton::QuestDataArrived);
}

void LobbyFooterQuestButton::QuestDataArrived()
{
    // The new data may have brought another quest or none, so the condition is tested again before
    // the button is redrawn.
    if (IsFeatureActive())
        UpdateButton();
    else
        HandlePlanEnded();
}

void LobbyFooterQuestButton::OnClick()
{
    ReportClick("Quest");
    QuestsController::Instance()->FooterButtonClicked();
}

int64_t LobbyFooterQuestButton::GetRemainingSeconds() const
{
    const auto quest = ShownQuest();
    // With no quest the result is -1, which sets this case apart from a quest with 0 seconds.
    return quest ? DateUtils::TotalSeconds(quest->m_endDate) : -1;
}

void LobbyFooterQuestButton::InitializeNotifications()
{
    if (const auto quest = ShownQuest())
        m_notificationBadge->SetNotification(int(std::ranges::count(
            quest->m_completedStages, QuestStageState::Completed, &CompletedQuestStage::stageState)));
}

void LobbyFooterQuestButton::SetProgressBar()
{
    // Turns percent into a fraction: 45 becomes 0.45, and a negative value counts as 0.
    if (const auto quest = ShownQuest())
        m_progressBar->InitializeWithProgressionPercent(
            float(std::max(0, quest->m_currentStageData->StageProgressPercent())) / 100, 0);
}

void LobbyFooterQuestButton::SetButtonImage()
{
    const auto quest = ShownQuest();
    const auto theme = GetCustomComponent<ui::Image>("QuestItem");
    // The template may lack a "QuestItem" image, and then there is nothing to set.
    if (!quest || !theme)
        return;
    // The sprite is set before the object is activated, so the image doesn't appear with an old
    // one.
    theme->SetSprite(QuestsController::Instance()->GetQuestBoostIcon_Footer(quest->m_questId));
    theme->Object()->SetActive(true);
}

}
