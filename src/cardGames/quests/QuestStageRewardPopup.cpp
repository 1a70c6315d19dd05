/*
 * Presents a stage's prize and waits for one tap. Init stores the goods and the hold, so it
 * belongs before Show, which passes the goods to the prize view; the tap then starts the flight,
 * whose callback hides the popup.
 */
#include "cardGames/quests/QuestStageRewardPopup.h"

#include "cardGames/quests/QuestPrizeView.h"
#include "cardGames/quests/QuestSounds.h"
#include "cardGames/rewards/PrizeFlight.h"

namespace cardGames {

REGISTER_COMPONENT(QuestStageRewardPopup, m_prize, m_title, m_titleOfLast, m_confetti, OnContinue,
                   PlayIntroSounds)

void QuestStageRewardPopup::Init(GoodsPointer main, GoodsPointer secondary, BalanceHold won, bool endsQuest)
{
    m_main = std::move(main);
    m_secondary = std::move(secondary);
    m_won = std::move(won);
    if (endsQuest)
        m_title->SetText(m_titleOfLast);
    m_confetti->SetActive(endsQuest);
}

void QuestStageRewardPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    m_prize->Show(*m_main, *m_secondary, false); // A click anywhere goes on.
}

void QuestStageRewardPopup::PlayIntroSounds()
{
    QuestSounds::questCompleted();
}

void QuestStageRewardPopup::OnContinue()
{
    // Later taps find the flag set, so a second flight can't start.
    if (!std::exchange(m_isTapped, true))
        PrizeFlight::standard.Fly(m_prize->Object(), m_won, {this, [this] { HideWhenInFront(); }});
}

}
