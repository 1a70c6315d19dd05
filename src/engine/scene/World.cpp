/*
 * Drives a world from construction to teardown, one Step per frame, in which registered systems
 * alternate with posted jobs, component hooks, delayed calls and routines. They share the lists in
 * Parts, and a hook may change a list while it is being worked through. Such a pass therefore
 * moves its list out, fixes its count beforehand or leaves null gaps. Dead objects and components
 * stay allocated until FreeDead, so raw pointers to them remain readable during the frame.
 */
#include "engine/scene/World.h"

#include "engine/core/ErrorBoundary.h"
#include "engine/core/JobQueue.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Members.h"
#include "engine/scene/WorldParts.h"

#include <stdexcept>

namespace engine {

namespace {

World* current = nullptr;
int worldsMade = 0;

}

World& World::Current()
{
    if (!current)
        throw std::logic_error("no world exists");
    return *current;
}

bool World::Exists()
{
    return current;
}

World::World() : m_parts(std::make_unique<Parts>())
{
    current = this;
    ++worldsMade;
    Clock::Reset();
    m_parts->scenes.push_back(std::make_unique<Scene>("Kept", -1));
    m_parts->activeScene = &AddScene("Start", -1);
}

World::~World()
{
    Close();
    // Unload the scenes before the kept services that they use.
    for (size_t i = m_parts->scenes.size(); i-- > 0;)
        for (const auto& root : m_parts->scenes[i]->Roots())
            engine::Destroy(root);
    m_parts->FreeDead();
    DropJobs();
    m_parts.reset();
    // Cleared last, because destructors that run in the steps above may still ask for Current(),
    // which throws without a world.
    current = nullptr;
}

World::Parts& World::GetParts()
{
    return *m_parts;
}

// Systems of one phase run in the order of their addition. Step runs Animators two or three times
// and Layout once or twice per frame, so such a system can't take its calls for frames.
void World::AddSystem(Phase phase, std::function<void()> run)
{
    m_parts->systems[size_t(phase)].push_back(std::move(run));
}

// The routines end before the instance accessors close, because what ends with them may still use those.
void World::Close()
{
    m_parts->scheduler.StopAll();
    m_quitting = true;
}

// The rest of a running frame still needs the instances.
void World::Quit()
{
    if (m_parts->isInFrame) {
        m_parts->quitsAfterFrame = true;
    } else if (!m_quitting) {
        OnQuit.Raise();
        Close();
    }
}

void World::Step()
{
    Step(Clock::step);
}

void World::Run(double seconds)
{
    for (int frames = int(std::lround(seconds / Clock::step)); frames > 0; --frames)
        Step();
}

void World::Step(double realSeconds)
{
    const auto run = [this](Phase phase) {
        for (const auto& system : m_parts->systems[size_t(phase)])
            Guarded(nullptr, "frame", system);
    };

    Clock::BeginFrame(realSeconds);
    m_parts->isInFrame = true;
    run(Phase::Input);
    while (const auto job = TakeJob())
        Guarded(nullptr, "posted job", job);

    m_parts->RunFirstFrames();
    m_parts->frame.Walk([](Component& component) {
        if (component.m_running && component.m_started)
            Guarded(&typeid(component), "OnFrame", [&] { component.OnFrame(); });
    });

    run(Phase::Tweens);
    run(Phase::Animators);
    run(Phase::Particles);
    m_parts->RunDelayedCalls();
    m_parts->scheduler.RunDue();

    // Components that came up since the first call get OnFirstFrame before their first
    // OnLateFrame.
    m_parts->RunFirstFrames();
    m_parts->lateFrame.Walk([](Component& component) {
        if (component.m_running && component.m_started)
            Guarded(&typeid(component), "OnLateFrame", [&] { component.OnLateFrame(); });
    });

    // A view that was told to enter after the animators' phase must not be drawn at rest first.
    run(Phase::Animators);
    run(Phase::Layout);
    m_parts->scheduler.RunEndOfFrame();
    // Objects created by end-of-frame routines are drawn in this frame too.
    if (!m_parts->firstFrames.empty()) {
        m_parts->RunFirstFrames();
        run(Phase::Animators);
        run(Phase::Layout);
    }
    m_parts->FreeDead();
    // Must precede Quit, which would otherwise only set its flag again and not raise OnQuit.
    m_parts->isInFrame = false;
    if (m_parts->quitsAfterFrame)
        Quit();
}

void World::Parts::RunFirstFrames()
{
    while (!firstFrames.empty()) {
        // A hook may queue more components, so the list is moved out first. If A's hook creates B,
        // B gets its turn in the next round of this same call.
        auto due = std::exchange(firstFrames, {});
        std::ranges::sort(due, {}, &Component::m_serial);
        for (Component* component : due) {
            component->m_waitsForFirstFrame = false;
            if (!component->m_running || component->m_started)
                continue;
            component->m_started = true;
            Guarded(&typeid(*component), "OnFirstFrame", [&] { component->OnFirstFrame(); });
        }
    }
}

void World::Parts::RunDelayedCalls()
{
    // A delayed call may schedule another one, which waits for a later frame.
    for (size_t i = 0, count = delayedCalls.size(); i < count; ++i) {
        if (Clock::Frame() > delayedCalls[i].frame && Clock::Now() >= delayedCalls[i].due - Clock::slack) {
            // Moved out before it runs, since the operation may add calls and so reallocate the
            // vector. The emptied entry has a null component, by which the erase below finds it.
            const auto call = std::exchange(delayedCalls[i], {});
            if (auto component = call.component)
                component->Call(call.operation);
        }
    }
    std::erase_if(delayedCalls, [](const DelayedCall& call) { return !call.component; });
}

void World::Parts::FreeDead()
{
    std::erase_if(firstFrames, [](const Component* component) { return component->m_dying; });
    while (!deadComponents.empty() || !deadObjects.empty()) {
        // Destructors may add to the dead lists, so the rounds go on until both stay empty.
        const auto components = std::exchange(deadComponents, {});
        const auto objects = std::exchange(deadObjects, {});
    }
}

void HookList::Remove(Component* component)
{
    if (std::erase(m_coming, component))
        return;
    // Only nulled, since a Walk may be under way: erasing would shift the next component into this
    // place, and the walk would skip it.
    const auto place = std::ranges::find(m_components, component);
    if (place != m_components.end()) {
        *place = nullptr;
        m_hasGaps = true;
    }
}

void HookList::Merge()
{
    if (m_hasGaps)
        std::erase(m_components, nullptr);
    m_hasGaps = false;
    if (m_coming.empty())
        return;
    // With serials 1, 4, 9 in the list and 7, 3 coming, the sort gives 3, 7 and the merge 1, 3, 4,
    // 7, 9. Gaps must be gone by now, because the projection dereferences each pointer.
    const auto serial = [](const Component* component) { return component->m_serial; };
    std::ranges::sort(m_coming, {}, serial);
    const auto middle = ptrdiff_t(m_components.size());
    m_components.insert(m_components.end(), m_coming.begin(), m_coming.end());
    m_coming.clear();
    std::ranges::inplace_merge(m_components, m_components.begin() + middle, {}, serial);
}

bool InstanceSlot::IsQuitting()
{
    return World::Exists() && World::Current().IsQuitting();
}

int InstanceSlot::Run()
{
    return worldsMade;
}

void InstanceSlot::DestroyDuplicate(InstanceSlot& slot)
{
    // A slot that is no component is left alone; otherwise its whole object goes.
    if (auto* component = dynamic_cast<Component*>(&slot))
        component->Object()->Destroy();
}

}
