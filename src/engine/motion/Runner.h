#pragma once

#include "engine/motion/Timeline.h"

namespace engine::motion {

// Steps the timelines of a world in each frame.
class Runner {
public:
    static Runner& Current(); // created on first use in each world
    ~Runner();

    void Add(std::shared_ptr<Timeline> timeline) { m_timelines.push_back(std::move(timeline)); }
    void StopAll();
    void StopAllOf(const Owner* target);
    // Ends what timelines that started earlier are doing to the property of a change that begins.
    void Replace(const Timeline& timeline, const Change& beginning);

    bool inRealTime = false; // the default for new timelines

private:
    void Step();

    std::vector<std::shared_ptr<Timeline>> m_timelines; // in starting order; null where one was moved
};

}
