#pragma once

#include "engine/ui/Button.h"

namespace engine::ui {

// Stands beside a button that is on or off: each click changes between the button's own pictures and
// other ones.
class ButtonFaceReplacer final : public Component {
    COMPONENT(ButtonFaceReplacer)

public:
    void SwitchArt();

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    render::SpritePointer altNormalState;
    render::SpritePointer altHoverState;
    render::SpritePointer altPressedState;
    render::SpritePointer altDisabledState;
    bool debugSetup = false; // tells which pictures are missing

    Ref<Button> button;
    render::SpritePointer originalNormalState;
    StateSprites originalSpriteState;
    bool originalState = true;
};

}
