/*
 * Turns presses on one button into single or automatic rolls, and keeps the count of rolls beside
 * it. A press starts HoldRoutine: a quick release rolls once, while a hold to the end switches the
 * automatic rolls on. Each roll goes through TryRoll, and the game keeps automatic rolls going by
 * calling TryAutoRoll when it is ready.
 */
#include "features/framework/views/BaseAutoRollButtonView.h"

#include "features/framework/host/TollgroveBaseFeature.h"
#include "features/framework/views/AnimatorExtensions.h"
#include "foundation/Wording.h"

namespace features::framework {

REGISTER_COMPONENT(BaseAutoRollButtonView, m_face, m_busyColour, m_diceAmount, m_buyIcon, m_regularRollImage,
                   m_autoRollImage, m_autoFillImage, m_ftueHand, m_diceAwardAnim, m_ftueAwardedAmount,
                   m_timeUntilClickIsInvalid, m_waitUntilStartShowingFill, m_timeUntilAutoRoll, OnPointerDown,
                   OnPointerUp, OnPointerExit)

void BaseAutoRollButtonView::UpdateDiceAmount(bool animate)
{
    // With 5 rolls, 3 of them awarded but not yet announced, the label shows 2.
    const int amount = std::max(0, CurrentDiceAmount() - FtueAwardedDiceAmount());
    m_buyIcon->SetActive(CurrentDiceAmount() < 1);
    if (animate) {
        TollgroveBaseFeature::CountNumbers(m_diceAmount, m_prevDiceAmount, amount, 1, "×");
    } else {
        motion::StopAllOf(m_diceAmount.Get()); // an award may still be counting
        m_diceAmount->SetText(wording::Times(amount));
    }
    m_prevDiceAmount = amount;
}

Task<> BaseAutoRollButtonView::AwardDice()
{
    // Must be read before UpdateDiceAmount overwrites the shown amount: 5 rolls with 2 shown give
    // "+3".
    const int awarded = CurrentDiceAmount() - m_prevDiceAmount;
    m_ftueAwardedAmount->SetText(Format("+{0}", awarded));
    SetButtonInteractableState(false);
    if (awarded > 0 && m_diceAwardAnim->IsRunning())
        co_await AnimatorExtensions::PlaySingleState(m_diceAwardAnim, "award");
    SetButtonInteractableState(true);
    UpdateDiceAmount(true);
    SetFtueHand(true);
    TryAutoRoll(); // the player may have held the button meanwhile
}

// --- presses

void BaseAutoRollButtonView::OnPointerDown()
{
    // This press only stops the automatic rolls. As m_isHolding stays false, its release does not
    // roll.
    if (m_isAutoRoll)
        return TurnOffAutoRoll();
    m_isHolding = true;
    m_heldSince = Clock::RealNow();
    m_hold = HoldRoutine();
}

// With the default times the fill stays empty for 0.2 seconds, then jumps to the share held so
// far, so a short click shows no progress.
Routine BaseAutoRollButtonView::HoldRoutine()
{
    m_autoFillImage->SetFill(0);
    m_autoFillImage->Object()->SetActive(true);
    double held = 0;
    while (held < m_timeUntilAutoRoll) {
        if (held > m_waitUntilStartShowingFill)
            m_autoFillImage->SetFill(float(held / m_timeUntilAutoRoll));
        co_await NextFrame();
        held = Clock::RealNow() - m_heldSince;
    }
    // The mode is set first, so that TryRoll reports an automatic roll and can end the mode if no
    // roll is left. OnPressEnd makes the later release do nothing.
    SetAutoRoll(true);
    OnPressEnd();
    TryRoll();
}

void BaseAutoRollButtonView::OnPointerExit()
{
    m_hold.Stop();
    OnPressEnd();
}

void BaseAutoRollButtonView::OnPointerUp()
{
    if (!m_isHolding)
        return;
    OnPointerExit();
    // With the defaults, a release after 0.5 seconds does neither: too long for a click, too short
    // for automatic rolls.
    if (Clock::RealNow() - m_heldSince <= m_timeUntilClickIsInvalid)
        TryRoll();
}

void BaseAutoRollButtonView::OnPressEnd()
{
    m_isHolding = false;
    m_autoFillImage->Object()->SetActive(false);
}

// --- rolls

void BaseAutoRollButtonView::TryRoll()
{
    if (m_isEnabled && CanRoll()) {
        SetFtueHand(false);
        OnRollInputSuccessful(m_isAutoRoll);
    }
    if (CurrentDiceAmount() < 1)
        TurnOffAutoRoll();
}

// While the button is disabled, TryRoll skips the roll but the mode stays on, so AwardDice calls
// this again at its end.
void BaseAutoRollButtonView::TryAutoRoll()
{
    if (!m_isAutoRoll)
        return;
    if (CanContinueAutoRoll())
        TryRoll();
    else
        TurnOffAutoRoll();
}

void BaseAutoRollButtonView::SetAutoRoll(bool isOn)
{
    m_isAutoRoll = isOn;
    m_regularRollImage->SetActive(!isOn);
    m_autoRollImage->SetActive(isOn);
    UpdateFace();
}

void BaseAutoRollButtonView::SetReady(bool isReady)
{
    m_isReady = isReady;
    UpdateFace();
}

void BaseAutoRollButtonView::UpdateFace()
{
    m_face->SetColour(m_isReady || m_isAutoRoll ? Colour{1, 1, 1, 1} : m_busyColour);
}

}
