/*
 * Tells a tap from a hold on the spin button. A press starts a timer, OnFrame turns it into
 * automatic spins once it has run long enough, and a release before that counts as a tap.
 * StartHoldCheck is set only while a press is undecided, so one press can't start both.
 */
#include "kits/slot/SpinButtonScript.h"

#include "common/widgets/CursorOverView.h"
#include "kits/slot/SlotGameManager.h"

namespace kits {

REGISTER_COMPONENT(SpinButtonScript, ActiveColour, InActiveColour, AutoSpinColour, InteractColour,
                   HoldButtonCheckFloat, m_spin, m_stop)

namespace {

constexpr Colour white{1, 1, 1, 1};

}

Ref<SlotGameManager> SpinButtonScript::Machine() const
{
    return Object()->GetAbove<SlotGameManager>();
}

void SpinButtonScript::SetButtonActive(bool IsActive, bool IsAutoSpin)
{
    const auto image = Get<ui::Image>();
    image->SetColour(white);
    image->SetSprite(IsAutoSpin ? AutoSpinColour : IsActive ? ActiveColour : InActiveColour);
    m_spin->SetActive(!IsAutoSpin);
    m_stop->SetActive(IsAutoSpin);
    isClickable = IsActive;
    Get<CursorOverView>()->IsActiveExternal = IsActive;
}

void SpinButtonScript::OnPointerDown(const ui::PointerEventPointer&)
{
    SlotGameManager& machine = *Machine();
    // This is noted before StopAutoSpin changes it, so that the release of the same press doesn't
    // start a new spin.
    m_endsAutoSpin = machine.AutoSpin;
    if (!machine.AutoSpin && (!isClickable || !machine.CanRunSlots()))
        return;
    if (machine.AutoSpin)
        machine.StopAutoSpin();
    StartHoldCheck = true;
    HoldCheckFloat = 0;
    Get<ui::Image>()->SetColour(InteractColour);
}

void SpinButtonScript::OnFrame()
{
    if (!StartHoldCheck)
        return;
    // A popup or anything else that blocks the machine cancels the hold for good, even if the
    // pointer stays down.
    if (!Machine()->CanRunSlots())
        return EndHold();
    HoldCheckFloat += float(Clock::Step);
    if (HoldCheckFloat < HoldButtonCheckFloat)
        return;
    EndHold();
    Machine()->StartSlots(true);
}

void SpinButtonScript::OnPointerUp(const ui::PointerEventPointer&)
{
    // The tap has to be determined before EndHold, which clears the flag it depends on.
    const bool isTap = StartHoldCheck && Machine()->CanRunSlots();
    EndHold();
    if (isTap && !m_endsAutoSpin)
        Machine()->StartSlots(false);
}

void SpinButtonScript::EndHold()
{
    StartHoldCheck = false;
    Get<ui::Image>()->SetColour(white);
}

}
