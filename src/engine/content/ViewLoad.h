#pragma once

#include "engine/scene/Template.h"

#include <memory>
#include <string>

namespace engine::content {

// A shipped view that is brought when it is needed, by its address. It stays in memory as long as somebody
// holds this.
class ViewLoad {
public:
    ViewLoad() = default; // of nothing
    explicit ViewLoad(std::string address);

    bool IsValid() const { return m_state != nullptr; }
    bool IsDone() const { return m_state && m_state->done; } // in a later frame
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
