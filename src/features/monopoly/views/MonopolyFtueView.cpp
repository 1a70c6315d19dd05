/*
 * Shows the greeting as long as the model holds awarded rolls, and ends it through the controller
 * when the player collects.
 */
#include "features/monopoly/views/MonopolyFtueView.h"

#include "foundation/Wording.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyFtueView, m_container, m_gift, m_rolls, OnCollect)

void MonopolyFtueView::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &MonopolyFtueView::UpdateView);
    m_controller->OnMainFtueClose.Add(this, &MonopolyFtueView::UpdateView);
    UpdateView();
}

void MonopolyFtueView::UpdateView()
{
    // An award of 0 still greets, without the gift and the number; only a missing one hides the
    // greeting.
    m_container->SetActive(m_model->dicesAwarded.has_value());
    const int rolls = m_model->dicesAwarded.value_or(0);
    m_gift->SetActive(rolls > 0);
    m_rolls->Object()->SetActive(rolls > 0);
    m_rolls->SetText(wording::Times(rolls));
}

void MonopolyFtueView::OnCollect()
{
    PlaySound("monopoly_button_collect");
    m_controller->EndFtue();
}

}
