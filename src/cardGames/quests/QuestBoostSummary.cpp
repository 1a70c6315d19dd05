/*
 * Fills the row from one award and plays its entrance.
 */
#include "cardGames/quests/QuestBoostSummary.h"

#include "cardGames/quests/QuestsController.h"
#include "engine/motion/Animator.h"

namespace cardGames {

REGISTER_COMPONENT(QuestBoostSummary, m_bagLevel)

void QuestBoostSummary::Show(const QuestBoostAward& award)
{
    SetIcon(QuestsController::Instance()->GetQuestBoostIconLobby(award.questId));
    m_bagLevel->SetSprite(QuestsController::QuestBoostLevelImage(award.bagId));
    // The momentum loses its fraction before multiplying: 3 bags at 2.5 count as 6.
    ChangeCount(award.bagsCount * int(award.momentum));
    Get<motion::Animator>()->SetTrigger("Show");
}

}
