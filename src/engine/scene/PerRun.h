#pragma once

#include "engine/scene/Instance.h"

namespace engine {

// Static data that starts afresh with each World. Tests restart the game inside one process, where a plain
// static variable would carry its value from one run into the next.
//
//     static PerRun<int> attempts;
//     ++*attempts;
template <class T>
class PerRun {
public:
    PerRun() = default;
    explicit PerRun(T initial) : m_initial(initial), m_value(std::move(initial)) {}

    T& operator*()
    {
        if (std::exchange(m_run, Counter::Run()) != Counter::Run())
            m_value = m_initial;
        return m_value;
    }
    T* operator->() { return &**this; }

private:
    struct Counter : InstanceSlot {
        using InstanceSlot::Run;
    };

    T m_initial{};
    T m_value{};
    int m_run = 0;
};

}
