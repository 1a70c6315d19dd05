/*
 * Shows the prize at the end of a quest and claims every stage that is still due, on a click or by
 * itself shortly before the time is over. While m_isClaiming is set, news from the controller
 * doesn't close the popup. After a success the prize flies and the popup hides; after a failure
 * the claim button comes back together with a button to close.
 */
#include "cardGames/quests/QuestRewardPopup.h"

#include "cardGames/quests/QuestPrizeView.h"
#include "cardGames/quests/QuestSounds.h"
#include "cardGames/quests/QuestsController.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/popups/PopupManager.h"

namespace cardGames {

REGISTER_COMPONENT(QuestRewardPopup, m_prize, m_claimButton, m_waitingIndicator, m_closeButton, OnClaim,
                   PlayIntroSounds)

void QuestRewardPopup::Init(std::shared_ptr<Quest> quest)
{
    m_quest = std::move(quest);
    const auto quests = QuestsController::Instance();
    quests->OnQuestTimerExpires.Add(this, &QuestRewardPopup::OnQuestExpired);
    quests->OnQuestsDataReceived.Add(this, &QuestRewardPopup::CloseIfGone);
}

void QuestRewardPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // After a success m_isClaiming stays set, so a popup that comes back doesn't start a new
    // countdown or fill in the prize again.
    if (!m_quest || m_isClaiming) // It may have come back from behind another popup.
        return;
    CloseIfGone(); // It may have waited in the queue.
    m_end = ClaimBeforeEnd();
    // The prizes are those of the last stage, unless the player has collected it before the others.
    using Kind = QuestsController::GoodsListClassification;
    const auto goods = [this](Kind kind) {
        // If the last stage is already awarded, its goods must not be shown as a prize again, so
        // the sum of the earlier unclaimed stages takes their place.
        return QuestsController::IsLastAwarded(*m_quest)
                   ? QuestsController::GetUnclaimedGoodsBeforeLast(*m_quest, kind)
                   : QuestsController::GetLastGoodListByClassification(*m_quest, kind);
    };
    if (m_prize->Show(*goods(Kind::Main), *goods(Kind::Secondary)))
        return;
    PopupManager::Instance()->ShowMessagePopup(
        "Your prize for the Post Round did not arrive.\nSupport can help you to get it.",
        PopupManager::AddMode::ShowAndRemove);
}

Routine QuestRewardPopup::ClaimBeforeEnd()
{
    constexpr int64_t lastSeconds = 5;
    if (m_quest->endDate <= Clock::UnixSeconds())
        co_return;
    // With the end at 1000 and the time 900, it waits 95 seconds and claims at 995. If the player
    // has clicked by then, OnClaim returns at once.
    co_await RealSeconds(double(m_quest->endDate - lastSeconds - Clock::UnixSeconds()));
    OnClaim();
}

void QuestRewardPopup::PlayIntroSounds()
{
    QuestSounds::questCompleted();
}

void QuestRewardPopup::SetClaiming(bool isClaiming)
{
    m_isClaiming = isClaiming;
    m_claimButton->SetActive(!isClaiming);
    m_waitingIndicator->SetActive(isClaiming);
}

void QuestRewardPopup::OnClaim()
{
    if (m_isClaiming)
        return;
    SetClaiming(true);
    const auto claimed = [this](const std::optional<BalanceHold>& won) {
        if (!won) {
            SetClaiming(false);
            m_closeButton->SetActive(true);
            // OnQuestExpired ignores an end that falls into a running claim, so a failed claim has
            // to report it here.
            if (m_quest->endDate <= Clock::UnixSeconds())
                QuestsController::TellOfTheEnd();
            return CloseIfGone();
        }
        m_waitingIndicator->SetActive(false);
        // m_isClaiming isn't reset here: CloseIfGone would otherwise hide the popup during the
        // flight once the quest is erased.
        PrizeFlight::standard.Fly(m_prize->Object(), *won, {this, [this] { HideWhenInFront(); }});
    };
    // The controller may answer after the popup has gone. WhileAlive ties the callback to this
    // object, which the lambda uses.
    QuestsController::Instance()->ClaimAllStages(m_quest, WhileAlive(this, claimed));
}

void QuestRewardPopup::OnQuestExpired(int questId)
{
    if (!m_isClaiming && questId == m_quest->questId)
        QuestsController::TellOfTheEnd();
}

// The quest has ended, or its prize was collected on another device.
void QuestRewardPopup::CloseIfGone()
{
    if (!m_isClaiming && !QuestsController::Instance()->FindQuest(m_quest->questId))
        HideWhenInFront();
}

// The prize is left only after a failure, and the quest offers it again later.
void QuestRewardPopup::OnClose()
{
    if (!m_isClaiming && m_closeButton->IsActive())
        HideThis();
}

}
