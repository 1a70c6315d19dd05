#pragma once

#include "engine/core/Ref.h"

namespace engine {

enum class InstancePolicy {
    LastWins,
    FirstStays, // later ones live on unregistered
    FirstDestroysLater
}; // later ones destroy their object

class InstanceSlot {
public:
    virtual ~InstanceSlot() = default;
    virtual void ClaimInstance() = 0;

protected:
    static void DestroyDuplicate(InstanceSlot& slot);
    static bool IsQuitting();
    static int Run(); // grows with each world, so that tests begin anew
};

// Gives a class its one instance, found through the class that names it here: all layers built on
// a manager share the manager's slot. A component claims it before any OnCreated of its tree.
//
//     class PopupManager : public Component, public SingleInstance<PopupManager> { ... };
//     if (auto popups = PopupManager::Instance()) ...
//
// `closes`: after the death of the registered instance the accessor stays empty for the run.
template <class T, InstancePolicy policy = InstancePolicy::LastWins, bool closes = false>
class SingleInstance : public InstanceSlot {
public:
    static Ref<T> Instance() { return IsQuitting() ? Ref<T>() : s_instance; }

    void ClaimInstance() override
    {
        if (IsClosed())
            return;
        if (policy != InstancePolicy::LastWins && s_instance && s_instance != static_cast<T*>(this)) {
            if (policy == InstancePolicy::FirstDestroysLater)
                DestroyDuplicate(*this);
            return;
        }
        s_instance = static_cast<T*>(this);
        s_run = Run();
    }

protected:
    static bool IsClosed() { return closes && !s_instance && s_run == Run(); }

private:
    static inline Ref<T> s_instance;
    static inline int s_run = -1; // in which there was an instance
};

}
