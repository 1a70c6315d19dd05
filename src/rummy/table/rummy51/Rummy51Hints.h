#pragma once

namespace rummy {

// The lights that prompt a hesitating Rummy 51 player: on the stock before the draw, and on the discard box
// while one card is selected that fits no meld.
class Rummy51Hints final : public Component {
    COMPONENT(Rummy51Hints)

public:
    void StartDeckBlinkTimer();
    void StopDeckBlink();
    void PlayDiscardHelpAnimation(); // does nothing while it plays
    void StopDiscardHelpAnimation();
    void ShowOverDiscard(bool show); // a drop would discard the dragged card

private:
    Routine BlinkDeck();
    Routine BlinkDiscardBox();

    Ref<ui::Image> m_blinkImage;
    Ref<ui::Image> m_discardBlinkImage;
    Ref<SceneObject> m_overDiscardImage;
    Routine m_deckBlink;
    Routine m_discardHelpRoutine;
};

}
