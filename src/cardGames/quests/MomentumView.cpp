/*
 * Shows a momentum as a factor, a bar and a countdown. Init stores the momentum and starts both
 * the countdown and the bar's fill, and the look of the maximum waits until the fill has ended.
 * When the time runs out, OnTimerDepleted puts the display back to factor 1 and has the quests
 * controller clear its momentum data.
 */
#include "cardGames/quests/MomentumView.h"

#include "cardGames/quests/ProgressView.h"
#include "cardGames/quests/QuestsController.h"
#include "common/base/FindDeepChild.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(MomentumView)

void MomentumView::OnCreated()
{
    m_timer = FindDeep<ui::LabelBase>(Object(), "MomentumTimer");
    m_leftMulti = FindDeep<ui::LabelBase>(Object(), "MomentumTextLeft");
    m_momentumTitle = FindDeepChild(Object(), "MomentumTitle");
    m_maxMomentumTitle = FindDeepChild(Object(), "MaxMomentumTitle");
    m_maxMomentumParticles = FindDeepChild(Object(), "MaxMomentumParticles");
    if (const auto group = FindDeepChild(Object(), "ProgressGroup"))
        m_progressBar = group->Add<quests::ProgressView>();
}

void MomentumView::OnEnabled()
{
    // Enabling can come before Init, and RunTimer reads the momentum without checking it.
    if (m_momentum)
        RunTimer();
}

void MomentumView::Init(const std::shared_ptr<Momentum>& momentum, const std::string& timerPrefix)
{
    m_momentum = momentum;
    m_momentumResetPrefix = timerPrefix;
    m_leftMulti->SetText(wording::Times(momentum->PresentFactor()));
    ShowMaxMomentum(false);
    RunTimer();
    const bool isMaximum = momentum->IsMaximum();
    m_progressBar->ProgressAnimation({.startValue = momentum->startMomentumQuestPoints,
                                      .targetValue = momentum->currentMomentumQuestPoints,
                                      .totalValue = momentum->targetMomentumQuestPoints},
                                     [this, isMaximum] { ShowMaxMomentum(isMaximum); });
}

void MomentumView::ShowMaxMomentum(bool isShown)
{
    // The ordinary title gives way only if there is a maximum title to replace it.
    if (m_momentumTitle)
        m_momentumTitle->SetActive(!isShown || !m_maxMomentumTitle);
    if (m_maxMomentumParticles)
        m_maxMomentumParticles->SetActive(isShown);
    if (!m_maxMomentumTitle)
        return;
    m_maxMomentumTitle->SetActive(isShown);
    if (isShown)
        motion::Scale(m_maxMomentumTitle, 1, 0.5).From(1.05).Ease(motion::Ease::OutBack);
}

void MomentumView::RunTimer()
{
    // A countdown left running would keep writing to the label that the first two branches fill.
    m_questMomentumTimerRoutine.Stop();
    // At stage 0 or factor 1 there is nothing to lose, so no countdown runs.
    if (m_momentum->currentMomentumStageNum == 0 || m_momentum->factor == 1)
        m_timer->SetText("Play to build it up");
    else if (DateUtils::TotalSeconds(m_momentum->endDate) < 1)
        OnTimerDepleted();
    else
        m_questMomentumTimerRoutine = DateUtils::CountDownTo(
            *this, m_momentum->endDate, m_timer, m_momentumResetPrefix, [this] { OnTimerDepleted(); });
}

void MomentumView::OnTimerDepleted()
{
    m_timer->SetText("Play to build it up");
    m_leftMulti->SetText(wording::Times(1));
    ShowMaxMomentum(false);
    // This stops a running fill, which would otherwise raise the bar again. It leaves the text
    // alone, so SetPercent follows.
    m_progressBar->ResetProgressBar();
    m_progressBar->SetPercent(0);
    QuestsController::Instance()->ClearQuestMomentumData();
}

}
