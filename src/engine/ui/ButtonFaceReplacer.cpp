/*
 * Swaps a button between two sets of sprites on each click. OnCreated finds the button and stores
 * its own sprites, which must happen before the first swap, and SwitchArt then alternates between
 * the stored set and the alternative one. The click handler is attached only while this component
 * is enabled.
 */
#include "engine/ui/ButtonFaceReplacer.h"

#include "engine/core/Console.h"
#include "engine/scene/Members.h"
#include "engine/ui/Image.h"

namespace engine::ui {

REGISTER_COMPONENT(ButtonFaceReplacer, m_altNormalState, m_altHoverState, m_altPressedState,
                   m_altDisabledState, m_debugSetup, SwitchArt)

void ButtonFaceReplacer::OnCreated()
{
    m_button = Get<Button>();
    if (!m_button)
        return console::Error("no button found to use alt art on it");
    if (m_debugSetup) {
        if (m_button->Look() != StateLook::Sprites)
            console::Warn("button was not set to sprite swap. weird behaviour may happen");
        if (!m_altNormalState)
            console::Error("no alternative normal state provided");
        if (!m_altHoverState)
            console::Warn("no alternative hover state provided");
        if (!m_altPressedState)
            console::Warn("no alternative pressed state provided");
        if (!m_altDisabledState)
            console::Warn("no alternative disabled state provided");
    }
    // Without this look the control would not use its state sprites, and the swap would change
    // only the normal image.
    m_button->SetLook(StateLook::Sprites);
    m_originalNormalState = m_button->TargetImage()->Sprite();
    // Without an alternative normal sprite the button keeps its own, so that the swap never
    // assigns an empty one.
    if (!m_altNormalState)
        m_altNormalState = m_originalNormalState;
    m_originalSpriteState = m_button->Sprites();
    m_originalSpriteState.selected = {}; // a clicked button would otherwise keep showing it
}

void ButtonFaceReplacer::OnEnabled()
{
    if (m_button)
        m_button->OnClick.Add(this, &ButtonFaceReplacer::SwitchArt);
}

void ButtonFaceReplacer::OnDisabled()
{
    if (m_button)
        m_button->OnClick.Remove(this, &ButtonFaceReplacer::SwitchArt);
}

void ButtonFaceReplacer::SwitchArt()
{
    // The flag tells which set is showing now, so true selects the alternative set. It is flipped
    // last because both choices here depend on it.
    m_button->TargetImage()->SetSprite(m_originalState ? m_altNormalState : m_originalNormalState);
    m_button->SetSprites(m_originalState
                             ? StateSprites{m_altHoverState, m_altPressedState, {}, m_altDisabledState}
                             : m_originalSpriteState);
    m_originalState = !m_originalState;
}

}
