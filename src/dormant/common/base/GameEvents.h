#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <string>

// Named events, through which templates can react to each other without any code:
//
//     <EventRaiser eventToRaise="ChestOpened" sentInt="3"/>
//     <EventListener gameEvent="ChestOpened" response="Lid.Play" responseForSentInt="Counter.SetValue"/>
namespace common {

// Raises a named event with its payload.
class EventRaiser final : public Component {
    COMPONENT(EventRaiser)

public:
    std::string eventToRaise;
    std::string sentString;
    int sentInt = 0;
    float sentFloat = 0;
    bool sentBool = false;

    void RaiseEvent();
};

// Reacts to a named event while it is shown. Of several listeners, the one shown last runs first.
class EventListener final : public Component {
    COMPONENT(EventListener)

public:
    std::string gameEvent;
    Event<> Response;
    Event<std::string> ResponseForSentString;
    Event<int> ResponseForSentInt;
    Event<float> ResponseForSentFloat;
    Event<bool> ResponseForSentBool;

    void OnEventRaised(const EventRaiser& raiser);

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}
