// Small components that templates put beside others.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace features::framework {

// Hides its object at the next touch anywhere, after a moment in which the player can notice it.
class TouchToClosePseudoButton final : public Component {
    COMPONENT(TouchToClosePseudoButton)

protected:
    void OnEnabled() override { WaitForTouch(); }

private:
    Routine WaitForTouch();

    double m_graceTime = 0.5;
};

// Tells how much of its object lies on the screen.
class VisibleOnScreen final : public Component {
    COMPONENT(VisibleOnScreen)

public:
    float VisibilityOnScreen() const; // from 0 to 1
    bool IsVisible() const { return Object()->IsShown() && VisibilityOnScreen() >= m_visibilityThreshold; }

private:
    float m_visibilityThreshold = 1;
};

// Calls operations when its object appears or disappears:
// <EventTriggerer enableEvents="BingoSoundCalls.PlaySound(bingo_fan_work)"/>.
class EventTriggerer final : public Component {
    COMPONENT(EventTriggerer)

public:
    Event<> OnAwakeEvents; // when it is created
    Event<> OnStartEvents; // in its first frame
    Event<> OnEnableEvents;
    Event<> OnDisableEvents;

protected:
    void OnCreated() override { OnAwakeEvents.Raise(); }
    void OnFirstFrame() override { OnStartEvents.Raise(); }
    void OnEnabled() override { OnEnableEvents.Raise(); }
    void OnDisabled() override { OnDisableEvents.Raise(); }
};

}
