/*
 * Fills in template nodes with default attributes, child nodes and components, while giving way to
 * what the template itself states.
 */
#include "engine/ui/Drafts.h"

namespace engine::ui {

void SetDefault(NodeDraft& node, std::string_view attribute, std::string value)
{
    if (!node.Find(attribute))
        node.Set(attribute, std::move(value));
}

void SetDefaultSize(NodeDraft& node, Vector2 size)
{
    const std::string* given = node.Find("anchor");
    const std::string anchor = given ? *given : "middle"; // a copy: adding attributes moves the others
    const auto is = [&](auto... names) { return ((anchor == names) || ...); };
    // An explicit size, a full stretch or anchors given as numbers leave nothing to default.
    if (node.Find("size") || is("fill") || (anchor[0] >= '0' && anchor[0] <= '9'))
        return;
    // A stretched axis takes its length from the parent, so it gets no default: "top-stretch"
    // receives only a height, "left-stretch" only a width.
    if (!is("top-stretch", "middle-stretch", "bottom-stretch"))
        SetDefault(node, "defaultWidth", std::to_string(size.x));
    if (!is("left-stretch", "centre-stretch", "right-stretch"))
        SetDefault(node, "defaultHeight", std::to_string(size.y));
}

void AddChild(NodeDraft& node, std::string tag, std::vector<AttributeDraft> attributes)
{
    // The child takes over the parent's source position, since it has none of its own in a
    // template.
    node.children.push_back({std::move(tag), std::move(attributes), {}, {}, node.where});
}

void AddComponent(NodeDraft& node, std::string_view className, std::vector<AttributeDraft> attributes)
{
    // The template's own attributes come last, so they take precedence.
    auto& known = node.Component(className).attributes;
    known.insert(known.begin(), attributes.begin(), attributes.end());
}

}
