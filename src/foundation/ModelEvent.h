#pragma once

#include "engine/core/Event.h"

namespace foundation {

// An event of a model that gets copied: the copy begins without listeners.
template <class... Args>
class ModelEvent : public Event<Args...> {
public:
    ModelEvent() = default;
    ModelEvent(const ModelEvent&) : Event<Args...>() {}
    ModelEvent(ModelEvent&&) = default;
    ModelEvent& operator=(const ModelEvent&) { return *this; }
    ModelEvent& operator=(ModelEvent&&) = default;
};

}
