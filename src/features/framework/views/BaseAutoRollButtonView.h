#pragma once

#include "engine/motion/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace features::framework {

// The button that rolls the dice of a board game. Held for a second, it rolls again after each turn until the
// player touches it, no roll is left, or the game needs the player.
//
//     <PressEvents down="MyRollButton.OnPointerDown" up="MyRollButton.OnPointerUp"/>
//     <HoverEvents exit="MyRollButton.OnPointerExit"/>
class BaseAutoRollButtonView : public Component {
    COMPONENT(BaseAutoRollButtonView)

public:
    void OnPointerDown();
    void OnPointerUp();
    void OnPointerExit(); // takes the press back
    void SetFtueHand(bool isActive) { m_ftueHand->SetActive(isActive); }

protected:
    virtual int CurrentDiceAmount() const = 0;
    virtual int FtueAwardedDiceAmount() const { return 0; } // awarded rolls that are not to be shown yet
    virtual bool CanRoll() const = 0;
    virtual bool CanContinueAutoRoll() const = 0;
    // The player wants to roll, perhaps without having one.
    virtual void OnRollInputSuccessful(bool isAutoRoll) = 0;

    void SetButtonInteractableState(bool isEnabled) { m_isEnabled = isEnabled; }
    // The button is dark while the game plays a turn, unless a press would end the automatic rolls.
    void SetReady(bool isReady);
    void UpdateDiceAmount(bool animate);
    void TryAutoRoll(); // the game is ready for the next roll
    void TurnOffAutoRoll() { SetAutoRoll(false); }
    // Shows the rolls that the count does not have yet, and then lets it catch up.
    Task<> AwardDice();

private:
    Routine HoldRoutine();
    void OnPressEnd();
    void TryRoll();
    void SetAutoRoll(bool isOn);
    void UpdateFace();

    Ref<ui::Image> m_face;
    Colour m_busyColour{0.6F, 0.58F, 0.55F, 1};
    Ref<ui::Label> m_diceAmount;
    Ref<SceneObject> m_buyIcon; // no rolls are left
    Ref<SceneObject> m_regularRollImage;
    Ref<SceneObject> m_autoRollImage;
    Ref<ui::Image> m_autoFillImage;
    Ref<SceneObject> m_ftueHand;
    Ref<motion::Animator> m_diceAwardAnim;
    Ref<ui::Label> m_ftueAwardedAmount;
    double m_timeUntilClickIsInvalid = 0.25; // a longer press is no click
    double m_waitUntilStartShowingFill = 0.2;
    double m_timeUntilAutoRoll = 1;

    int m_prevDiceAmount = 0;
    bool m_isEnabled = true;
    bool m_isReady = true;
    bool m_isHolding = false;
    bool m_isAutoRoll = false;
    double m_heldSince = 0;
    Routine m_hold;
};

}
