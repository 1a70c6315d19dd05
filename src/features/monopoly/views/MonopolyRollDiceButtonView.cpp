#include "features/monopoly/views/MonopolyRollDiceButtonView.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyRollDiceButtonView, m_diceAmount, m_buyIcon, m_rollWord, m_autoWord,
                   m_autoFillImage, m_ftueHand, m_diceAwardAnim, m_ftueAwardedAmount,
                   m_timeUntilClickIsInvalid, m_waitUntilStartShowingFill, m_timeUntilAutoRoll, OnPointerDown,
                   OnPointerUp)

void MonopolyRollDiceButtonView::OnModelSet()
{
    m_model->onPlanChanged.Add(this, [this] { UpdateDiceAmount(false); });
    m_model->onDicesAmountChanged.Add(this, [this] { UpdateDiceAmount(false); });
    m_controller->onTurnEnd.Add(this, &MonopolyRollDiceButtonView::TryAutoRoll);
    m_controller->onErrorMessage.Add(this, [this](const auto&, const auto&) { SetAutoRoll(false); });
    m_controller->onMainFtueClose.Add(this, [this] { AwardDice(m_model->diceAmount - m_prevDiceAmount); });
    UpdateDiceAmount(false);
}

// The rolls of the guide appear when it has closed.
void MonopolyRollDiceButtonView::UpdateDiceAmount(bool animate)
{
    const int amount = std::max(0, m_model->diceAmount - m_model->dicesAwarded.value_or(0));
    m_buyIcon->SetActive(amount < 1);
    if (animate)
        TollgroveBaseFeature::CountNumbers(m_diceAmount, m_prevDiceAmount, amount, 1, "X");
    else
        m_diceAmount->SetText(Format("X{0}", amount));
    m_prevDiceAmount = amount;
}

Task<> MonopolyRollDiceButtonView::AwardDice(int amount)
{
    m_ftueAwardedAmount->SetText(Format("+{0}", amount));
    co_await Play(m_diceAwardAnim, "award");
    UpdateDiceAmount(true);
    SetFtueHand(true);
}

// --- presses

void MonopolyRollDiceButtonView::OnPointerDown()
{
    if (m_isAutoRoll)
        return SetAutoRoll(false);
    m_isHolding = true;
    m_heldSince = Clock::Now();
    m_hold.Stop();
    m_hold = Hold();
}

Routine MonopolyRollDiceButtonView::Hold()
{
    m_autoFillImage->SetFill(0);
    m_autoFillImage->Object()->SetActive(true);
    double held = 0;
    while (held < m_timeUntilAutoRoll) {
        if (held > m_waitUntilStartShowingFill)
            m_autoFillImage->SetFill(float(held / m_timeUntilAutoRoll));
        co_await NextFrame();
        held = Clock::Now() - m_heldSince;
    }
    SetAutoRoll(true);
    EndHold();
    Roll();
}

void MonopolyRollDiceButtonView::OnPointerUp()
{
    if (!m_isHolding)
        return;
    m_hold.Stop();
    EndHold();
    if (Clock::Now() - m_heldSince > m_timeUntilClickIsInvalid)
        return;
    if (m_controller->isInteractable())
        PlaySound("monopoly_roll_button");
    Roll();
}

void MonopolyRollDiceButtonView::EndHold()
{
    m_isHolding = false;
    m_autoFillImage->Object()->SetActive(false);
}

void MonopolyRollDiceButtonView::Roll()
{
    SetFtueHand(false);
    const bool hasRolls = m_model->diceAmount > 0;
    m_controller->OnRollDiceClick();
    if (!hasRolls)
        SetAutoRoll(false);
}

// --- rolling by itself

void MonopolyRollDiceButtonView::SetAutoRoll(bool isOn)
{
    m_isAutoRoll = isOn;
    m_rollWord->SetActive(!isOn);
    m_autoWord->SetActive(isOn);
}

void MonopolyRollDiceButtonView::TryAutoRoll()
{
    if (!m_isAutoRoll)
        return;
    if (m_model->isInPrison() || m_model->isTierCompleted() || m_model->isPlanCompleted())
        SetAutoRoll(false);
    else
        Roll();
}

}
