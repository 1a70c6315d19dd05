/*
 * Finds components by walking the scene tree depth first and remembers one result for each class.
 * A lookup tries the cache first, then the roots in the order that Roots gives, and stores the
 * first match.
 */
#include "common/base/SceneUtils.h"

#include "common/base/Log.h"
#include "engine/scene/Scene.h"

using engine::ClassInfo;

namespace common {

namespace {

std::unordered_map<const ClassInfo*, Ref<Component>> cachedComponents;

std::vector<Ref<SceneObject>> Roots()
{
    auto roots = engine::ActiveScene().Roots();
    std::ranges::copy(engine::KeptScene().Roots(), std::back_inserter(roots));
    return roots;
}

// Checks the object itself before its children, so a match on a parent wins over one below it.
Component* Find(const SceneObject& object, const ClassInfo& type)
{
    for (const auto& component : object.ComponentList())
        if (&component->Class() == &type)
            return component.get();
    for (const auto& child : object.ChildList())
        if (Component* found = Find(*child, type))
            return found;
    return nullptr;
}

}

Component* SceneUtils::GetStoredComponent(const ClassInfo& type)
{
    auto& cached = cachedComponents[&type];
    // A lookup that failed leaves an empty entry, which is searched for again at the next call.
    if (!cached)
        for (const auto& root : Roots())
            if ((cached = Find(*root, type)))
                break;
    if (!cached)
        LogError("No component of type " + std::string(type.shortName) + " found");
    return cached.Get();
}

Ref<SceneObject> SceneUtils::GetRootGameObject(std::string_view name)
{
    for (const auto& root : Roots())
        if (root->Name() == name)
            return root;
    LogError("No scene object is called " + std::string(name));
    return {};
}

void SceneUtils::RefreshComponents()
{
    cachedComponents.clear();
}

}
