#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <string>

// Moments that have a name, so that templates can answer each other without any code between them:
//
//     <EventRaiser eventToRaise="ChestOpened" sentInt="3"/>
//     <EventListener gameEvent="ChestOpened" response="Lid.Play" responseForSentInt="Counter.SetValue"/>
namespace common {

// What is raised, and what it carries.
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

// Answers while it is shown. Of several listeners the last one shown comes first.
class EventListener final : public Component {
    COMPONENT(EventListener)

public:
    std::string gameEvent;
    Event<> response;
    Event<std::string> responseForSentString;
    Event<int> responseForSentInt;
    Event<float> responseForSentFloat;
    Event<bool> responseForSentBool;

    void OnEventRaised(const EventRaiser& raiser);

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}
