/*
 * Shows the selected bet and lets the player change it. The index of the bet lives in the machine;
 * both click handlers change it there and then call SetAllButtons, which redraws the label and the
 * buttons from it. The footer has to be a direct child of the machine's object.
 */
#include "kits/slot/SlotsFooterManager.h"

#include "engine/scene/Screen.h"
#include "foundation/Wording.h"
#include "kits/slot/SlotGameManager.h"

namespace kits {

REGISTER_COMPONENT(SlotsFooterManager, BetValuesText, AllFooterButtons, FooterSections, OnBetPlusMinusClick,
                   OnMaxBetButtonClick)

namespace {

constexpr size_t betDown = 1;
constexpr size_t betUp = 2;

bool IsNarrow()
{
    const Vector2 screen = engine::Screen::Size();
    // A screen of 1024 by 768 has the ratio 1.3333, which is 0.0033 above 1.33 and so counts as
    // narrow; 16 by 9 doesn't.
    return screen.x / screen.y - 1.33F < 0.004F;
}

}

Ref<SlotGameManager> SlotsFooterManager::Machine() const
{
    return Object()->Parent()->Get<SlotGameManager>();
}

void SlotsFooterManager::OnCreated()
{
    if (!IsNarrow())
        return;
    FooterSections.at(0)->SetAnchoredPosition({-260, 80});
    FooterSections.at(1)->SetAnchoredPosition({260, 80});
    Object()->Parent()->Need("BackButton")->SetAnchoredPosition({850, -105});
}

void SlotsFooterManager::SetAllButtons(bool SetTo)
{
    for (const auto& button : AllFooterButtons)
        button->SetInteractable(SetTo);
    BetValuesText->SetText(wording::Amount(Machine()->SelectedBet()));
    if (!SetTo)
        return;
    // These two lines come after the loop, because they take back what it has allowed at either
    // end of the bets.
    AllFooterButtons.at(betDown)->SetInteractable(Machine()->SelectedBetIndex > 0);
    AllFooterButtons.at(betUp)->SetInteractable(Machine()->SelectedBetIndex < Machine()->LastBetIndex());
}

void SlotsFooterManager::OnBetPlusMinusClick(bool IsPlus)
{
    SlotGameManager& machine = *Machine();
    machine.PlayButtonSound();
    machine.SelectedBetIndex =
        std::clamp(machine.SelectedBetIndex + (IsPlus ? 1 : -1), 0, machine.LastBetIndex());
    SetAllButtons(true);
}

void SlotsFooterManager::OnMaxBetButtonClick()
{
    SlotGameManager& machine = *Machine();
    machine.SelectHighestBet(machine.LastBetIndex(), machine.MyCoinBalance);
    // The refresh comes before the spin. The other way round, it would make the buttons
    // interactable again after the start.
    SetAllButtons(true);
    machine.StartSlots(false);
}

}
