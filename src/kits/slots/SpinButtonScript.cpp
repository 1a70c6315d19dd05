/*
 * Turns presses on the spin button into single or automatic spins. A press starts a hold that
 * OnFrame times: reaching the limit starts automatic spins, and a release before it spins once.
 * m_startHoldCheck tells whether a hold is still running, so one press can't do both.
 */
#include "kits/slots/SpinButtonScript.h"

#include "common/widgets/CursorOverView.h"
#include "kits/slots/SlotGameManager.h"

namespace kits {

REGISTER_COMPONENT(SpinButtonScript, m_activeColour, m_inActiveColour, m_autoSpinColour, m_interactColour,
                   m_holdButtonCheckFloat, m_spin, m_stop)

namespace {

constexpr Colour white{1, 1, 1, 1};

}

Ref<SlotGameManager> SpinButtonScript::Machine() const
{
    return Object()->GetAbove<SlotGameManager>();
}

void SpinButtonScript::SetButtonActive(bool isActive, bool isAutoSpin)
{
    const auto image = Get<ui::Image>();
    image->SetColour(white);
    // Automatic spinning decides the sprite before isActive is looked at.
    image->SetSprite(isAutoSpin ? m_autoSpinColour : isActive ? m_activeColour : m_inActiveColour);
    m_spin->SetActive(!isAutoSpin);
    m_stop->SetActive(isAutoSpin);
    m_isClickable = isActive;
    Get<CursorOverView>()->isActiveExternal = isActive;
}

void SpinButtonScript::OnPointerDown(const ui::PointerEventPointer&)
{
    SlotGameManager& machine = *Machine();
    // Must be read before StopAutoSpin. OnPointerUp needs it, so that the tap that stops the
    // automatic spins doesn't start another one.
    m_endsAutoSpin = machine.autoSpin;
    // While the machine spins automatically, a press counts even if the button isn't clickable.
    if (!machine.autoSpin && (!m_isClickable || !machine.CanRunSlots()))
        return;
    if (machine.autoSpin)
        machine.StopAutoSpin();
    m_startHoldCheck = true;
    m_holdCheckFloat = 0;
    Get<ui::Image>()->SetColour(m_interactColour);
}

void SpinButtonScript::OnFrame()
{
    if (!m_startHoldCheck)
        return;
    if (!Machine()->CanRunSlots())
        return EndHold();
    m_holdCheckFloat += float(Clock::step);
    // With a limit of 0.6 and steps of 0.25, the sum is 0.25, 0.5 and 0.75, so the third frame
    // starts the spins.
    if (m_holdCheckFloat < m_holdButtonCheckFloat)
        return;
    EndHold();
    Machine()->StartSlots(true);
}

void SpinButtonScript::OnPointerUp(const ui::PointerEventPointer&)
{
    // Read before EndHold clears the flag. After a full hold the flag is already false, so the
    // release does nothing more.
    const bool isTap = m_startHoldCheck && Machine()->CanRunSlots();
    EndHold();
    if (isTap && !m_endsAutoSpin)
        Machine()->StartSlots(false);
}

void SpinButtonScript::EndHold()
{
    m_startHoldCheck = false;
    Get<ui::Image>()->SetColour(white);
}

}
