#include "foundation/Waiting.h"

#include "engine/core/Clock.h"
#include "engine/scene/PerRun.h"

#include <algorithm>
#include <vector>

namespace foundation {

namespace {

engine::PerRun<int> moments;

}

struct Waiting::Wait {
    explicit Wait(double limit) : end(Clock::RealNow() + limit) { all->push_back(this); }
    ~Wait() { std::erase(*all, this); }
    Wait(const Wait&) = delete;

    static inline engine::PerRun<std::vector<const Wait*>> all;

    int begin = Moment();
    double end; // in real time
};

Waiting Waiting::Begin(double limit)
{
    Waiting waiting;
    waiting.m_wait = std::make_shared<const Wait>(limit);
    return waiting;
}

int Waiting::Moment()
{
    return ++*moments;
}

bool Waiting::HasBegunSince(int moment)
{
    return std::ranges::any_of(*Wait::all, [=, now = Clock::RealNow()](const Wait* wait) {
        return wait->begin > moment && now < wait->end;
    });
}

}
