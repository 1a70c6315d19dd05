#include "qa/admin/QAAdminPanelPopupQuests.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/quests/Quest.h"
#include "engine/scene/Members.h"

namespace qa {

REGISTER_COMPONENT(QAAdminPanelPopupQuests, m_questSelectDropDown, m_questStageToProgressDropDown,
                   ResetAllQuestsClicked, OnProgressQuest, ChangeQuest)

bool QAAdminPanelPopupQuests::CanWork() const
{
    const auto& list = ModelManager::Instance()->questsList;
    return list && !list->quests.empty();
}

void QAAdminPanelPopupQuests::OnFirstFrame()
{
    std::vector<std::string> options;
    if (const auto& list = ModelManager::Instance()->questsList)
        for (const auto& quest : list->quests)
            options.push_back(Format("{0} | {1}", quest->questId, quest->questName));
    for (const auto& choice : {m_questSelectDropDown, m_questStageToProgressDropDown})
        choice->SetInteractable(!options.empty());
    m_questSelectDropDown->SetOptions(options);
    if (!options.empty())
        ChangeQuest(0);
}

void QAAdminPanelPopupQuests::ChangeQuest(int index)
{
    m_currentQuest = ModelManager::Instance()->questsList->quests.at(size_t(index));
    std::vector<std::string> stages;
    for (int stage = 1; stage <= m_currentQuest->numStages; ++stage)
        stages.push_back(std::to_string(stage));
    m_questStageToProgressDropDown->SetOptions(stages);
    m_questStageToProgressDropDown->SetValue(0);
}

void QAAdminPanelPopupQuests::OnProgressQuest()
{
    const auto admin = CloseForAdmin();
    if (m_currentQuest)
        admin->ProgressStageForQuest(m_currentQuest->questId, m_questStageToProgressDropDown->Value() + 1);
}

}
