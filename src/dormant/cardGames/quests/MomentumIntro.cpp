/*
 * Plays the momentum animation in two steps. ResetMomentumIntro brings the title and factor to
 * scale and alpha zero and resets the bar, and PlayMomentumIntro brings them in and runs the bar,
 * once or twice. The second run, for the end momentum, starts only after the first has reported
 * that it is finished.
 */
#include "dormant/cardGames/quests/MomentumIntro.h"

#include "cardGames/quests/ProgressView.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(MomentumIntro, m_progressBar, m_factor, m_title, m_maxTitle, m_maxParticles)

namespace {

constexpr double fillTime = 4; // of the whole bar

}

void MomentumIntro::ResetMomentumIntro()
{
    Object()->SetActive(true);
    // Both parts need a CanvasGroup, because the fade works through its alpha.
    for (const auto& part : {m_title, Ref<SceneObject>(m_factor->Object())}) {
        part->SetLocalScale(0);
        part->Get<ui::CanvasGroup>()->SetAlpha(0);
    }
    m_progressBar->ResetProgressBar();
}

Routine MomentumIntro::PlayMomentumIntro(Momentum start, std::optional<Momentum> end)
{
    m_factor->SetText(wording::Times(start.factor));
    double delay = 0;
    for (const auto& part : {m_title, Ref<SceneObject>(m_factor->Object())}) {
        // The title starts at once and the factor 0.125 seconds later.
        motion::Fade(part, 1, 0.25).Delay(delay);
        motion::Scale(part, 1, 0.35).Ease(motion::Ease::OutBounce).Delay(delay);
        delay += 0.125;
    }
    const auto isFull = [](const Momentum& momentum) {
        return momentum.currentMomentumQuestPoints >= momentum.targetMomentumQuestPoints;
    };
    co_await IncreaseMomentumProgress(start);
    // A start of 30 of 50 points ends here. With 50 of 50 and an end of 10 of 80, the bar runs
    // again from zero to 10 of 80 under the new factor.
    if (!isFull(start))
        co_return;
    if (end) {
        m_factor->SetText(wording::Times(end->factor));
        co_await IncreaseMomentumProgress(*end);
    }
    if (!end || isFull(*end))
        ShowMaxMomentum();
}

Task<> MomentumIntro::IncreaseMomentumProgress(Momentum momentum)
{
    const Completion<> filled;
    // The callback captures its own copy of the completion, not a reference into this coroutine.
    m_progressBar->IncreaseProgress(0, momentum.currentMomentumQuestPoints,
                                    momentum.targetMomentumQuestPoints, fillTime, [filled] { filled.Set(); });
    co_await filled;
}

void MomentumIntro::ShowMaxMomentum()
{
    m_maxTitle->SetActive(true);
    motion::PunchScale(m_maxTitle, {1.05F, 1.05F}, 0.5);
    m_maxParticles->SetActive(true);
}

}
