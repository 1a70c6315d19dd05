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
    render::SpritePointer m_altNormalState;
    render::SpritePointer m_altHoverState;
    render::SpritePointer m_altPressedState;
    render::SpritePointer m_altDisabledState;
    bool m_debugSetup = false; // logs which sprites are missing

    Ref<Button> m_button;
    render::SpritePointer m_originalNormalState;
    StateSprites m_originalSpriteState;
    bool m_originalState = true;
};

}
