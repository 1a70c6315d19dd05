/*
 * Searches a scene tree by recursion over the child lists. The single-match helpers all go through
 * FindDeepChild and accept a null parent. The two collectors walk the whole tree and dereference
 * the parent at once, so they need a real one.
 */
#include "common/base/FindDeepChild.h"

namespace common {

namespace {

SceneObject* Find(const SceneObject& parent, std::string_view name)
{
    // A direct child wins over deeper matches. Further down the order is by branch: with A/X/T and
    // B/T below the parent, T is found under A, though B's is nearer.
    for (const auto& child : parent.ChildList())
        if (child->Name() == name)
            return child.get();
    for (const auto& child : parent.ChildList())
        if (SceneObject* found = Find(*child, name))
            return found;
    return nullptr;
}

}

SceneObjectRef FindDeepChild(const SceneObjectRef& parent, std::string_view name)
{
    return parent ? Find(*parent, name) : nullptr;
}

SceneObjectRef FindAnyDeepChild(const SceneObjectRef& parent, std::initializer_list<std::string_view> names)
{
    // The order of names decides, not the place in the tree: everything is searched for the first
    // name before the second is tried.
    for (const std::string_view name : names)
        if (auto found = FindDeepChild(parent, name))
            return found;
    return nullptr;
}

bool SetDeepText(const SceneObjectRef& parent, std::initializer_list<std::string_view> names,
                 std::string text)
{
    const auto object = FindAnyDeepChild(parent, names);
    const auto label = object ? object->Get<ui::LabelBase>() : nullptr;
    if (label)
        label->SetText(std::move(text));
    // Also false if the object exists but has no label; later matches are not tried.
    return bool(label);
}

bool SetDeepActive(const SceneObjectRef& parent, std::string_view name, bool active)
{
    const auto object = FindDeepChild(parent, name);
    if (object)
        object->SetActive(active);
    return bool(object);
}

std::vector<SceneObjectRef> FindDeepChildren(const SceneObjectRef& parent, std::string_view name)
{
    std::vector<SceneObjectRef> found;
    for (const auto& child : parent->ChildList()) {
        if (child->Name() == name)
            found.push_back(child.get());
        // Searched even below a match, so nested objects of the same name are found too.
        std::ranges::copy(FindDeepChildren(child.get(), name), std::back_inserter(found));
    }
    return found;
}

bool FindDeepChildrenContains(const SceneObjectRef& parent, std::string_view part,
                              std::vector<SceneObjectRef>& found)
{
    // The caller's list may already hold entries, so growth is compared and not emptiness.
    const size_t before = found.size();
    for (const auto& child : parent->ChildList())
        if (child->Name().find(part) != std::string::npos)
            found.push_back(child.get());
    for (const auto& child : parent->ChildList())
        FindDeepChildrenContains(child.get(), part, found);
    return found.size() > before;
}

}
