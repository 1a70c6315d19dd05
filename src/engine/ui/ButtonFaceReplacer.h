#pragma once

#include "engine/ui/Button.h"

namespace engine::ui {

// Makes the button on its object look like an on/off switch: each click swaps the button's own sprites with
// an alternative set.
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
    bool debugSetup = false; // logs which sprites are missing

    Ref<Button> button;
    render::SpritePointer originalNormalState;
    StateSprites originalSpriteState;
    bool originalState = true;
};

}
