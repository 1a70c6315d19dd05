#include "engine/ui/ButtonFaceReplacer.h"

#include "engine/core/Console.h"
#include "engine/scene/Members.h"
#include "engine/ui/Image.h"

namespace engine::ui {

REGISTER_COMPONENT(ButtonFaceReplacer, altNormalState, altHoverState, altPressedState, altDisabledState,
                   debugSetup, SwitchArt)

void ButtonFaceReplacer::OnCreated()
{
    button = Get<Button>();
    if (!button)
        return console::Error("no button found to use alt art on it");
    if (debugSetup) {
        if (button->Look() != StateLook::Sprites)
            console::Warn("button was not set to sprite swap. weird behaviour may happen");
        if (!altNormalState)
            console::Error("no alternative normal state provided");
        if (!altHoverState)
            console::Warn("no alternative hover state provided");
        if (!altPressedState)
            console::Warn("no alternative pressed state provided");
        if (!altDisabledState)
            console::Warn("no alternative disabled state provided");
    }
    button->SetLook(StateLook::Sprites);
    originalNormalState = button->TargetImage()->Sprite();
    if (!altNormalState)
        altNormalState = originalNormalState;
    originalSpriteState = button->Sprites();
    originalSpriteState.selected = {}; // a clicked button would otherwise keep showing it
}

void ButtonFaceReplacer::OnEnabled()
{
    if (button)
        button->OnClick.Add(this, &ButtonFaceReplacer::SwitchArt);
}

void ButtonFaceReplacer::OnDisabled()
{
    if (button)
        button->OnClick.Remove(this, &ButtonFaceReplacer::SwitchArt);
}

void ButtonFaceReplacer::SwitchArt()
{
    button->TargetImage()->SetSprite(originalState ? altNormalState : originalNormalState);
    button->SetSprites(originalState ? StateSprites{altHoverState, altPressedState, {}, altDisabledState}
                                     : originalSpriteState);
    originalState = !originalState;
}

}
