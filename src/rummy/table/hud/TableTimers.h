#pragma once

#include "rummy/models/RummyGameState.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace rummy {

class RummyTable;

// Every clock of a match: the turn ring around the portrait of the player to move, the bank of seconds that
// drains once a turn has run out, and the countdown to the next round. They only show time; the server
// decides every time-out.
class TableTimers final : public Component {
    COMPONENT(TableTimers)

public:
    // --- the ring
    void ShowWidget(bool show);                  // at once
    void FadeWidget(bool show, double duration); // it is hidden at the end of a fade-out
    void TurnTimerPointerToClient(bool animateFromOtherState);
    void TurnTimerPointerToOpponent(bool animateFromOtherState);

    // --- the turn
    void StartTimer(bool resumingRound);
    void StopTimer();
    // The server's clock runs from the deal on, so the time until the cards lie there is taken off the first
    // turn. The deal may have waited for the end of the last round.
    void OnDealt();

    // --- the bank
    void RefreshGlobalTimer(bool opponentTurn);
    void ReturnTimerToNormal(bool animate);

    // --- between rounds
    void ShowTextTimer(bool show);
    void ShowCountdownPanel(); // The score stands, and the player has time to read it.
    bool IsCountdownShown() const { return m_textTimer->IsActive(); }
    void ShowTimelessTimer(const std::string& message);
    // The server deals after these seconds; -1 is the table's own delay.
    void StartCountDownToNextRound(int remainingTime, bool startShown);
    void StopCountDownToNextRound();
    Event<> NextRoundAnnounced;

protected:
    void OnDestroyed() override;

private:
    void PointTo(bool client, const std::string& state);
    Routine RunTimer(float remainingTime, float roundTime, bool enableLastThirdTimer);
    void ShowTurnTime(float ratio);
    void TurnRanOut();
    Routine RunGlobalTimer(bool isOpponent);
    void StopGlobalTimer(RummyGameState enterState);
    void AnimateBloodTide();
    void StopBloodOrb();
    Routine CountDownToNextRound(double remainingTime);

    Ref<SceneObject> m_animatedTimer;
    Ref<motion::Animator> m_timerAnimator;
    Ref<ui::Image> m_filledImageTimer;
    SpritePointer m_greenRing;
    SpritePointer m_yellowRing;
    SpritePointer m_redRing;
    Ref<ui::Image> m_timerRegularGlass;
    Ref<ui::Image> m_globalTimerRim;
    Ref<ui::Image> m_globalTimerBloodOrb;
    Ref<ui::LabelBase> m_globalTimerCountdown;
    Ref<ui::LabelBase> m_timerTextLast10; // Rummy 51: the seconds of the turn's last third
    Ref<SceneObject> m_textTimer;
    Ref<ui::LabelBase> m_roundStartsText;
    Ref<ui::LabelBase> m_roundStartsTimerText;

    Routine m_turnTimer;
    Routine m_globalTimer;
    Routine m_countdown;
    double m_nextDealAt = 0; // in real time
    motion::Tween m_widgetFade;
    std::vector<motion::Tween> m_bloodTide;
    std::shared_ptr<RummyTable> m_bankTable; // whose states stop the running bank
    std::optional<double> m_dealtAt;         // in real time, until the first turn begins
    bool m_playerInGlobalTimer = false;
    bool m_firstGlobalWarningShown = false;
};

}
