#pragma once

#include <functional>

namespace common {

// Runs an action once, after a given number of tasks have reported that they are done.
class CountingSemaphore {
public:
    CountingSemaphore(int totalPermits, std::function<void()> onRelease)
        : m_left(totalPermits), m_onRelease(std::move(onRelease))
    {
    }

    void Post()
    {
        if (--m_left == 0 && m_onRelease)
            m_onRelease();
    }

private:
    int m_left;
    std::function<void()> m_onRelease;
};

}
