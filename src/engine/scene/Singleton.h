#pragma once

#include "engine/core/Console.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// The base of controllers that exist once per run. The first access creates the instance unless a scene
// already holds one, and keeps it across scene changes. A second instance destroys its object.
//
//     class LocalDataController : public Component, public Singleton<LocalDataController> { ... };
//
// With `closes`, the accessor stays null for the rest of the run once the instance has died.
template <class T, bool closes = false, console::Channel log = console::Write>
class Singleton : public SingleInstance<T, InstancePolicy::FirstDestroysLater, closes> {
    using Slot = SingleInstance<T, InstancePolicy::FirstDestroysLater, closes>;

public:
    // Returns null once the program is quitting or the instance has closed, which gives a warning.
    static Ref<T> Instance()
    {
        auto instance = Slot::Instance();
        if (instance && (instance->Object()->Parent() || instance->Object()->InScene() == &KeptScene()))
            return instance;

        const std::string name = FullName(typeid(T));
        if (instance) {
            instance->Object()->KeepAcrossScenes();
            log(console::Level::Note,
                "[Singleton] Using instance already created: " + instance->Object()->Name());
        } else if (Slot::IsQuitting() || Slot::IsClosed()) {
            log(Slot::IsQuitting() ? console::Level::Note : console::Level::Warning,
                name + " has ended, and is not made again");
        } else {
            const auto object = SceneObject::Make("(singleton) " + name);
            object->KeepAcrossScenes();
            object->template Add<T>();
            instance = Slot::Instance();
            log(console::Level::Note, "[Singleton] An instance of " + name + " is needed in the scene, so '" +
                                          object->Name() + "' was created with KeepAcrossScenes.");
        }
        return instance;
    }
};

}
