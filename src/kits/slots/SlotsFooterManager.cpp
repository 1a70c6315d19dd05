/*
 * Keeps the bet controls in step with the bet index that the parent's SlotGameManager holds. The
 * click handlers change that index first and then call SetAllButtons, which reads it back for the
 * text and the buttons.
 */
#include "kits/slots/SlotsFooterManager.h"

#include "engine/scene/Screen.h"
#include "foundation/Wording.h"
#include "kits/slots/SlotGameManager.h"

namespace kits {

REGISTER_COMPONENT(SlotsFooterManager, m_betValuesText, m_allFooterButtons, m_footerSections,
                   OnBetPlusMinusClick, OnMaxBetClick)

namespace {

constexpr size_t betDown = 1;
constexpr size_t betUp = 2;

bool IsNarrow()
{
    const Vector2 screen = engine::Screen::Size();
    // 1024 x 768 gives 1.3333, which is 0.0033 over 1.33 and so still narrow. 1920 x 1080 gives
    // 1.78 and is not.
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
    m_footerSections.at(0)->SetAnchoredPosition({-260, 80});
    m_footerSections.at(1)->SetAnchoredPosition({260, 80});
    Object()->Parent()->Need("BackButton")->SetAnchoredPosition({850, -105});
}

void SlotsFooterManager::SetAllButtons(bool setTo)
{
    for (const auto& button : m_allFooterButtons)
        button->SetInteractable(setTo);
    m_betValuesText->SetText(wording::Amount(Machine()->SelectedBet()));
    if (!setTo)
        return;
    // Comes after the loop, which has just enabled these two as well. With a last index of 4,
    // index 0 disables lowering and index 4 disables raising.
    m_allFooterButtons.at(betDown)->SetInteractable(Machine()->selectedBetIndex > 0);
    m_allFooterButtons.at(betUp)->SetInteractable(Machine()->selectedBetIndex < Machine()->LastBetIndex());
}

void SlotsFooterManager::OnBetPlusMinusClick(bool isPlus)
{
    SlotGameManager& machine = *Machine();
    machine.PlayButtonSound();
    // At index 0 a minus gives -1, which is clamped back to 0. The last index must not be
    // negative, as std::clamp needs ordered limits.
    machine.selectedBetIndex =
        std::clamp(machine.selectedBetIndex + (isPlus ? 1 : -1), 0, machine.LastBetIndex());
    SetAllButtons(true);
}

void SlotsFooterManager::OnMaxBetClick()
{
    SlotGameManager& machine = *Machine();
    // The bet is chosen before the buttons and the spin, since both depend on it.
    machine.SelectHighestBet(machine.LastBetIndex(), machine.myCoinBalance);
    SetAllButtons(true);
    machine.StartSlots(false);
}

}
