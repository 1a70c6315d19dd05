/*
 * Shows the bank's state in the header and plays the deposit when the results reach that phase.
 * UpdatePiggy redraws everything on each OnPiggyUpdated, except that it leaves a running deposit
 * clip alone. JoinResults books the phase, AnimatePiggyDeposit starts the clip and keeps the
 * callback, and OnPiggyAnimationDone gives the callback back. Until then m_depositDone marks the
 * clip as running and m_isDepositDue keeps the full state from showing early.
 */
#include "cardGames/piggy/PiggyHeaderView.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyTopPanelBase.h"
#include "cardGames/piggy/PiggyController.h"
#include "cardGames/piggy/PiggyCountdown.h"
#include "cardGames/piggy/PiggySounds.h"
#include "common/popups/PopupManager.h"
#include "engine/motion/Animator.h"

namespace cardGames {

REGISTER_COMPONENT(PiggyHeaderView, m_animator, m_lockIcon, m_level, m_boostBadge, m_timer, OpenPiggyPopup,
                   PlayPiggyDepositSFX, PlayPiggyDepositRejectedSFX, OnPiggyAnimationDone)

void PiggyHeaderView::OnCreated()
{
    PiggyController::Instance()->OnPiggyUpdated.Add(this, &PiggyHeaderView::UpdatePiggy);
    EndOfMatch::Planning.Add(this, &PiggyHeaderView::JoinResults);
    UpdatePiggy();
}

void PiggyHeaderView::UpdatePiggy()
{
    const auto controller = PiggyController::Instance();
    const bool isOffered = controller->IsPiggyActiveForUser();
    Object()->SetActive(isOffered);
    // The results wait for this callback, so it has to be called even though the clip can't end
    // any more.
    if (!isOffered)
        return std::exchange(m_depositDone, {})(); // The clip has stopped too.
    if (const auto header = Object()->GetAbove<LobbyTopPanelBase>(); header && controller->HasPiggy())
        header->RemoveBanner();
    m_lockIcon->SetActive(controller->IsLocked());
    m_level->SetText(Format(m_level->Pattern(), controller->OpeningLevel()));
    m_timer->Update();
    // ShowState would replace the deposit clip, and its end would never be reported.
    if (!m_depositDone)
        ShowState();

    m_boost.Stop();
    m_boostBadge->SetActive(false);
    // The former run was stopped above because a new bank can have other dates. A multiplier of 1
    // adds nothing and gets no badge.
    if (controller->IsAwake() && controller->Bank()->coinsMultiplier > 1) {
        const UserPiggyData& piggy = *controller->Bank();
        const DateTime now = DateTime::LocalNow();
        m_boost = FollowBoost((piggy.coinsMultiplierStartDate - now).TotalSeconds(),
                              (piggy.coinsMultiplierEndDate - now).TotalSeconds());
    }
}

void PiggyHeaderView::ShowState()
{
    const auto controller = PiggyController::Instance();
    const auto& piggy = controller->Bank();
    // The coins that have filled it are still to come.
    const bool isFilledLater = m_isDepositDue && controller->LastDeposit().value_or(0) > 0;
    // A locked bank is not awake either, but it shows the resting clip under its lock instead of
    // sleeping.
    if (!controller->IsLocked() && !controller->IsAwake())
        m_animator->Play("asleep");
    else if (piggy && piggy->piggyState == PiggyState::Full && !isFilledLater)
        m_animator->Play("full");
    else
        m_animator->Play("reset");
}

Routine PiggyHeaderView::FollowBoost(double untilStart, double untilEnd)
{
    if (untilEnd <= 0)
        co_return;
    if (untilStart > 0)
        co_await RealSeconds(untilStart);
    m_boostBadge->SetActive(true);
    // With a start in 60 seconds and an end in 600, the badge shows for 540. If the start has
    // passed, it shows for the full 600.
    co_await RealSeconds(untilEnd - std::max(0.0, untilStart));
    m_boostBadge->SetActive(false);
}

void PiggyHeaderView::OpenPiggyPopup()
{
    ReportActivity("PiggyPressed");
    if (m_depositDone)
        return;
    const auto controller = PiggyController::Instance();
    if (controller->IsLocked())
        TellOpeningLevel(controller->OpeningLevel());
    else
        controller->OpenPiggy();
}

// --- the results

void PiggyHeaderView::JoinResults(EndOfMatch::Plan& plan)
{
    if (!PiggyController::Instance()->IsAwake())
        return;
    // Set before ShowState, which then holds back the full look if this match has filled the bank.
    m_isDepositDue = true;
    ShowState();
    plan.phases[EndOfMatch::Position::PiggyDeposit] = {.play = {this, &PiggyHeaderView::AnimatePiggyDeposit},
                                                       .skip = {this, &PiggyHeaderView::SkipDeposit}};
}

void PiggyHeaderView::AnimatePiggyDeposit(const Callback<>& done)
{
    const auto controller = PiggyController::Instance();
    const auto& piggy = controller->Bank();
    const int coins = controller->LastDeposit().value_or(0);
    // A full bank that got nothing plays the refusal. One that got its last coins plays the
    // deposit, and one that is not full and got nothing skips the phase.
    const bool isRefused = controller->IsAwake() && piggy->piggyState == PiggyState::Full && coins == 0;
    if (!controller->IsAwake() || (coins == 0 && !isRefused))
        return SkipDeposit(done);
    m_depositDone = done;
    m_boostBadge->SetActive(false);
    m_animator->Play(isRefused ? "reject" : "deposit");
}

void PiggyHeaderView::OnPiggyAnimationDone()
{
    const auto& piggy = PiggyController::Instance()->Bank();
    // For a bank that this match has filled, the clip ends twice. The first call takes the flag
    // and plays "filled", and the second finds the flag cleared and finishes the phase.
    const bool isFilled = std::exchange(m_isDepositDue, false) && piggy &&
                          piggy->piggyState == PiggyState::Full &&
                          PiggyController::Instance()->LastDeposit().value_or(0) > 0;
    if (isFilled)
        return m_animator->Play("filled"); // ends here too
    // Emptied before UpdatePiggy, which would otherwise take the clip for still running and not
    // show the state. The results go on only after that.
    const Callback<> done = std::exchange(m_depositDone, {});
    UpdatePiggy();
    done();
}

void PiggyHeaderView::SkipDeposit(const Callback<>& done)
{
    // Also the way out when the deposit is cut short, so both marks of the clip are cleared before
    // the redraw.
    m_isDepositDue = false;
    m_depositDone = {};
    UpdatePiggy();
    done();
}

void PiggyHeaderView::PlayPiggyDepositSFX()
{
    PiggySounds::playPiggyDeposit(true);
}

void PiggyHeaderView::PlayPiggyDepositRejectedSFX()
{
    PiggySounds::playPiggyDeposit(false);
}

}
