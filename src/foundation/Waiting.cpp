/*
 * Keeps a list of running waits and works out from it what the screen should show. Copies of a
 * Waiting share one Wait, while the list holds only weak pointers, so a wait ends by itself when
 * its last copy goes. Moments come from one growing counter, by which Since tells newer waits from
 * older ones.
 */
#include "foundation/Waiting.h"

#include "engine/core/Clock.h"
#include "engine/scene/PerRun.h"

#include <algorithm>
#include <vector>

namespace foundation {

namespace {

constexpr double untilNotice = 2; // seconds

engine::PerRun<int> moments;

}

struct Waiting::Wait {
    static inline engine::PerRun<std::vector<std::weak_ptr<Wait>>> all;

    bool hasCover = true;
    std::string notice{};
    // In seconds, about 31 years: in practice no limit.
    double limit = 1e9;
    int moment = Moment();
    double begin = Clock::RealNow();
    bool isLeft = false;

    bool IsOver() const { return Clock::RealNow() - begin >= limit; }
};

Waiting Waiting::Make(Wait wait)
{
    Waiting waiting;
    waiting.m_wait = std::make_shared<Wait>(std::move(wait));
    // Ended waits leave the list only here. Whoever reads it in between must expect pointers that
    // have expired.
    std::erase_if(*Wait::all, [](const auto& each) { return each.expired(); });
    Wait::all->push_back(waiting.m_wait);
    Begun.Raise();
    return waiting;
}

Waiting Waiting::Begin(double limit)
{
    return Make(Wait{.limit = limit});
}

Waiting Waiting::ForServer(bool hasCover, std::string notice)
{
    return Make(Wait{.hasCover = hasCover, .notice = std::move(notice)});
}

Waiting Waiting::Unseen()
{
    return ForServer(false, "");
}

bool Waiting::IsAny()
{
    return std::ranges::any_of(*Wait::all, [](const auto& each) {
        const auto wait = each.lock();
        return wait && !wait->IsOver();
    });
}

bool Waiting::IsLeft() const
{
    return m_wait && m_wait->isLeft;
}

int Waiting::Moment()
{
    return ++*moments;
}

Waiting::Sight Waiting::Since(int moment)
{
    Sight sight;
    for (const auto& each : *Wait::all) {
        const auto wait = each.lock();
        // A wait of exactly this moment still counts. If Moment() gave 5, a wait that begins next
        // has 6 and is seen by Since(5), but one with 4 is not.
        if (!wait || wait->isLeft || wait->moment < moment || wait->IsOver())
            continue;
        sight.isCovered |= wait->hasCover;
        if (Clock::RealNow() - wait->begin >= untilNotice && !wait->notice.empty())
            sight.notice = wait->notice;
    }
    return sight;
}

void Waiting::LeaveAll()
{
    // Only a wait with a notice can be left. All flags are set before the event, so that its
    // listeners already see IsLeft().
    for (const auto& each : *Wait::all)
        if (const auto wait = each.lock())
            wait->isLeft |= !wait->notice.empty();
    Left.Raise();
}

}
