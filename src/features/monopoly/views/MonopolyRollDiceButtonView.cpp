#include "features/monopoly/views/MonopolyRollDiceButtonView.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyRollDiceButtonView)

void MonopolyRollDiceButtonView::SetModel(const Ref<TollgroveMonopolyController>& controller)
{
    m_controller = controller;
    m_model = controller->Model();
    m_model->onPlanChanged.Add(this, [this] { UpdateDiceAmount(false); });
    m_model->onDicesAmountChanged.Add(this, [this] { UpdateDiceAmount(false); });
    m_controller->onInteractableChanged.Add(this, [this] { SetReady(m_controller->isInteractable()); });
    m_controller->onTurnEnd.Add(this, &MonopolyRollDiceButtonView::TryAutoRoll);
    m_controller->onErrorMessage.Add(this, [this](const auto&, const auto&) { TurnOffAutoRoll(); });
    m_controller->onMainFtueClose.Add(this, &MonopolyRollDiceButtonView::AwardDice);
    UpdateDiceAmount(false);
}

bool MonopolyRollDiceButtonView::CanContinueAutoRoll() const
{
    return !m_controller->IsExplaining() && !m_model->isInPrison() && !m_model->isTierCompleted() &&
           !m_model->isPlanCompleted();
}

void MonopolyRollDiceButtonView::OnRollInputSuccessfull(bool isAutoRoll)
{
    if (!isAutoRoll)
        m_controller->baseFeature()->PlaySound("monopoly_roll_button");
    m_controller->OnRollDiceClick(isAutoRoll);
}

}
