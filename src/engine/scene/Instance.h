#pragma once

#include "engine/core/Ref.h"

namespace engine {

enum class InstancePolicy {
    LastWins,
    FirstStays,         // later instances stay alive but unregistered
    FirstDestroysLater, // later ones destroy their object
};

class InstanceSlot {
public:
    virtual ~InstanceSlot() = default;
    virtual void ClaimInstance() = 0;

protected:
    static void DestroyDuplicate(InstanceSlot& slot);
    static bool IsQuitting();
    static int Run(); // increases with each world, so that every test starts afresh
};

// Gives a class a single instance. All classes derived from it share that slot. A component claims the slot
// before any OnCreated of its tree runs.
//
//     class PopupManager : public Component, public SingleInstance<PopupManager> { ... };
//     if (auto popups = PopupManager::Instance()) ...
//
// With `closes`, the accessor stays null for the rest of the run once the instance has died.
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
    static inline int s_run = -1; // the last run that had an instance
};

}
