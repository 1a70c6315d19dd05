/*
 * Forwards the table's quest calls to one of two panels. ChoosePanel picks it by the quest's
 * version in InitPanel and OnRound, and the remaining calls go to whichever was picked last.
 */
#include "cardGames/quests/QuestTablePanel.h"

#include "cardGames/quests/QuestsController.h"

namespace cardGames {

REGISTER_COMPONENT(QuestTablePanel, m_boost, m_classic)

void QuestTablePanel::OnCreated()
{
    if (const auto quests = QuestsController::Instance())
        quests->OnQuestCompleted.Add(this, [this](int questId) {
            // Another quest's completion must not hide this panel.
            if (questId == m_questId)
                HideQuestView();
        });
}

IGameQuestPanelView& QuestTablePanel::Panel() const
{
    return *(m_isClassic ? m_classic : m_boost)->Get<IGameQuestPanelView>();
}

void QuestTablePanel::ChoosePanel(const std::shared_ptr<Quest>& quest)
{
    // Without a quest the last choice and id stay, so calls still reach the panel that was in use.
    if (quest) {
        m_isClassic = quest->questVersion == QuestVersion::Original;
        m_questId = quest->questId;
    }
    m_boost->SetActive(!m_isClassic);
    m_classic->SetActive(m_isClassic);
}

bool QuestTablePanel::IsLive() const
{
    return QuestsController::Instance() && QuestsController::Instance()->IsQuestActiveOnTable();
}

void QuestTablePanel::OnRound(bool isFromLoseFocus)
{
    ChoosePanel(QuestsController::Instance()->ActiveQuest());
    Panel().OnRound(isFromLoseFocus);
}

void QuestTablePanel::InitPanel(const std::shared_ptr<Quest>& quest, bool newgame)
{
    ChoosePanel(quest);
    Panel().InitPanel(quest, newgame);
}

}
