#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

#include <string_view>

// Functions with which views find their descendants by name, including hidden ones. The parent itself never
// matches.
namespace common {

using SceneObjectRef = Ref<SceneObject>;

// Checks the direct children first, and then searches below each child in turn.
SceneObjectRef FindDeepChild(const SceneObjectRef& parent, std::string_view name);
// Tries the names in order.
SceneObjectRef FindAnyDeepChild(const SceneObjectRef& parent, std::initializer_list<std::string_view> names);
// Returns the component of the first match, or null.
template <class T>
Ref<T> FindDeep(const SceneObjectRef& parent, std::string_view name)
{
    const auto object = FindDeepChild(parent, name);
    return object ? object->Get<T>() : nullptr;
}
// These are for downloaded content, in which any node may be missing. They return whether it was there.
bool SetDeepText(const SceneObjectRef& parent, std::initializer_list<std::string_view> names,
                 std::string text);
bool SetDeepActive(const SceneObjectRef& parent, std::string_view name, bool active);
// Returns all matches, parents before their descendants.
std::vector<SceneObjectRef> FindDeepChildren(const SceneObjectRef& parent, std::string_view name);
// Appends all descendants whose names contain `part`. Returns false if there are none.
bool FindDeepChildrenContains(const SceneObjectRef& parent, std::string_view part,
                              std::vector<SceneObjectRef>& found);

}
