/*
 * Pauses a control for a while after a click, and scales the object as the pointer comes, presses
 * and goes. A click runs Protect, which starts the wait in EndProtection. Release ends the
 * protection, either after the delay or early from OnDisabled. `m_duringDelay` marks a pending
 * wait, and `m_isOver` marks a hover that OnDisabled has to undo.
 */
#include "foundation/ButtonsOverView.h"

#include "engine/core/Console.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Members.h"
#include "engine/ui/Button.h"

namespace foundation {

using ui::PointerEventPointer;

REGISTER_COMPONENT(ButtonsOverView, m_disabled, m_enableScaling, m_overScaleFactor, m_clickScaleFactor,
                   m_clickProtectionDelay, m_showAlsoOnUninteractables, OnPointerClickUp)

void ButtonsOverView::OnCreated()
{
    m_selectable = Get<ui::Control>();
}

void ButtonsOverView::OnFirstFrame()
{
    // Subscribe only now, so that this handler runs after those that the button's owner has added.
    auto button = Get<ui::Button>();
    // The delay decides only here whether clicks are handled at all. A later change alters just
    // the length of the waits.
    if (button && m_clickProtectionDelay > 0)
        button->OnClick.Add(this, &ButtonsOverView::Protect);
}

void ButtonsOverView::SetClickProtectionDelay(float delayTime)
{
    if (delayTime < 0)
        engine::console::Warn("a click protection can't last less than 0 s");
    else
        m_clickProtectionDelay = delayTime;
}

// --- protection from double taps

void ButtonsOverView::Protect()
{
    if (!IsRunning() || !IsProtecting())
        return;
    // The flag and the routine are set before the hook is called, so that OnDisabled can end the
    // protection properly even if the hook itself disables this component.
    m_duringDelay = true;
    m_selectable->Pause();
    m_protection = EndProtection();
    OnProtection(true);
}

Routine ButtonsOverView::EndProtection()
{
    co_await Seconds(m_clickProtectionDelay);
    Release();
}

void ButtonsOverView::Release()
{
    // Cleared first, so that an OnDisabled during the steps below does not release a second time.
    m_duringDelay = false;
    if (m_selectable)
        m_selectable->SetInteractable(true);
    OnProtection(false);
}

void ButtonsOverView::OnDisabled()
{
    // Listeners that saw the button disabled must see it enabled again, although the wait is cancelled.
    if (m_duringDelay) {
        m_protection.Stop();
        Release();
    }
    // The flag is reset along with the check, so the scale is restored once for each hover.
    if (std::exchange(m_isOver, false))
        HandlePointer(ClickState::Exit);
}

// --- appearance

void ButtonsOverView::HandlePointer(ClickState state)
{
    // Exit passes even when `m_disabled` is set, so that an object which is already enlarged can
    // return to scale 1.
    if (!m_enableScaling || (m_disabled && state != ClickState::Exit))
        return;
    switch (state) {
    case ClickState::Enter:
        motion::Scale(Object(), m_overScaleFactor, "hover");
        break;
    case ClickState::ClickDown:
        motion::Scale(Object(), m_clickScaleFactor, "press");
        break;
    case ClickState::Exit:
    case ClickState::ClickUp:
        motion::Scale(Object(), 1, "hover");
        break;
    }
}

void ButtonsOverView::OnPointerEnter(const PointerEventPointer&)
{
    // An object without a control passes this check. An ignored pointer leaves `m_isOver` unset,
    // so OnDisabled has nothing to undo for it.
    if (m_disabled || (m_selectable && !m_selectable->IsInteractable() && !m_showAlsoOnUninteractables))
        return;
    HandlePointer(ClickState::Enter);
    m_isOver = true;
}

void ButtonsOverView::OnPointerExit(const PointerEventPointer&)
{
    HandlePointer(ClickState::Exit);
    m_isOver = false;
}

void ButtonsOverView::OnPointerClick(const PointerEventPointer&)
{
    HandlePointer(ClickState::ClickDown);
}

}
