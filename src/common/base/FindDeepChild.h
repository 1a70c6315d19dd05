#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

#include <string_view>

// How views find their parts by name, hidden ones too. The object that is asked is not among them.
namespace common {

using SceneObjectRef = Ref<SceneObject>;

// A direct child comes first, then what lies below each child in turn.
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
// Each before those below it.
std::vector<SceneObjectRef> FindDeepChildren(const SceneObjectRef& parent, std::string_view name);
// Appends all whose names contain the part; false if there are none.
bool FindDeepChildsContains(const SceneObjectRef& parent, std::string_view part,
                            std::vector<SceneObjectRef>& found);
// The first rich text, one that is shown if there is any.
Ref<ui::RichLabel> FindDeepChildText(const SceneObjectRef& parent);

}
