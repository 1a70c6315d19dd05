/*
 * Derives one state, running, from whether a component is shown, enabled, ready and not dying.
 * SetEnabled and Destroy change an input and then call UpdateRunning, which acts only if the
 * result differs: it updates the world's lists of frame hooks and calls OnEnabled or OnDisabled.
 * Calls by name look the operation up in the class, at once or later from the world's list of
 * delayed calls.
 */
#include "engine/scene/Component.h"

#include "engine/core/ErrorBoundary.h"
#include "engine/scene/Members.h"
#include "engine/scene/WorldParts.h"

namespace engine {

Component::Component() = default;
Component::~Component() = default;

void Component::UpdateRunning(bool shown)
{
    const bool running = shown && m_enabled && m_ready && !m_dying;
    if (running == m_running)
        return;
    // Set before the hooks run, so that a hook that calls SetEnabled compares with the new state.
    m_running = running;
    if (AsVisual())
        World::Current().MarkChanged();
    auto& parts = World::Current().GetParts();
    const FrameHooks hooks = Class().hooks;
    if (running) {
        if (!hooks.first)
            m_started = true;
        // The flag prevents a second entry if the component is disabled and enabled again before
        // its first frame.
        if (!m_started && !std::exchange(m_waitsForFirstFrame, true))
            parts.firstFrames.push_back(this);
        if (hooks.frame)
            parts.frame.Add(this);
        if (hooks.late)
            parts.lateFrame.Add(this);
        Guarded(&typeid(*this), "OnEnabled", [&] { OnEnabled(); });
    } else {
        if (hooks.frame)
            parts.frame.Remove(this);
        if (hooks.late)
            parts.lateFrame.Remove(this);
        Guarded(&typeid(*this), "OnDisabled", [&] { OnDisabled(); });
    }
}

void Component::SetEnabled(bool enabled)
{
    if (m_enabled == enabled)
        return;
    m_enabled = enabled;
    UpdateRunning(m_object->IsShown());
}

void Component::Destroy()
{
    // A hook below may call Destroy again, which then does nothing.
    if (std::exchange(m_dying, true))
        return;
    UpdateRunning(false);
    m_object->StopRoutines(this);
    if (std::exchange(m_created, false))
        Guarded(&typeid(*this), "OnDestroyed", [&] { OnDestroyed(); });
    EndLife();
    auto& components = m_object->m_components;
    const auto place = std::ranges::find(components, this, &std::unique_ptr<Component>::get);
    // The list takes over ownership, so the object outlives this call, which may come from one of
    // its own methods.
    World::Current().GetParts().deadComponents.push_back(std::move(*place));
    components.erase(place);
}

bool Component::Call(std::string_view operation, std::string_view argument)
{
    const OperationInfo* found = Class().FindOperation(operation);
    if (!found)
        return false;
    // An empty argument is passed as no value, not as an empty text.
    Guarded(&typeid(*this), operation,
            [&] { found->Call(*this, argument.empty() ? Argument() : Argument(std::string(argument))); });
    return true;
}

void Component::CallLater(std::string_view operation, double seconds)
{
    World::Current().GetParts().delayedCalls.push_back(
        {this, std::string(operation), Clock::Now() + seconds, Clock::Frame()});
}

const std::vector<Binding>& Component::Bindings() const
{
    static const std::vector<Binding> none;
    return m_bindings ? *m_bindings : none;
}

void Component::KeepBinding(const Binding& binding)
{
    if (!m_bindings)
        m_bindings = std::make_unique<std::vector<Binding>>();
    m_bindings->push_back(binding);
}

void Component::StopAllRoutines()
{
    m_object->StopRoutines(this);
}

}
