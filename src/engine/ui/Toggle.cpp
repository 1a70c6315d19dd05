/*
 * Switches between two sets of sprites with each click. A click goes through SetOn, which ignores
 * an unchanged value, and SetSilently, which stores the state and refreshes the look before the
 * listeners hear of it.
 */
#include "engine/ui/Toggle.h"

#include "engine/scene/Members.h"
#include "engine/ui/Drafts.h"
#include "engine/ui/Theme.h"

namespace engine::ui {

REGISTER_COMPONENT(Toggle, m_on, m_onSprite, m_onDisabled, OnValueChanged, SetOn)

// <toggle on="true" valueChanged="..."/>
static const NodeKind toggle("toggle", "Toggle", [](NodeDraft& node) {
    AddComponent(node, "Image", {{"sprite", "toggle/off"}});
    SetDefault(node, "look", "Sprites");
    SetDefault(node, "disabled", "toggle/off-disabled");
    SetDefault(node, "onSprite", "toggle/on");
    SetDefault(node, "onDisabled", "toggle/on-disabled");
    SetDefaultSize(node, {104, 52});
});

void Toggle::SetOn(bool on)
{
    if (m_on == on)
        return;
    SetSilently(on);
    OnValueChanged.Raise(on);
}

void Toggle::SetSilently(bool on)
{
    m_on = on;
    UpdateLook();
}

void Toggle::OnPointerClick(const PointerEventPointer&)
{
    if (IsUsable())
        SetOn(!m_on);
}

render::SpritePointer Toggle::SpriteFor(ControlState state) const
{
    if (!m_on)
        return Control::SpriteFor(state);
    // While on, every state but Disabled shows m_onSprite, and Disabled falls back to it without a
    // sprite of its own.
    return state == ControlState::Disabled && m_onDisabled ? m_onDisabled : m_onSprite;
}

}
