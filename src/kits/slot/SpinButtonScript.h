#pragma once

#include "engine/ui/Receivers.h"

namespace kits {

class SlotGameManager;

// A tap spins once. Holding the button spins again and again, until the next press.
class SpinButtonScript final : public Component, public ui::PressReceiver, public ui::ReleaseReceiver {
    COMPONENT(SpinButtonScript)

public:
    void SetButtonActive(bool IsActive, bool IsAutoSpin);

    void OnPointerDown(const ui::PointerEventPointer& event) override;
    void OnPointerUp(const ui::PointerEventPointer& event) override;

protected:
    void OnFrame() override;

private:
    Ref<SlotGameManager> Machine() const;
    void EndHold();

    SpritePointer ActiveColour;
    SpritePointer InActiveColour;
    SpritePointer AutoSpinColour;
    Ref<SceneObject> m_spin; // the captions
    Ref<SceneObject> m_stop;
    Colour InteractColour;             // the tint while it is pressed
    float HoldButtonCheckFloat = 0.6F; // the seconds after which holding counts

    float HoldCheckFloat = 0;
    bool StartHoldCheck = false;
    bool isClickable = true;
    bool m_endsAutoSpin = false; // The present press has ended the automatic spins.
};

}
