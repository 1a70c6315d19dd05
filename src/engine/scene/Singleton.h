#pragma once

#include "engine/core/ErrorBoundary.h"
#include "engine/core/Console.h"
#include "engine/core/Instance.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Base of controllers of which a run has one. Who asks for it first makes it, if no scene holds one
// already, and keeps it while scenes change. A second one destroys its object.
//
//     class LocalDataController : public Component, public Singleton<LocalDataController> { ... };
//
// `closes`: after the death of the registered instance the accessor stays empty for the run.
template <class T, bool closes = false, console::Channel log = console::Write>
class Singleton : public SingleInstance<T, InstancePolicy::FirstDestroysLater, closes> {
    using Slot = SingleInstance<T, InstancePolicy::FirstDestroysLater, closes>;

public:
    // Null, with a warning, when it is too late to have one.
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
            log(console::Level::Warning,
                "[Singleton] Instance '" + name +
                    "' already destroyed on application quit. Won't create again - returning null.");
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
