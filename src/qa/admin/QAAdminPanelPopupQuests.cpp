/*
 * Fills one dropdown with the quests of QuestsController and a second with the stages of the quest
 * chosen in the first, then has the admin progress that quest to the chosen stage. Choosing a
 * quest replaces m_currentQuest and rebuilds the stages from it, so the two stay in step.
 */
#include "qa/admin/QAAdminPanelPopupQuests.h"

#include "cardGames/quests/QuestsController.h"
#include "engine/scene/Members.h"

namespace qa {

REGISTER_COMPONENT(QAAdminPanelPopupQuests, m_questSelectDropDown, m_questStageToProgressDropDown,
                   OnResetAllQuests, OnProgressQuest, ChangeQuest)

bool QAAdminPanelPopupQuests::CanWork() const
{
    return !QuestsController::Instance()->Quests().empty();
}

void QAAdminPanelPopupQuests::OnFirstFrame()
{
    std::vector<std::string> options;
    for (const auto& quest : QuestsController::Instance()->Quests())
        options.push_back(Format("{0} | {1}", quest->questId, quest->questName));
    for (const auto& choice : {m_questSelectDropDown, m_questStageToProgressDropDown})
        choice->SetInteractable(!options.empty());
    m_questSelectDropDown->SetOptions(options);
    // The options keep the order of Quests(), because ChangeQuest takes the dropdown's index as a
    // place in that list. Without quests this is skipped, as at(0) would throw.
    if (!options.empty())
        ChangeQuest(0);
}

void QAAdminPanelPopupQuests::ChangeQuest(int index)
{
    m_currentQuest = QuestsController::Instance()->Quests().at(size_t(index));
    std::vector<std::string> stages;
    for (int stage = 1; stage <= m_currentQuest->numStages; ++stage)
        stages.push_back(std::to_string(stage));
    m_questStageToProgressDropDown->SetOptions(stages);
    m_questStageToProgressDropDown->SetValue(0);
}

void QAAdminPanelPopupQuests::OnProgressQuest()
{
    const auto admin = CloseForAdmin();
    // Value() counts from 0 and stages from 1: the third entry has the value 2 and asks for stage
    // 3.
    if (m_currentQuest)
        admin->ProgressStageForQuest(m_currentQuest->questId, m_questStageToProgressDropDown->Value() + 1);
}

}
