/*
 * Turns pointer, selection and usability changes into a visible state of a control. Each event
 * sets a flag and calls UpdateLook, which derives the state, turns it into a Face of sprite, tint
 * and drop, and starts a short change if that face is new. ShowAtOnce does the same without
 * animation when the control is enabled or disabled. m_face is always the face being aimed at, not
 * the mixture on screen.
 */
#include "engine/ui/Control.h"

#include "engine/core/Clock.h"
#include "engine/scene/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LabelBase.h"
#include "engine/ui/Selection.h"

namespace engine::ui {

namespace {

constexpr float hoverTime = 0.12F;
constexpr float pressTime = 0.06F;

constexpr Colour pressedTint{0.78F, 0.78F, 0.78F, 1};
constexpr Colour disabledTint{0.55F, 0.55F, 0.55F, 1};

}

REGISTER_COMPONENT(Control, m_interactable, m_look, m_image, m_highlighted, m_pressed, m_selected, m_disabled,
                   m_drop, m_caption, m_textStyle, m_disabledTextStyle, SetInteractable)

void Control::SetInteractable(bool interactable)
{
    // A paused control already has m_interactable false, so setting it to false must still go on,
    // to end the pause and show the disabled look.
    if (m_interactable == interactable && !m_isPaused)
        return;
    m_interactable = interactable;
    m_isPaused = false;
    UpdateLook();
}

void Control::Pause()
{
    // Only a control that was interactable becomes paused. One that was already switched off keeps
    // its disabled look.
    m_isPaused = std::exchange(m_interactable, false);
    UpdateLook();
}

bool Control::IsUsable() const
{
    return m_interactable && IsRunning() && CanvasGroup::AllowUse(*Object());
}

ControlState Control::State() const
{
    // A paused control cannot be used but looks normal, unless a group above disables it.
    if (!(m_interactable || m_isPaused) || !CanvasGroup::AllowUse(*Object()))
        return ControlState::Disabled;
    if (m_isPaused)
        return ControlState::Normal;
    // Dragging off a held control ends the pressed look, and dragging back restores it, since the
    // press is remembered until the pointer is released.
    if (m_isPressed && m_isInside)
        return ControlState::Pressed;
    // Without a selected sprite this state is skipped, so that the control can still show its
    // highlight.
    if (Selection::Selected() == Object() && SpriteFor(ControlState::Selected))
        return ControlState::Selected;
    return m_isInside ? ControlState::Highlighted : ControlState::Normal;
}

Ref<Image> Control::TargetImage() const
{
    return m_image ? m_image : Get<Image>();
}

void Control::SetLook(StateLook look)
{
    m_look = look;
    UpdateLook();
}

void Control::SetSprites(StateSprites sprites)
{
    m_highlighted = std::move(sprites.highlighted);
    m_pressed = std::move(sprites.pressed);
    m_selected = std::move(sprites.selected);
    m_disabled = std::move(sprites.disabled);
    UpdateLook();
}

void Control::SetTextStyles(const text::TextStyle* normal, const text::TextStyle* disabled)
{
    m_textStyle = normal;
    m_disabledTextStyle = disabled;
    StyleCaption();
}

void Control::OnPointerDown(const PointerEventPointer&)
{
    m_isPressed = true;
    UpdateLook();
}

void Control::OnPointerUp(const PointerEventPointer&)
{
    m_isPressed = false;
    UpdateLook();
}

void Control::OnPointerEnter(const PointerEventPointer&)
{
    m_isInside = true;
    UpdateLook();
}

void Control::OnPointerExit(const PointerEventPointer&)
{
    m_isInside = false;
    UpdateLook();
}

void Control::OnSelected()
{
    UpdateLook();
}

void Control::OnDeselected()
{
    UpdateLook();
}

void Control::OnEnabled()
{
    StyleCaption();
    ShowAtOnce();
}

void Control::OnDisabled()
{
    // Cleared before the face is derived, so that the control does not return pressed or
    // highlighted.
    m_isInside = m_isPressed = false;
    ShowAtOnce();
    if (Selection::Selected() == Object())
        Selection::Select(nullptr);
}

render::SpritePointer Control::SpriteFor(ControlState state) const
{
    switch (state) {
    case ControlState::Highlighted:
        return m_highlighted;
    case ControlState::Pressed:
        return m_pressed ? m_pressed : m_highlighted;
    case ControlState::Selected:
        return m_selected;
    case ControlState::Disabled:
        return m_disabled;
    default:
        return nullptr;
    }
}

Control::Face Control::FaceFor(ControlState state) const
{
    Face face;
    if (m_look == StateLook::Sprites)
        face.sprite = SpriteFor(state);
    if (m_look == StateLook::Tint && state == ControlState::Pressed)
        face.tint = pressedTint;
    // With the Sprites look, the tint stands in for a missing disabled sprite.
    if (m_look != StateLook::None && state == ControlState::Disabled && !face.sprite)
        face.tint = disabledTint;
    if (state == ControlState::Pressed)
        face.drop = m_drop;
    return face;
}

void Control::StyleCaption()
{
    const text::TextStyle* style = State() == ControlState::Disabled ? m_disabledTextStyle : m_textStyle;
    if (m_caption && style)
        m_caption->SetStyle(style);
}

void Control::ShowAtOnce()
{
    // A change still running would otherwise overwrite the final face in a later frame.
    m_change.Stop();
    m_face = FaceFor(State());
    Show(m_face, 1);
    Sink(m_face.drop);
}

void Control::UpdateLook()
{
    // Nothing is lost here, because OnEnabled derives the look afresh.
    if (!IsRunning())
        return;
    const ControlState state = State();
    // The caption is styled before the comparison, because with StateLook::None the face can stay
    // equal while the text style has to change.
    StyleCaption();
    const Face face = FaceFor(state);
    if (face == m_face)
        return;
    // The exchange makes the new face the target and passes the old target as the starting point.
    m_change = Change(std::exchange(m_face, face), state == ControlState::Pressed ? pressTime : hoverTime);
}

Routine Control::Change(Face before, float seconds)
{
    for (float time = float(Clock::step); time < seconds; time += float(Clock::step)) {
        const float part = time / seconds;
        // Fade the new sprite in over the normal one, or fade the old one out.
        Face now = m_face;
        if (!now.sprite)
            now.sprite = before.sprite;
        // Halfway from a drop of 0 to one of 6, the children are 3 down.
        now.drop = before.drop + (m_face.drop - before.drop) * part;
        Show(now, m_face.sprite ? part : 1 - part);
        Sink(now.drop);
        co_await NextFrame();
    }
    // The loop stops short of the full time, so the exact final face is set here.
    Show(m_face, 1);
    Sink(m_face.drop);
}

void Control::Show(const Face& face, float part)
{
    if (auto image = TargetImage())
        image->Cover(face.sprite, part, face.tint);
}

// Moves the control's children down with its pressed face. A child that code or a layout group has moved
// meanwhile stays where it was put.
void Control::Sink(float drop)
{
    // Resting positions are recorded only when the list is empty. Recording them again during a
    // change would take a half-sunk position for the resting one.
    if (drop > 0 && m_sunk.empty())
        for (const auto& child : Object()->Children())
            m_sunk.push_back({child, child->AnchoredPosition().y, child->AnchoredPosition().y});
    for (Sunk& each : m_sunk) {
        // A height other than the one last set here means that something else has moved the child.
        if (!each.object || each.object->AnchoredPosition().y != each.now)
            continue;
        // Measured from the resting height, so that steps do not add up: from 20, drops of 3 and
        // then 6 give 17 and 14.
        each.now = each.rest - drop;
        each.object->SetAnchoredPosition({each.object->AnchoredPosition().x, each.now});
    }
    // The children are back at rest, so the next press records their positions anew, including any
    // moved meanwhile.
    if (drop == 0)
        m_sunk.clear();
}

}
