#pragma once

#include "rummy/tutorial/Spotlight.h"

namespace rummy {

class CardView;

// Shows the gesture that a step asks for, with a finger that taps or drags, and shades the cards of the hand
// that the step is not about.
class TutorialHint final : public Component {
    COMPONENT(TutorialHint)

public:
    enum class Gesture {
        None,
        Tap,        // on the spot
        DragToHand, // from the spot to a slot of the fan
        DragToSpot, // the first of the lit cards
    };

    // Where the gesture begins and ends, in world units. They are equal for a tap.
    Vector3 From() const;
    Vector3 To() const;

protected:
    void OnEnabled() override { m_shownAt = Clock::Now(); }
    void OnDisabled() override;
    void OnLateFrame() override;

private:
    Vector3 SpotPosition() const;
    void ShowTap(double time);
    void ShowDrag(double time);
    void ShadeOtherCards();

    Gesture m_gesture = Gesture::None;
    Spot m_spot = Spot::None;
    int m_slot = 0;
    std::string m_litCards; // empty: all of them
    Ref<SceneObject> m_pointer;
    Ref<SceneObject> m_finger;
    Ref<ui::Image> m_ring;

    double m_shownAt = 0;
    std::vector<Ref<CardView>> m_shaded;
};
ENUM_NAMES(TutorialHint::Gesture, None, Tap, DragToHand, DragToSpot)

}
