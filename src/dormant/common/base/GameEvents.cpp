/*
 * Connects raisers and listeners by event name through one list that they all share. Listeners
 * enter the list when enabled and leave it when disabled, and a raiser calls those whose name
 * equals its own.
 */
#include "dormant/common/base/GameEvents.h"

#include "engine/core/Console.h"
#include "engine/scene/Members.h"

namespace common {

REGISTER_COMPONENT(EventRaiser, eventToRaise, sentString, sentInt, sentFloat, sentBool, RaiseEvent)
REGISTER_COMPONENT(EventListener, gameEvent, Response, ResponseForSentString, ResponseForSentInt,
                   ResponseForSentFloat, ResponseForSentBool)

namespace {

std::vector<Ref<EventListener>> listeners;

}

void EventRaiser::RaiseEvent()
{
    if (eventToRaise.empty())
        return engine::console::Warn("no event was set for the raiser on " + Object()->Name());
    // Works on a copy, because a response may show or hide listeners and so change the list during
    // the loop. A listener added meanwhile waits for the next event.
    const auto shown = listeners;
    for (size_t i = shown.size(); i-- > 0;)
        if (shown[i] && shown[i]->gameEvent == eventToRaise)
            shown[i]->OnEventRaised(*this);
}

void EventListener::OnEnabled()
{
    listeners.push_back(this);
}

void EventListener::OnDisabled()
{
    std::erase(listeners, this);
}

void EventListener::OnEventRaised(const EventRaiser& raiser)
{
    // All five responses are raised for each event, so a payload that was not set arrives as its
    // default, such as 0 or an empty string.
    Response.Raise();
    ResponseForSentString.Raise(raiser.sentString);
    ResponseForSentInt.Raise(raiser.sentInt);
    ResponseForSentFloat.Raise(raiser.sentFloat);
    ResponseForSentBool.Raise(raiser.sentBool);
}

}
