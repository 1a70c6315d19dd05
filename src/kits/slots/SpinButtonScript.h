#pragma once

#include "engine/ui/Receivers.h"

namespace kits {

class SlotGameManager;

// A tap spins once. Holding the button spins again and again, until the next press.
class SpinButtonScript final : public Component, public ui::PressReceiver, public ui::ReleaseReceiver {
    COMPONENT(SpinButtonScript)

public:
    void SetButtonActive(bool isActive, bool isAutoSpin);

    void OnPointerDown(const ui::PointerEventPointer& event) override;
    void OnPointerUp(const ui::PointerEventPointer& event) override;

protected:
    void OnFrame() override;

private:
    Ref<SlotGameManager> Machine() const;
    void EndHold();

    SpritePointer m_activeColour;
    SpritePointer m_inActiveColour;
    SpritePointer m_autoSpinColour;
    Ref<SceneObject> m_spin; // the captions
    Ref<SceneObject> m_stop;
    Colour m_interactColour;             // the tint while it is pressed
    float m_holdButtonCheckFloat = 0.6F; // the seconds after which holding counts

    float m_holdCheckFloat = 0;
    bool m_startHoldCheck = false;
    bool m_isClickable = true;
    bool m_endsAutoSpin = false; // The present press has ended the automatic spins.
};

}
