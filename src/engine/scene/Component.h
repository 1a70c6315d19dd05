#pragma once

#include "engine/core/Ref.h"
#include "engine/scene/SceneObject.h"

#include <string_view>
#include <type_traits>

namespace engine {

struct Binding;
struct ClassInfo;
namespace ui {
class Visual;
}

// A behaviour of a scene object. A derived class names itself with COMPONENT in its header and with
// REGISTER_COMPONENT in its source, where it lists what templates and clips may set and call. The hooks run
// in the order in which they are declared here.
class Component : public Owner {
public:
    Component();
    Component(const Component&) = delete;
    ~Component() override;

    SceneObject* Object() const { return m_object; }
    virtual const ClassInfo& Class() const = 0;
    // Drawing and hit tests ask every component for this in each frame, so it avoids a dynamic_cast.
    virtual ui::Visual* AsVisual() { return nullptr; }

    // Stops only the frame hooks. Routines, tweens, operations and event handlers continue.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return m_enabled; }
    bool IsRunning() const { return m_running; } // shown and enabled

    void Destroy();

    // Calls an operation by its name, as clips and templates do; false if there is none.
    bool Call(std::string_view operation, std::string_view argument = {});
    // Makes the same call after some seconds of game time, never inside this call.
    void CallLater(std::string_view operation, double seconds);
    void StopAllRoutines();

    // Shortcuts to the lookups of the component's object.
    template <class T>
    Ref<T> Get() const
    {
        return m_object->Get<T>();
    }
    template <class T = SceneObject>
    Ref<T> Need(std::string_view path) const
    {
        return m_object->Need<T>(path);
    }

    // For the engine: what a template bound to this component's events.
    const std::vector<Binding>& Bindings() const;
    void KeepBinding(const Binding& binding);

protected:
    virtual void OnFieldsSet() {}  // all fields of the new tree are set; no OnCreated has run
    virtual void OnCreated() {}    // inside the call that creates the object, shown or not
    virtual void OnEnabled() {}    // each time it becomes shown and enabled
    virtual void OnFirstFrame() {} // once, before its first OnFrame and before it is drawn
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDisabled() {} // also on destruction, while the tree is intact
    virtual void OnDestroyed() {}

private:
    friend class SceneObject;
    friend class Template;
    friend class TreeCopy;
    friend class HookList;
    friend class World;
    friend struct ClassInfo;

    void UpdateRunning(bool shown);

    SceneObject* m_object = nullptr;
    std::unique_ptr<std::vector<Binding>> m_bindings;
    uint64_t m_serial = 0; // hooks run in the order in which components were made
    bool m_enabled = true;
    bool m_running = false;
    bool m_created = false;
    bool m_ready = false; // all OnCreated of its tree have run
    bool m_started = false;
    bool m_waitsForFirstFrame = false;
    bool m_dying = false;
};

template <class T>
T* SceneObject::Cast(Component* component)
{
    if constexpr (std::is_same_v<T, Component>)
        return component;
    else
        return dynamic_cast<T*>(component);
}

// The frame hooks that a class overrides. The others are never called.
struct FrameHooks {
    bool first = false;
    bool frame = false;
    bool late = false;
};
template <class First, class Frame, class Late>
constexpr FrameHooks FrameHooksOf(void (First::*)(), void (Frame::*)(), void (Late::*)())
{
    return {!std::is_same_v<First, Component>, !std::is_same_v<Frame, Component>,
            !std::is_same_v<Late, Component>};
}

}

#define COMPONENT(Name)                                                                                      \
public:                                                                                                      \
    static const engine::ClassInfo& StaticClass();                                                           \
    const engine::ClassInfo& Class() const override                                                          \
    {                                                                                                        \
        return StaticClass();                                                                                \
    }                                                                                                        \
    static constexpr engine::FrameHooks HooksOfClass()                                                       \
    {                                                                                                        \
        return engine::FrameHooksOf(&Name::OnFirstFrame, &Name::OnFrame, &Name::OnLateFrame);                \
    }                                                                                                        \
                                                                                                             \
private:
