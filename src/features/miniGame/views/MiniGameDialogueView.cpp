/*
 * Says the narrator's sentences one after another and offers the start button before a climb. A
 * new or refreshed assistant refills the queue. Before a climb the first sentence comes at once
 * and taps lead on, whereas during a climb the chest events call for the next. Once the queue is
 * empty before a climb, the button appears with its price, and with a countdown during a cooldown.
 */
#include "features/miniGame/views/MiniGameDialogueView.h"

#include "engine/core/Clock.h"
#include "engine/data/Random.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace features::miniGame {

REGISTER_COMPONENT(MiniGameDialogueView, m_assistantContainer, m_contentContainer, m_title, m_clickToContinue,
                   m_clickArea, m_start, m_gems, m_tickets, m_timerText, m_parrotClips, OnClickAny, OnStart)

namespace {

constexpr double fadeTime = 0.4;
constexpr double betweenSounds = 7;

}

void MiniGameDialogueView::OnModelSet()
{
    m_model->OnAssistantChanged.Add(this, &MiniGameDialogueView::OnAssistantChanged);
    m_model->OnRefreshModel.Add(this, [this] {
        Object()->SetActive(true);
        OnAssistantChanged();
    });
    m_model->OnMainCurrencyBalanceChanged.Add(this, &MiniGameDialogueView::ShowEntryFee);
    m_model->OnChestsAppear.Add(this, &MiniGameDialogueView::NextMessage);
    m_model->OnChestOpened.Add(this, &MiniGameDialogueView::NextMessage);
    m_model->OnMessagePromptOpen.Add(this, [this] { Object()->SetActive(false); });
    m_model->OnMessagePromptClose.Add(this, [this] { Object()->SetActive(true); });
    OnAssistantChanged();
}

void MiniGameDialogueView::OnAssistantChanged()
{
    // The queue is a copy that NextMessage uses up. The model keeps the full list, so a refresh
    // begins again with the first sentence.
    m_assistantQueue.assign(m_model->assistant.begin(), m_model->assistant.end());
    m_waitsForTap = false;
    m_clickArea->SetActive(false);
    m_contentContainer->SetActive(false);
    m_start->SetActive(false);
    // A countdown from the former state must not run on. ShowStart begins a new one if it is still
    // needed.
    m_timer.Stop();
    m_timerText->Object()->SetActive(false);

    motion::Fade(m_assistantContainer, IsThere() ? 1 : 0, fadeTime);
    if (m_model->IsPending())
        NextMessage();
}

// The end of a climb has a panel of its own, which also shows the last sentence.
bool MiniGameDialogueView::IsThere() const
{
    return m_model->IsPending() || m_model->IsIn(MiniGameModel::minigameStateInProgress);
}

void MiniGameDialogueView::NextMessage()
{
    if (!IsThere())
        return;
    // During a climb, a sentence without a text is a silence at its event. Before one it is skipped, because
    // no tap could lead on from it.
    bool isOver = false;
    // Before a climb, a sentence without a text followed by one with a text takes two rounds, and
    // the second is shown. During a climb the loop ends after one round either way.
    while (!m_assistantQueue.empty() && !isOver) {
        const MiniGameAssistant sentence = m_assistantQueue.front();
        m_assistantQueue.pop_front();
        isOver = Say(sentence) || !m_model->IsPending();
    }
    // The button comes together with the last sentence, not after it. In a cooldown it doesn't
    // wait for the queue to run out.
    if (m_model->IsIn(MiniGameModel::minigameStateCooldown) ||
        (m_model->IsPending() && m_assistantQueue.empty()))
        ShowStart();
}

bool MiniGameDialogueView::Say(const MiniGameAssistant& sentence)
{
    const std::string text = m_controller->SentenceOf(sentence);
    // A sentence without a text never waits, since the player would see nothing to tap away.
    m_waitsForTap = sentence.waitsForTap && !text.empty();
    m_clickToContinue->SetActive(m_waitsForTap);
    m_clickArea->SetActive(m_waitsForTap);
    m_contentContainer->SetActive(!text.empty());
    m_title->SetText(text);
    if (!text.empty())
        PlayAssistantSound();
    return !text.empty();
}

void MiniGameDialogueView::OnClickAny()
{
    if (m_waitsForTap)
        NextMessage();
}

void MiniGameDialogueView::PlayAssistantSound()
{
    const double now = engine::Clock::RealNow();
    // After a clip at 0, sentences at 3 and 6 stay without a sound, and one at 9 is heard again.
    if (m_parrotClips.empty() || now - m_lastSound <= betweenSounds)
        return;
    m_lastSound = now;
    PlayAudioClip(m_parrotClips[size_t(engine::data::Random::Shared().Next(int(m_parrotClips.size())))]);
}

// --- the start button

void MiniGameDialogueView::ShowStart()
{
    m_start->SetActive(true);
    ShowEntryFee();
    if (m_model->IsInCoolDown())
        m_timer = CountDownRest();
}

void MiniGameDialogueView::OnStart()
{
    m_controller->SendStartPayment();
}

void MiniGameDialogueView::ShowEntryFee()
{
    const UserAction payment = m_model->StartPayment();
    // In the lobby plan the ticket price stays hidden even if tickets are the payment.
    m_tickets->SetActive(payment == UserAction::PayWithTickets && m_model->plan != PlanType::Lobby);
    m_gems->SetActive(payment == UserAction::PayWithGems);
    m_tickets->GetBelow<ui::LabelBase>(true)->SetText(
        std::to_string(m_model->mainCurrency.entryFeeThreshold));
    m_gems->GetBelow<ui::LabelBase>(true)->SetText(
        std::to_string(m_model->secondaryItemCurrency.entryFeeThreshold));
}

Routine MiniGameDialogueView::CountDownRest()
{
    // No free climb comes once the season has ended.
    m_timerText->Object()->SetActive(m_model->cooldownEndDate < m_model->endDate);
    // Where tickets pay, it isn't free after the rest either.
    const std::string text = m_model->plan == PlanType::Lobby ? m_timerText->Pattern() : "{0}";
    // The end is read from the model in each round, so a changed cooldown takes effect within
    // about a second.
    while (m_model->IsInCoolDown()) {
        const auto left = double(m_model->cooldownEndDate - DateUtils::UnixTimestamp());
        m_timerText->SetText(Format(text, wording::TimeLeft(left)));
        co_await engine::RealSeconds(1);
    }
    // The end of the rest is only reckoned here. The progress brings the server's word on what
    // comes next.
    m_controller->SendMiniGameGetUserPlanProgressCommand();
}

}
