/*
 * Shows a value in the panel, mostly against the opening contract, as in 30/51. The laid value is
 * kept in the table contents view, and MissingPoints and IsContractMet work from it on every call,
 * so there is no second copy to keep in step. The methods that show a value all end in SetData.
 */
#include "rummy/table/rummy51/ContractIndicationPanelView.h"

#include "engine/ui/Theme.h"
#include "rummy/match/GameController.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/table/rummy51/TableContentsViewRummy51.h"

namespace rummy {

REGISTER_COMPONENT(ContractIndicationPanelView, m_tableContentsView, m_staticText, m_contractValueText,
                   m_completeIcon, Hide)

int ContractIndicationPanelView::ContractValue()
{
    return GameController::Instance()->rummyRules->ContractValue();
}

int ContractIndicationPanelView::MissingPoints() const
{
    // Laying more than the contract leaves 0, which IsContractMet relies on: 60 laid against 51
    // gives max(-9, 0) = 0.
    return std::max(ContractValue() - m_tableContentsView->playerContractValue, 0);
}

// --- coming and going

void ContractIndicationPanelView::Init()
{
    ShowHide(true);
    ShowLaidValue();
}

void ContractIndicationPanelView::Reset()
{
    m_tableContentsView->playerContractValue = 0;
    ShowLaidValue();
}

void ContractIndicationPanelView::ShowHide(bool active)
{
    Object()->SetActive(active);
}

void ContractIndicationPanelView::DiscardAfterContractMet()
{
    if (!Object()->IsActive())
        return;
    Get<motion::Animator>()->SetTrigger("ContractComplete");
    RummySoundsController::Instance()->playContractDisappear();
}

// --- the value

void ContractIndicationPanelView::SetMeldValue(int meldValue)
{
    // Taken before the addition, so that the sound and the animation come only with the meld that
    // crosses the contract. With 51 needed, going from 30 to 55 plays them, and going on to 65
    // does not.
    const bool wasMet = IsContractMet();
    m_tableContentsView->playerContractValue += meldValue;
    ShowLaidValue();
    if (wasMet || !IsContractMet() || !Object()->IsActive())
        return;
    RummySoundsController::Instance()->playContractV();
    Get<motion::Animator>()->SetTrigger("ContractMet");
}

void ContractIndicationPanelView::ShowLaidValue()
{
    SetData("Melds laid", Format("{0}/{1}", m_tableContentsView->playerContractValue, ContractValue()),
            IsContractMet() ? "moss-light" : "amber");
}

void ContractIndicationPanelView::ShowMeldsInHandValue(int meldsValue)
{
    SetData("Melds in hand", Format("{0}/{1}", meldsValue, ContractValue()),
            meldsValue >= ContractValue() ? "moss-light" : "cream");
}

void ContractIndicationPanelView::ShowSelectedCardsValue(const std::string& value)
{
    SetData("Selected", value, "amber");
}

void ContractIndicationPanelView::SetData(const std::string& caption, const std::string& value,
                                          std::string_view colour)
{
    m_staticText->SetText(caption);
    m_contractValueText->SetText(value);
    m_contractValueText->SetColour(ui::Theme::GetColour(colour));
    // The icon follows the laid value whatever value is displayed, so good melds in the hand turn
    // the text's colour but do not bring it up.
    m_completeIcon->SetActive(IsContractMet());
}

}
