#pragma once

#include "features/monopoly/views/MonopolyPart.h"

namespace features::monopoly {

// The button that rolls the die. Held for a second, it rolls again after each turn until the player touches
// it, or until something on the board needs the player.
class MonopolyRollDiceButtonView final : public MonopolyPart {
    COMPONENT(MonopolyRollDiceButtonView)

public:
    void OnPointerDown();
    void OnPointerUp();
    void SetFtueHand(bool isActive) { m_ftueHand->SetActive(isActive); }

private:
    void OnModelSet() override;
    void UpdateDiceAmount(bool animate);
    void Roll();
    Routine Hold();
    void EndHold();
    void SetAutoRoll(bool isOn);
    void TryAutoRoll();
    Task<> AwardDice(int amount);

    Ref<ui::Label> m_diceAmount;
    Ref<SceneObject> m_buyIcon; // no rolls are left
    Ref<SceneObject> m_rollWord;
    Ref<SceneObject> m_autoWord;
    Ref<ui::Image> m_autoFillImage;
    Ref<SceneObject> m_ftueHand;
    Ref<motion::Animator> m_diceAwardAnim;
    Ref<ui::Label> m_ftueAwardedAmount;
    double m_timeUntilClickIsInvalid = 0.25; // a longer press is no click
    double m_waitUntilStartShowingFill = 0.2;
    double m_timeUntilAutoRoll = 1;

    int m_prevDiceAmount = 0;
    bool m_isHolding = false;
    bool m_isAutoRoll = false;
    double m_heldSince = 0;
    Routine m_hold;
};

}
