/*
 * Reads and edits the text form of a node tree, and keeps the table from tags to node kinds.
 * Attributes, components and children sit in vectors that are searched from the front, so the
 * first match wins. Find(), Child() and Component() hand out pointers or references into these
 * vectors, valid only until the vector concerned changes.
 */
#include "engine/scene/NodeDraft.h"

#include "engine/core/ErrorBoundary.h"

#include <algorithm>
#include <map>

namespace engine {

namespace {

// Built on first use, so a NodeKind constructed during the static initialisation of another source
// file finds the table ready.
std::map<std::string, const NodeKind*, std::less<>>& Kinds()
{
    static std::map<std::string, const NodeKind*, std::less<>> kinds;
    return kinds;
}

}

const std::string* NodeDraft::Find(std::string_view attribute) const
{
    const auto found = std::ranges::find(attributes, attribute, &AttributeDraft::name);
    return found == attributes.end() ? nullptr : &found->value;
}

void NodeDraft::Set(std::string_view attribute, std::string value)
{
    const auto found = std::ranges::find(attributes, attribute, &AttributeDraft::name);
    if (found == attributes.end())
        attributes.push_back({std::string(attribute), std::move(value)});
    else
        found->value = std::move(value);
}

std::string NodeDraft::Take(std::string_view attribute)
{
    const auto found = std::ranges::find(attributes, attribute, &AttributeDraft::name);
    if (found == attributes.end())
        return {};
    // Move the value out first, since erasing overwrites or destroys the element.
    std::string value = std::move(found->value);
    attributes.erase(found);
    return value;
}

NodeDraft* NodeDraft::Child(std::string_view path)
{
    NodeDraft* node = this;
    while (node && !path.empty()) {
        const size_t end = std::min(path.find('/'), path.size());
        const auto name = path.substr(0, end);
        const auto found = std::ranges::find_if(node->children, [&](const NodeDraft& child) {
            const std::string* known = child.Find("name");
            return known && *known == name;
        });
        node = found == node->children.end() ? nullptr : &*found;
        // With "panel/title", end is 5 and six characters go, leaving "title". Then end + 1 is 6,
        // cut to the 5 that remain, and the empty path ends the loop.
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return node;
}

PartDraft& NodeDraft::Component(std::string_view className)
{
    // One may give the full name and the other the short one.
    const auto isSame = [className](std::string_view name) {
        // Two different full names stay apart even if their short names agree.
        return name == className || (ShortName(name) == ShortName(className) &&
                                     (name.find('.') == name.npos || className.find('.') == className.npos));
    };
    const auto found = std::ranges::find_if(components, isSame, &PartDraft::name);
    if (found != components.end()) {
        if (className.size() > found->name.size())
            found->name = className;
        return *found;
    }
    return components.emplace_back(PartDraft{std::string(className), {}, {}, where});
}

NodeKind::NodeKind(std::string tag, std::string className, std::function<void(NodeDraft&)> expand)
    : className(std::move(className)), expand(std::move(expand))
{
    // Stores the address, so the kind must neither move nor die while lookups can return it. A
    // later kind with the same tag replaces the earlier one.
    Kinds()[std::move(tag)] = this;
}

const NodeKind* NodeKind::Find(std::string_view tag)
{
    const auto found = Kinds().find(tag);
    return found == Kinds().end() ? nullptr : found->second;
}

}
