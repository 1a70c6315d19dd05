/*
 * Keeps the playing timelines of a world and advances them once per frame in the order in which
 * they started. A timeline adds itself when it plays and is dropped at the end of a step if it no
 * longer runs. Replace relies on the order: a change that begins takes its property only from
 * timelines ahead of its own.
 */
#include "engine/motion/Runner.h"

#include "engine/motion/KeepTweens.h"
#include "engine/scene/World.h"

namespace engine::motion {

// This does not own the runner. The system registered with the world does, and the destructor
// clears the pointer so that Current makes a new runner afterwards.
static Runner* current = nullptr;

static bool IsKept(const Timeline& timeline)
{
    const auto* component = dynamic_cast<const Component*>(timeline.GetOwner());
    const auto* object =
        component ? component->Object() : dynamic_cast<const SceneObject*>(timeline.GetOwner());
    return object && object->GetAbove<KeepTweens>();
}

Runner& Runner::Current()
{
    if (!current) {
        const auto runner = std::make_shared<Runner>();
        current = runner.get();
        World::Current().AddSystem(Phase::Tweens, [runner] { runner->Step(); });
    }
    return *current;
}

Runner::~Runner()
{
    current = nullptr;
}

void Runner::Step()
{
    // Timelines whose delay has just ended move behind all that started earlier.
    for (size_t i = 0, count = m_timelines.size(); i < count; ++i)
        if (m_timelines[i]->BeginsNow())
            m_timelines.push_back(std::exchange(m_timelines[i], nullptr));
    // Timelines that callbacks add wait for the next frame.
    for (size_t i = 0, count = m_timelines.size(); i < count; ++i)
        if (m_timelines[i] && m_timelines[i]->IsRunning())
            m_timelines[i]->Step();
    // StaysListed also clears the timeline's own mark, without which a later Play would not add it
    // again.
    std::erase_if(m_timelines, [](const auto& timeline) { return !timeline || !timeline->StaysListed(); });
}

void Runner::StopAll()
{
    for (const auto& timeline : m_timelines)
        if (timeline && !IsKept(*timeline))
            timeline->Stop();
}

void Runner::StopAllOf(const Owner* target)
{
    for (const auto& timeline : m_timelines)
        if (timeline)
            timeline->StopChangesOf(target);
}

void Runner::Replace(const Timeline& timeline, const Change& beginning)
{
    if (!beginning.holder || beginning.isRelative)
        return;
    for (const auto& older : m_timelines) {
        if (older.get() == &timeline)
            return;
        if (older)
            older->YieldTo(beginning);
    }
}

}
