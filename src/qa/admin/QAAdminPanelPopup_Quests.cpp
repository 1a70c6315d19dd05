/*
 * Lets a tester pick a quest from the list in ModelManager and a stage of it, and has the admin
 * progress the quest to that stage. OnFirstFrame lists the quests, ChangeQuest keeps the chosen
 * one in m_currentQuest and lists its stages, and ProgressQuest_Clicked reads both.
 */
#include "qa/admin/QAAdminPanelPopup_Quests.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/quests/Quest.h"
#include "engine/scene/Members.h"

namespace qa {

REGISTER_COMPONENT(QAAdminPanelPopup_Quests, m_questSelectDropDown, m_questStageToProgressDropDown,
                   ResetAllQuests_Clicked, ProgressQuest_Clicked, ChangeQuest)

bool QAAdminPanelPopup_Quests::CanWork() const
{
    // The list itself may be null, which counts as having no quests.
    const auto& list = ModelManager::Instance()->m_questsList;
    return list && !list->m_quests.empty();
}

void QAAdminPanelPopup_Quests::OnFirstFrame()
{
    std::vector<std::string> options;
    if (const auto& list = ModelManager::Instance()->m_questsList)
        for (const auto& quest : list->m_quests)
            options.push_back(Format("{0} | {1}", quest->m_questId, quest->m_questName));
    for (const auto& choice : {m_questSelectDropDown, m_questStageToProgressDropDown})
        choice->SetInteractable(!options.empty());
    m_questSelectDropDown->SetOptions(options);
    // A first option proves that the list exists and has an entry, which ChangeQuest relies on: it
    // follows m_questsList without a check, and at() throws for an index outside the list.
    if (!options.empty())
        ChangeQuest(0);
}

void QAAdminPanelPopup_Quests::ChangeQuest(int index)
{
    m_currentQuest = ModelManager::Instance()->m_questsList->m_quests.at(size_t(index));
    std::vector<std::string> stages;
    // Stages are numbered from 1, so three stages give "1", "2" and "3" at the indices 0 to 2.
    // ProgressQuest_Clicked adds the 1 back.
    for (int stage = 1; stage <= m_currentQuest->m_numStages; ++stage)
        stages.push_back(std::to_string(stage));
    m_questStageToProgressDropDown->SetOptions(stages);
    m_questStageToProgressDropDown->SetValue(0);
}

void QAAdminPanelPopup_Quests::ProgressQuest_Clicked()
{
    const auto admin = CloseForAdmin();
    if (m_currentQuest)
        admin->ProgressStageForQuest(m_currentQuest->m_questId, m_questStageToProgressDropDown->Value() + 1);
}

}
