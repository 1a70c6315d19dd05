#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <string>

// Moments that have a name, so that templates can answer each other without any code between them:
//
//     <EventRaiser eventToRaise="ChestOpened" sentInt="3"/>
//     <EventListener gameEvent="ChestOpened" response="Lid.Play" responseForSentInt="Counter.SetValue"/>
namespace common::ScriptableEvents {

// What is raised, and what it carries.
class EventRaiser final : public engine::Component {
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
class EventListener final : public engine::Component {
    COMPONENT(EventListener)

public:
    std::string gameEvent;
    engine::Event<> response;
    engine::Event<std::string> responseForSentString;
    engine::Event<int> responseForSentInt;
    engine::Event<float> responseForSentFloat;
    engine::Event<bool> responseForSentBool;

    void OnEventRaised(const EventRaiser& raiser);

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}
