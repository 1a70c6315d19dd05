/*
 * Walks a template's tree of nodes and looks up every clip that an Animator names. The tracks and
 * calls of each clip are compared with the nodes and classes of the template, and whatever has no
 * counterpart is added to problems as text. All the work happens in the constructor, so the list
 * is complete once the object exists.
 */
#pragma once

#include "engine/motion/Clip.h"
#include "engine/scene/NodeDraft.h"
#include "support/ErrorText.h"

namespace engine {

// Finds the names that a template's clips use and the template lacks.
class Wiring {
public:
    explicit Wiring(NodeDraft node) { Check(node, {}); }
    std::vector<std::string> problems;

private:
    using Above = std::vector<const NodeDraft*>;

    // The path from the root is passed by value, so siblings don't see each other in it.
    void Check(NodeDraft& node, Above above)
    {
        above.push_back(&node);
        for (const PartDraft& part : node.components)
            for (const AttributeDraft& attribute : part.attributes)
                if (part.name == "Animator" && attribute.name == "clip")
                    CheckClip(node, above, attribute.value);
        for (NodeDraft& child : node.children)
            Check(child, above);
    }

    void CheckClip(NodeDraft& node, const Above& above, const std::string& name)
    {
        motion::ClipPointer clip;
        // A clip that can't be loaded becomes a problem itself, and the walk goes on with the next
        // one.
        if (const std::string error = ErrorText([&] { clip = motion::Clip::Find(name); }); !error.empty())
            return problems.push_back(error);
        for (const auto& states : clip->layers) {
            for (const motion::Clip::State& state : states) {
                for (const motion::Clip::Track& track : state.tracks)
                    if (!node.Child(track.node))
                        problems.push_back(node.where + ": " + name + " moves \"" + track.node + "\"");
                for (const motion::Clip::Call& call : state.calls) {
                    const NodeDraft* target = call.node.empty() ? nullptr : node.Child(call.node);
                    // A call without a node may be taken by the animated node or any node above
                    // it, one with a node only by that node. If that node is missing the list is
                    // empty, and none_of then reports the call.
                    const Above heard = call.node.empty() ? above : target ? Above{target} : Above{};
                    if (std::ranges::none_of(heard, [&](const NodeDraft* one) { return Takes(*one, call); }))
                        problems.push_back(node.where + ": " + name + " calls \"" + call.text + "\"");
                }
            }
        }
    }

    static bool Takes(const NodeDraft& node, const motion::Clip::Call& call)
    {
        const auto takes = [&](std::string_view className) {
            const ClassInfo* type = ClassInfo::Find(className);
            return type && (call.className.empty() || type->IsCalled(call.className)) &&
                   type->FindOperation(call.operation);
        };
        // The class may come from the node's tag as well as from its components.
        const NodeKind* kind = NodeKind::Find(node.tag);
        return (kind && takes(kind->className)) ||
               std::ranges::any_of(node.components, [&](const PartDraft& part) { return takes(part.name); });
    }
};

}
