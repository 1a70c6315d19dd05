#pragma once

#include "engine/scene/Template.h"

#include <memory>
#include <string>

namespace engine::content {

// A shipped view that is loaded on demand, by its address. The view stays in memory for as long as this
// handle exists.
class ViewLoad {
public:
    ViewLoad() = default; // an empty handle
    explicit ViewLoad(std::string address);

    bool IsValid() const { return m_state != nullptr; }
    bool IsDone() const { return m_state && m_state->done; } // never in the starting frame
    bool HasSucceeded() const { return Result() != nullptr; }
    TemplatePointer Result() const { return m_state ? m_state->view : nullptr; }
    void Release() { m_state.reset(); }

private:
    struct State {
        bool done = false;
        TemplatePointer view;
    };

    std::shared_ptr<State> m_state;
};

}
