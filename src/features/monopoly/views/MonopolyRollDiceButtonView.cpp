/*
 * Connects the roll button to the monopoly controller and its model. SetModel stores both and
 * subscribes to their events, so that the dice count, the button's readiness and the automatic
 * rolling follow the game. A roll goes back through the controller's OnRollDiceClick, and the end
 * of each turn gives the automatic roll another try.
 */
#include "features/monopoly/views/MonopolyRollDiceButtonView.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyRollDiceButtonView)

void MonopolyRollDiceButtonView::SetModel(const Ref<TollgroveMonopolyController>& controller)
{
    m_controller = controller;
    m_model = controller->Model();
    m_model->OnPlanChanged.Add(this, [this] {
        if (m_controller->IsOpen()) // and not while the screen fades out
            UpdateDiceAmount(false);
    });
    m_model->OnDicesAmountChanged.Add(this, [this] { UpdateDiceAmount(false); });
    m_controller->OnInteractableChanged.Add(this, [this] { SetReady(m_controller->IsInteractable()); });
    m_controller->OnTurnEnd.Add(this, &MonopolyRollDiceButtonView::TryAutoRoll);
    m_controller->OnErrorMessage.Add(this, [this](const auto&, const auto&) { TurnOffAutoRoll(); });
    m_controller->OnMainFtueClose.Add(this, &MonopolyRollDiceButtonView::AwardDice);
    UpdateDiceAmount(false);
}

bool MonopolyRollDiceButtonView::CanContinueAutoRoll() const
{
    // Each of these states needs the player, so the automatic roll must not run past it.
    return !m_controller->IsExplaining() && !m_model->IsInPrison() && !m_model->IsTierCompleted() &&
           !m_model->IsPlanCompleted();
}

void MonopolyRollDiceButtonView::OnRollInputSuccessful(bool isAutoRoll)
{
    if (!isAutoRoll)
        m_controller->BaseFeature()->PlaySound("monopoly_roll_button");
    m_controller->OnRollDiceClick(isAutoRoll);
}

}
