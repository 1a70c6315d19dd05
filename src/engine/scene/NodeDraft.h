#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct AttributeDraft {
    std::string name;
    std::string value;
};

// A component of a node, or a field of one that needs more than a text.
struct PartDraft {
    std::string name;
    std::vector<AttributeDraft> attributes;
    std::vector<PartDraft> parts;
    std::string where; // "Lobby.xml:12"
};

// A node as its template's file describes it. It is still plain text, so that another template that
// uses it, or code, can change it before it is prepared for copying.
struct NodeDraft {
    std::string tag;
    std::vector<AttributeDraft> attributes;
    std::vector<PartDraft> components;
    std::vector<NodeDraft> children;
    std::string where;

    const std::string* Find(std::string_view attribute) const;
    void Set(std::string_view attribute, std::string value);
    std::string Take(std::string_view attribute); // removes it; "" if it is not there
    NodeDraft* Child(std::string_view path);
    PartDraft& Component(std::string_view className); // by its short or full name; adds it if need be
};

// Registers `<tag>` as a node with a component of this class, which receives all attributes that do not
// position the node. `expand` may edit the draft first, for example to add the caption of a button.
struct NodeKind {
    NodeKind(std::string tag, std::string className, std::function<void(NodeDraft&)> expand = {});

    static const NodeKind* Find(std::string_view tag);

    std::string className;
    std::function<void(NodeDraft&)> expand;
};

}
