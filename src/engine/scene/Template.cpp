/*
 * Turns XML view files into templates, and templates into live object trees. Reading yields a
 * NodeDraft with each <use> and <change> already applied. Preparing flattens it into a list with
 * parents before their children, where fields and links refer to nodes by index. Build creates
 * objects in that order, so an index in the template is also an index among the copies. Most
 * mistakes in a view are collected and logged, and the rest of the view is still made. TreeCopy
 * copies a tree that is already live, mapping originals to copies.
 */
#include "engine/scene/Template.h"

#include "engine/content/Assets.h"
#include "engine/content/OpenBundle.h"
#include "engine/core/Console.h"
#include "engine/data/Text.h"
#include "engine/data/Xml.h"
#include "engine/scene/DownloadableClasses.h"
#include "engine/scene/WorldParts.h"

#include <algorithm>
#include <array>
#include <map>

namespace engine {

namespace {

// Counts the nodes of one template after each <use> has been filled in. AddNode checks it before
// adding, so a template has at most 5000 nodes.
constexpr size_t largestTree = 5000;
// The root has depth 0, so 61 levels fit.
constexpr int deepestTree = 60;
constexpr size_t mostComponents = 50; // of one node

// Positions are fractions of the parent: 0 is its left or bottom edge, 1 its right or top edge.
// Place takes the middle of both corners as the pivot, so "right" gives (1, 0.5) and "fill" gives
// (0.5, 0.5).
struct Anchor {
    std::string_view name;
    Vector2 minimum;
    Vector2 maximum;
};
// The pivot follows the anchor: a node that is anchored at the right edge is positioned by its own right
// edge.
constexpr float half = 0.5f;
constexpr std::array anchors = std::to_array<Anchor>({
    {"middle", {half, half}, {half, half}},
    {"left", {0, half}, {0, half}},
    {"right", {1, half}, {1, half}},
    {"top", {half, 1}, {half, 1}},
    {"bottom", {half, 0}, {half, 0}},
    {"top-left", {0, 1}, {0, 1}},
    {"top-right", {1, 1}, {1, 1}},
    {"bottom-left", {0, 0}, {0, 0}},
    {"bottom-right", {1, 0}, {1, 0}},
    {"fill", {0, 0}, {1, 1}},
    {"top-stretch", {0, 1}, {1, 1}},
    {"middle-stretch", {0, half}, {1, half}},
    {"bottom-stretch", {0, 0}, {1, 0}},
    {"left-stretch", {0, 0}, {0, 1}},
    {"centre-stretch", {half, 0}, {half, 1}},
    {"right-stretch", {1, 0}, {1, 1}},
});

// The attributes that Place reads for the node itself. One that is missing here would be moved to
// the element's component, or be refused on an <object>. The array's size has to be changed along
// with the list.
constexpr std::array<std::string_view, 14> placingAttributes{
    "name",   "active", "anchor", "pivot", "at",    "size",         "width",
    "height", "inset",  "turn",   "scale", "depth", "defaultWidth", "defaultHeight"};

bool IsReadingDownload()
{
    return content::OpenBundle::Current() != nullptr;
}

// Estimates the memory that a copy of a draft takes.
template <class Draft>
size_t BytesOf(const Draft& draft)
{
    size_t bytes = sizeof draft + draft.where.size();
    for (const AttributeDraft& attribute : draft.attributes)
        bytes += sizeof attribute + attribute.name.size() + attribute.value.size();
    const auto add = [&](const auto& drafts) {
        for (const auto& inner : drafts)
            bytes += BytesOf(inner);
    };
    // Node drafts nest through components and children, part drafts through parts. Each inner
    // draft adds its own size and texts, so the sum covers the whole tree.
    if constexpr (std::is_same_v<Draft, NodeDraft>) {
        bytes += draft.tag.size();
        add(draft.components);
        add(draft.children);
    } else {
        bytes += draft.name.size();
        add(draft.parts);
    }
    return bytes;
}

bool IsPlacing(std::string_view attribute)
{
    return std::ranges::find(placingAttributes, attribute) != placingAttributes.end();
}

template <class T>
T Read(const std::string& text)
{
    return FieldKind<T>::Read({text});
}

std::vector<float> ReadNumbers(const std::string& text)
{
    std::vector<float> numbers;
    for (const std::string& word : data::SplitList(text, ' '))
        numbers.push_back(Read<float>(word));
    return numbers;
}

// Components are written with their class, "LobbyHeaderView" or "common.SlidingMaskProgressBar".
bool IsComponent(std::string_view tag)
{
    return !tag.empty() && ((tag.front() >= 'A' && tag.front() <= 'Z') || tag.find('.') != tag.npos);
}

PartDraft ReadPart(const data::XmlNode& element)
{
    PartDraft part{element.name, {}, {}, element.Where()};
    for (const auto& attribute : element.attributes)
        part.attributes.push_back({attribute.name, attribute.value});
    // The text goes in after the written attributes. ToSource keeps the last "value" it meets, so
    // the text wins over a value attribute.
    if (!element.text.empty())
        part.attributes.push_back({"value", element.text});
    for (const auto& child : element.children)
        part.parts.push_back(ReadPart(child));
    return part;
}

// Converts a part into the form that fields are read from. Attributes and named child elements
// become members, and <item> elements become list items. The result points at the given nodes, so
// it must not outlive them.
FieldSource ToSource(const PartDraft& part, const TemplateNodes& nodes)
{
    FieldSource source;
    source.nodes = &nodes;
    const auto add = [&](const std::string& name, FieldSource member) {
        member.name = name;
        source.members.push_back(std::move(member));
    };
    for (const auto& attribute : part.attributes) {
        if (attribute.name == "value")
            source.text = attribute.value;
        else if (attribute.name != "key")
            add(attribute.name, {attribute.value, {}, {}, &nodes});
    }
    for (const PartDraft& inner : part.parts) {
        if (inner.name != "item") {
            add(inner.name, ToSource(inner, nodes));
            continue;
        }
        // An item with a key is a map entry: <item key="gold"> becomes a member named "gold". An
        // item without one joins the list in written order.
        const auto key = std::ranges::find(inner.attributes, "key", &AttributeDraft::name);
        if (key != inner.attributes.end())
            add(key->value, ToSource(inner, nodes));
        else
            source.items.push_back(ToSource(inner, nodes));
    }
    return source;
}

std::map<std::string, TemplatePointer, std::less<>>& Known()
{
    static std::map<std::string, TemplatePointer, std::less<>> known;
    return known;
}

// Returns the draft of another template, with the changes of the <use> element applied.
NodeDraft ReadUse(const data::XmlNode& element, std::vector<std::string>& problems);

// Lays an element over a draft, which is either new or a copy of another template's. What the
// element writes replaces what the draft has under the same name, and child nodes are added after
// the existing ones.
void ReadInto(NodeDraft& node, const data::XmlNode& element, std::vector<std::string>& problems)
{
    for (const auto& attribute : element.attributes)
        if (attribute.name != "template")
            node.Set(attribute.name, attribute.value);
    for (const auto& child : element.children) {
        if (IsComponent(child.name)) {
            PartDraft read = ReadPart(child);
            PartDraft& part = node.Component(read.name);
            // Unlike a missing node below, this throws, so reading the rest of the view stops
            // here.
            if (node.components.size() > mostComponents)
                throw Error(read.where + ": there are too many components");
            // Later complaints about this component point at the element that touched it last.
            part.where = read.where;
            for (auto& attribute : read.attributes) {
                std::erase_if(part.attributes,
                              [&](const auto& known) { return known.name == attribute.name; });
                part.attributes.push_back(std::move(attribute));
            }
            for (auto& inner : read.parts) {
                // A part replaces an earlier one of the same name. Items all share one name and
                // form a list, so they are added to those already there: a <use> can lengthen a
                // list but not shorten it.
                std::erase_if(part.parts, [&](const auto& known) {
                    return known.name == inner.name && inner.name != "item";
                });
                part.parts.push_back(std::move(inner));
            }
        } else if (child.name == "change") {
            const std::string* given = child.Find("node");
            const std::string path = given ? *given : "";
            if (NodeDraft* changed = node.Child(path)) {
                ReadInto(*changed, child, problems);
                // ReadInto has just set the path on the node as if it were an ordinary attribute.
                // Left there, Place would refuse it on an <object>, and on other elements it would
                // move to the component.
                changed->Take("node");
            } else {
                problems.push_back(child.Where() + ": no node \"" + path + "\"");
            }
        } else if (child.name == "use") {
            node.children.push_back(ReadUse(child, problems));
        } else {
            node.children.push_back(Template::ReadDraft(child, problems));
        }
    }
}

NodeDraft ReadUse(const data::XmlNode& element, std::vector<std::string>& problems)
{
    const std::string* given = element.Find("template");
    const std::string name = given ? *given : "";
    // Counts nested searches, not uses side by side. A template joins Known only after it was
    // read, so one that uses itself is read again at each level. The 21st level finds nothing, and
    // that ends the recursion with a problem in the list.
    static int depth = 0;
    const bool isTooDeep = ++depth > 20;
    const TemplatePointer used = isTooDeep ? nullptr : Template::Find(name);
    --depth;

    NodeDraft node;
    // The estimate is charged before the copy is made. Ten such doubling steps already mean 1024
    // copies of the first template.
    if (used) {
        // Templates that each use the next one twice double in size at every step.
        if (const auto* bundle = content::OpenBundle::Current())
            bundle->Spend(BytesOf(used->Draft()));
        // The used template is shared and const, so the changes below go into a copy. With no
        // template found, the node keeps an empty tag and still takes the attributes and children
        // of the <use>.
        node = used->Draft();
    } else {
        problems.push_back(element.Where() + ": " +
                           (isTooDeep ? "\"" + name + "\" uses itself" : "no template \"" + name + "\""));
    }
    node.where = element.Where();
    ReadInto(node, element, problems);
    return node;
}

}

// Turns a draft into nodes that can be copied. References are resolved last, when all nodes exist.
class Template::Preparing {
public:
    Preparing(Template& made, std::vector<std::string>& problems) : m_template(made), m_problems(problems) {}

    void Run(const NodeDraft& draft)
    {
        // The parent -1 marks the root. It ends the upward search in FindTarget, and makes ".." at
        // the root fail in FindNode.
        AddNode(draft, -1, 0);
        for (const Waiting& part : m_waiting)
            AddFields(part);
    }

private:
    // A component whose fields are still to be read. It is named by indices because m_nodes moves
    // its elements when it grows, which would leave pointers dangling.
    struct Waiting {
        int node;
        int part;
        PartDraft draft;
    };

    // Paths are relative to the node whose component names them.
    struct Nodes : TemplateNodes {
        const Preparing* preparing;
        int from;
        Nodes(const Preparing* preparing, int from) : preparing(preparing), from(from) {}
        int Find(std::string_view path) const override { return preparing->FindNode(from, path); }
    };

    void Complain(const std::string& where, std::string_view what)
    {
        m_problems.push_back(where + ": " + std::string(what));
    }

    // Adds a node and then its children, depth first, so a parent's index is always lower than its
    // children's. The draft is taken by value because it is altered and emptied here, while the
    // template's own draft must stay as it was read for With and <use>.
    void AddNode(NodeDraft draft, int parent, int depth)
    {
        // The node is left out together with everything inside it, and its siblings are still
        // tried.
        if (m_template.m_nodes.size() >= largestTree || depth > deepestTree)
            return Complain(draft.where, "the tree is too large or too deep");
        // Other tags stand for an object with one particular component. The kind may first expand
        // the draft, and then the attributes that do not place the node go to that component. An
        // empty tag is left by a <use> whose template was not found.
        if (draft.tag != "object" && !draft.tag.empty()) {
            if (const NodeKind* kind = NodeKind::Find(draft.tag)) {
                try {
                    if (kind->expand)
                        kind->expand(draft);
                } catch (const Error& error) {
                    Complain(draft.where, error.what());
                }
                MoveAttributes(draft, draft.Component(kind->className));
            } else {
                Complain(draft.where, "unknown element <" + draft.tag + ">");
            }
        }

        // Taken before the node is added, so it is the index the node gets.
        const int index = int(m_template.m_nodes.size());
        // This reference holds only until the next node is added, so it must not be used once the
        // children are being added below.
        Node& node = m_template.m_nodes.emplace_back();
        node.parent = parent;
        // A faulty attribute leaves the placement as far as it was read. The node itself stays, so
        // that its children and the paths to them still work.
        try {
            Place(node, draft);
        } catch (const Error& error) {
            Complain(draft.where, error.what());
        }
        for (PartDraft& part : draft.components) {
            // A component that is refused is skipped without leaving a gap, so the index stored
            // below is counted from the parts accepted so far.
            const ClassInfo* type = ClassInfo::Find(part.name);
            if (!type || !type->make) {
                Complain(part.where, "no class \"" + part.name + "\"");
                continue;
            }
            if (IsReadingDownload() && !IsDownloadable(*type)) {
                Complain(part.where, part.name + " is not listed in " + downloadableClassesFile);
                continue;
            }
            // The part's index is the size before the part is added in the next step, so these two
            // must stay in this order. Fields wait until all nodes exist, since a path may name a
            // node further down.
            m_waiting.push_back({index, int(node.parts.size()), std::move(part)});
            node.parts.push_back({type, true, {}});
        }
        for (NodeDraft& child : draft.children)
            AddNode(std::move(child), index, depth + 1);
    }

    // Moves what Place does not read to the element's own component: "width" stays with the node,
    // while a "text" would move. A moved attribute replaces one of the same name that was written
    // on the component. The component must be an element of draft.components, since its position
    // is worked out from its address.
    static void MoveAttributes(NodeDraft& draft, PartDraft& component)
    {
        for (auto& attribute : draft.attributes) {
            if (!IsPlacing(attribute.name)) {
                std::erase_if(component.attributes,
                              [&](const auto& known) { return known.name == attribute.name; });
                component.attributes.push_back(std::move(attribute));
                // An empty name marks the attribute for removal after the loop, because erasing it
                // here would upset the iteration.
                attribute.name = {};
            }
        }
        std::erase_if(draft.attributes, [](const auto& attribute) { return attribute.name.empty(); });
        // The element's own component comes first, so that effects inside the element are drawn above it.
        const auto own = draft.components.begin() + (&component - draft.components.data());
        // Turns A, B, own, C into own, A, B, C, so the others keep their order. Afterwards the
        // component reference denotes whatever now stands in the old position.
        std::rotate(draft.components.begin(), own, own + 1);
    }

    // The order of the steps matters. The anchor sets a pivot that a written pivot then replaces,
    // defaults come before written sizes, and the inset comes after the anchor, pivot and size
    // because it uses or overrides them.
    static void Place(Node& node, const NodeDraft& draft)
    {
        Placement& place = node.placement;
        const auto given = [&](std::string_view name) { return draft.Find(name); };
        if (auto* name = given("name"))
            node.name = *name;
        if (auto* active = given("active"))
            node.active = Read<bool>(*active);
        if (auto* anchor = given("anchor")) {
            const auto known = std::ranges::find(anchors, std::string_view(*anchor), &Anchor::name);
            if (known != anchors.end()) {
                place.anchorMin = known->minimum;
                place.anchorMax = known->maximum;
            } else {
                // Four numbers give the lower left and the upper right corner. "0 0 0.5 1" spans
                // the left half of the parent and puts the pivot at (0.25, 0.5).
                const auto numbers = ReadNumbers(*anchor);
                if (numbers.size() != 4)
                    throw Error("\"" + *anchor + "\" is no anchor");
                place.anchorMin = {numbers[0], numbers[1]};
                place.anchorMax = {numbers[2], numbers[3]};
            }
            place.pivot = (place.anchorMin + place.anchorMax) * half;
        }
        if (auto* pivot = given("pivot"))
            place.pivot = Read<Vector2>(*pivot);
        if (auto* width = given("defaultWidth"); width && !given("width"))
            place.defaultSize.x = Read<float>(*width);
        if (auto* height = given("defaultHeight"); height && !given("height"))
            place.defaultSize.y = Read<float>(*height);
        // Later lines override this one axis at a time or together. With defaultWidth 200 and
        // height 80 the size becomes 200 x 80, and a defaultHeight beside that height is ignored.
        place.size = place.automaticSize = place.defaultSize;
        if (auto* size = given("size"))
            place.size = Read<Vector2>(*size);
        if (auto* width = given("width"))
            place.size.x = Read<float>(*width);
        if (auto* height = given("height"))
            place.size.y = Read<float>(*height);
        if (auto* at = given("at"))
            place.anchored = Read<Vector2>(*at);
        if (auto* inset = given("inset"))
            PlaceInset(place, ReadNumbers(*inset));
        if (auto* depth = given("depth"))
            place.z = Read<float>(*depth);
        if (auto* turn = given("turn")) {
            const auto numbers = ReadNumbers(*turn);
            // One number turns the object in the plane of the screen, about z. Otherwise the text
            // is read as a full vector.
            place.rotation = numbers.size() == 1 ? Vector3{0, 0, numbers[0]} : Read<Vector3>(*turn);
        }
        if (auto* scale = given("scale")) {
            const auto numbers = ReadNumbers(*scale);
            // One number scales all three axes, while two leave the depth at 1.
            place.scale = numbers.size() == 1 ? Vector3{numbers[0], numbers[0], numbers[0]}
                                              : Vector3{Read<Vector2>(*scale), 1};
        }
        // MoveAttributes has already emptied known elements of such attributes, so this concerns
        // an <object> or an unknown tag. It comes last, so the placement is complete even when it
        // throws.
        for (const auto& attribute : draft.attributes)
            if (!IsPlacing(attribute.name))
                throw Error("an <object> has no \"" + attribute.name + "\"");
    }

    // Distances from the parent's left, top, right and bottom edges, along stretched anchors.
    static void PlaceInset(Placement& place, std::vector<float> inset)
    {
        // One number stands for all four edges.
        if (inset.size() == 1)
            inset.resize(4, inset[0]);
        if (inset.size() != 4)
            throw Error("an inset is one number or four");
        // Along a stretched axis the size is relative to the anchored span. With "fill" and the
        // inset "10 20 30 40", the width is -10 - 30 = -40 and the x position 10 - 40 * 0.5 = -10.
        // An axis that is not stretched keeps its size and position.
        if (place.anchorMin.x != place.anchorMax.x) {
            place.size.x = -inset[0] - inset[2];
            place.anchored.x = inset[0] + place.size.x * place.pivot.x;
        }
        if (place.anchorMin.y != place.anchorMax.y) {
            place.size.y = -inset[1] - inset[3];
            place.anchored.y = inset[3] + place.size.y * place.pivot.y;
        }
    }

    void AddFields(const Waiting& waiting)
    {
        // The sources made below point at this object, so it has to live until the last field has
        // been prepared.
        const Nodes nodes(this, waiting.node);
        const ClassInfo& type = *PartAt(waiting.node, waiting.part).type;
        // Each name has its own try, so a faulty one is reported and left out while the others are
        // kept. "enabled" is looked at first, then events, so a field with such a name cannot be
        // reached from a view.
        const auto set = [&](const std::string& name, const FieldSource& source, const std::string& where) {
            try {
                if (name == "enabled")
                    PartAt(waiting.node, waiting.part).enabled = Read<bool>(source.text);
                else if (const EventInfo* event = type.FindEvent(name))
                    AddLinks(waiting, *event, source.text);
                else
                    PartAt(waiting.node, waiting.part)
                        .fields.push_back(type.AllMembers().PrepareField(name, source));
            } catch (const Error& error) {
                Complain(where, std::string(type.shortName) + ": " + error.what());
            }
        };
        for (const auto& attribute : waiting.draft.attributes)
            set(attribute.name, {attribute.value, {}, {}, &nodes}, waiting.draft.where);
        for (const PartDraft& part : waiting.draft.parts)
            set(part.name, ToSource(part, nodes), part.where);
    }

    Part& PartAt(int node, int part) { return m_template.m_nodes[size_t(node)].parts[size_t(part)]; }

    // "Class.Operation", "Class.Operation(argument)" or "path:Class.Operation"; several with ";".
    void AddLinks(const Waiting& source, const EventInfo& event, const std::string& text)
    {
        for (const FieldSource& item : ItemsOf({text})) {
            std::string_view rest = item.text;
            // The index -1 means that there is no target node, target component or argument node
            // yet.
            Link link{source.node, source.part, &event, -1, -1, nullptr, {}, -1};
            std::optional<std::string> argument;
            // The argument is cut off first, so that a colon or point inside it is not taken for
            // part of the target. "../panel:Tabs.Open(2)" gives the argument "2", then the node
            // "../panel", and leaves "Tabs.Open".
            if (const size_t open = rest.find('('); open != rest.npos && rest.ends_with(')')) {
                argument = rest.substr(open + 1, rest.size() - open - 2);
                rest = rest.substr(0, open);
            }
            int from = source.node;
            bool upwards = true;
            // With a path, the class must be on exactly that node. Without one, the search starts
            // at the source and goes up through its ancestors.
            if (const size_t colon = rest.find(':'); colon != rest.npos) {
                from = FindNode(source.node, rest.substr(0, colon));
                upwards = false;
                rest.remove_prefix(colon + 1);
            }
            // The last point separates the operation, because a class name may have points itself:
            // "common.Tabs.Open" is the operation "Open" of "common.Tabs".
            const size_t point = rest.rfind('.');
            if (point == rest.npos)
                throw Error("\"" + item.text + "\" is not Class.Operation");
            FindTarget(link, from, upwards, rest.substr(0, point));
            const std::string operation(rest.substr(point + 1));
            const ClassInfo* targetClass =
                link.outerClass ? link.outerClass : PartAt(link.targetNode, link.targetComponent).type;
            link.operation = targetClass->FindOperation(operation);
            if (!link.operation)
                throw Error("no operation \"" + item.text + "\"");
            if (argument) {
                link.argument = *argument;
                // A text that the operation does not accept is taken as the path of a node. The
                // path starts at the source and not at the target, and a node that does not exist
                // makes the link fail.
                if (!link.operation->accepts(link.argument)) {
                    link.argumentNode = FindNode(source.node, *argument);
                    link.argument = {};
                }
            }
            m_template.m_links.push_back(std::move(link));
        }
    }

    // Fills in either the target node and component or the outer class, and throws if it finds
    // neither. The nearest node wins, and within a node the first component with that name.
    void FindTarget(Link& link, int from, bool upwards, std::string_view className)
    {
        for (int node = from; node >= 0; node = m_template.m_nodes[size_t(node)].parent) {
            const auto& parts = m_template.m_nodes[size_t(node)].parts;
            const auto found =
                std::ranges::find_if(parts, [&](const Part& part) { return part.type->IsCalled(className); });
            if (found != parts.end()) {
                link.targetNode = node;
                link.targetComponent = int(found - parts.begin());
                return;
            }
            if (!upwards)
                break;
        }
        // The owner may be in the tree that this one is put into. Downloaded views call nothing outside.
        if (upwards && !IsReadingDownload())
            link.outerClass = ClassInfo::Find(className);
        if (!link.outerClass)
            throw Error("no " + std::string(className) + " there");
    }

    // Follows a path from a node and returns the index it ends at, throwing if a step fails. A
    // leading "/" starts at the root, and an empty path gives the starting node.
    int FindNode(int from, std::string_view path) const
    {
        const std::string whole(path);
        const auto& nodes = m_template.m_nodes;
        if (path.starts_with('/')) {
            from = 0;
            path.remove_prefix(1);
        }
        while (!path.empty()) {
            const size_t end = std::min(path.find('/'), path.size());
            const std::string_view name = path.substr(0, end);
            int next = name == "." ? from : name == ".." ? nodes[size_t(from)].parent : -1;
            if (name != "." && name != "..") {
                // Children come after their parent in the list, so the search can start behind it.
                // Among siblings of the same name the first one is taken.
                for (int i = from + 1; i < int(nodes.size()) && next < 0; ++i)
                    if (nodes[size_t(i)].parent == from && nodes[size_t(i)].name == name)
                        next = i;
            }
            if (next < 0)
                throw Error("no node \"" + whole + "\"");
            from = next;
            // The last name has no slash after it, and the minimum keeps the step from going past
            // the end. "../panel" first loses three characters and then the remaining five.
            path.remove_prefix(std::min(end + 1, path.size()));
        }
        return from;
    }

    Template& m_template;
    std::vector<std::string>& m_problems;
    std::vector<Waiting> m_waiting;
};

// The draft is kept beside the prepared nodes because With and <use> start from it.
Template::Template(std::string name, NodeDraft draft, std::vector<std::string>& problems)
    : m_name(std::move(name)), m_draft(std::move(draft))
{
    Preparing(*this, problems).Run(m_draft);
}

NodeDraft Template::ReadDraft(const data::XmlNode& element, std::vector<std::string>& problems)
{
    // The root of a view may itself be a <use>, which makes the view a changed version of another.
    if (element.name == "use")
        return ReadUse(element, problems);
    NodeDraft node;
    node.tag = element.name;
    node.where = element.Where();
    ReadInto(node, element, problems);
    return node;
}

// --- finding

TemplatePointer Template::Find(std::string_view name)
{
    // A view of the current bundle hides a shipped one of the same name. It is returned without
    // being added to Known, so it is not found there once the bundle is no longer current.
    if (const auto* bundle = content::OpenBundle::Current())
        if (auto own = bundle->View(name))
            return own;
    if (const auto known = Known().find(name); known != Known().end())
        return known->second;
    const std::string file = "views/" + std::string(name) + ".xml";
    TemplatePointer made;
    std::vector<std::string> problems;
    if (const auto text = content::ReadAsset(file)) {
        // The template is kept for the whole game, so no bundle may replace what it names.
        const content::OpenBundle::Scope shipped(nullptr);
        // Within this scope IsReadingDownload is false, so classes are not checked against the
        // list, and the searches for used templates pass by the bundle too.
        try {
            // The draft is read completely before the constructor prepares it, and both add to the
            // same list of problems. Only a thrown Error leaves the template unmade.
            made = std::make_shared<const Template>(
                std::string(name), ReadDraft(data::ParseXml(*text, file), problems), problems);
        } catch (const Error& error) {
            problems.push_back(error.what());
        }
    } else {
        problems.push_back("no template " + file);
    }
    for (const std::string& problem : problems)
        console::Error(problem);
    // A template with problems is kept, and they are logged once. One that could not be made is
    // not, so the next search reads the file again and logs again.
    if (made)
        Known().emplace(name, made);
    return made;
}

std::vector<std::string> Template::AllNames()
{
    return content::ListAssets("views", ".xml");
}

void Template::ReleaseUnused()
{
    // A count of 1 means that only the map holds the template. One that is held by a field of
    // another template may stay until a later call, after that other one is gone.
    std::erase_if(Known(), [](const auto& known) { return known.second.use_count() == 1; });
}

Ref<SceneObject> Template::Make(std::string_view name, SceneObject* parent)
{
    const auto found = Find(name);
    return found ? found->Make(parent) : nullptr;
}

TemplatePointer Template::With(std::string_view path, std::string_view attribute, std::string value) const
{
    // Works on a copy of the draft and prepares a whole new template, because fields and links are
    // already resolved in the prepared nodes. This template stays as it is, and the new one is not
    // entered in Known.
    NodeDraft draft = m_draft;
    NodeDraft* node = draft.Child(path);
    if (!node)
        throw ArgumentError(m_name + " has no node \"" + std::string(path) + "\"");
    node->Set(attribute, std::move(value));
    std::vector<std::string> problems;
    auto changed = std::make_shared<const Template>(m_name, std::move(draft), problems);
    for (const std::string& problem : problems)
        console::Error(problem);
    return changed;
}

bool Template::Carries(const std::type_info& type) const
{
    return std::ranges::any_of(m_nodes, [&](const Node& node) {
        return std::ranges::any_of(node.parts, [&](const Part& part) { return part.type->IsA(type); });
    });
}

TemplatePointer FieldKind<TemplatePointer>::Read(const FieldSource& source)
{
    // A shipped template was not checked against the allow-list, so a download can only name its own.
    const auto* bundle = content::OpenBundle::Current();
    if (auto found = bundle ? bundle->View(source.text) : Template::Find(source.text))
        return found;
    throw Error("no template \"" + source.text + "\"");
}

// --- copying

SceneObject* Template::Build(SceneObject* parent, bool active) const
{
    CopiedNodes copied;
    copied.reserve(m_nodes.size());
    for (const Node& node : m_nodes) {
        // Only the root is affected by the active argument. The nodes below keep their own
        // setting, so showing the root later shows the tree as it was written.
        std::unique_ptr<SceneObject> object(
            new SceneObject(node.name, node.active && (active || !copied.empty())));
        // The parent comes earlier in the list, so its copy already exists.
        object->m_parent = copied.empty() ? parent : copied[size_t(node.parent)];
        // Only a root without a parent stores a scene.
        object->m_scene = object->m_parent ? nullptr : &ActiveScene();
        object->m_place = node.placement;
        object->m_components.reserve(node.parts.size());
        // Components are added in the order of the parts, so the index k means the same in both
        // lists. The passes below rely on this.
        for (const Part& part : node.parts)
            object->AddSilently(*part.type)->m_enabled = part.enabled;
        // The plain pointer is noted before the next line gives the object away to its siblings'
        // list.
        copied.push_back(object.get());
        object->OwnSiblings().push_back(std::move(object));
    }
    // Fields may refer to nodes later in the list, so they are set only when all objects and
    // components exist.
    for (size_t i = 0; i < m_nodes.size(); ++i) {
        for (size_t k = 0; k < m_nodes[i].parts.size(); ++k) {
            Component* component = copied[i]->m_components[k].get();
            for (const FieldValue& value : m_nodes[i].parts[k].fields)
                Guarded(&typeid(*component), "field", [&] { value.Apply(component, copied); });
        }
    }
    const auto part = [&](int node, int index) {
        return copied[size_t(node)]->m_components[size_t(index)].get();
    };
    for (const Link& link : m_links) {
        // The argument is copied because the template is used again. A node argument becomes the
        // copy made in this run.
        Argument argument = link.argument;
        if (link.argumentNode >= 0)
            argument = Ref<SceneObject>(copied[size_t(link.argumentNode)]);
        Component* target = link.outerClass ? nullptr : part(link.targetNode, link.targetComponent);
        Binding{link.event, target, link.operation, std::move(argument), link.outerClass}.Connect(
            *part(link.node, link.component));
    }
    // There is always a root, since the first node passes both limits in AddNode.
    return copied.front();
}

Ref<SceneObject> Template::Make(SceneObject* parent) const
{
    // The tree is complete, with fields and links, before its life begins, and the parent hears of
    // the new child last.
    SceneObject* made = Build(parent, true);
    SceneObject::BeginLife(*made);
    if (parent)
        parent->ChildChanged();
    return made;
}

Ref<SceneObject> Template::MakeHidden(SceneObject* parent) const
{
    // The root starts inactive, whatever the view says. The parent's ChildChanged is not called
    // here.
    SceneObject* made = Build(parent, false);
    SceneObject::BeginLife(*made);
    return made;
}

// Copies a live tree, and maps each original to its copy.
class TreeCopy final : public LiveCopy {
public:
    Ref<SceneObject> Make(const SceneObject& original, SceneObject* parent)
    {
        // The whole tree is copied first, which fills both maps. Only then can a field or binding
        // that refers to a later object be led to its copy.
        SceneObject* made = CopyObject(original, parent);
        for (const auto& [from, to] : m_components) {
            CopyRecord(from->Class().AllMembers(), from, to, *this);
            for (Binding binding : from->Bindings()) {
                // A target inside the copied tree is replaced by its copy, and one outside stays
                // the same. Object arguments are treated alike, so a copied button works on its
                // own panel and still calls a shared controller.
                binding.target = Of(binding.target.Get());
                if (auto* object = std::get_if<Ref<SceneObject>>(&binding.argument))
                    *object = Of(object->Get());
                binding.Connect(*to);
            }
        }
        SceneObject::BeginLife(*made);
        if (parent)
            parent->ChildChanged();
        return made;
    }

    SceneObject* Of(SceneObject* original) const override
    {
        // What was not copied comes back unchanged, which includes null.
        const auto found = m_objects.find(original);
        return found == m_objects.end() ? original : found->second;
    }
    Component* Of(Component* original) const override
    {
        const auto found =
            std::ranges::find(m_components, original, &std::pair<Component*, Component*>::first);
        return found == m_components.end() ? original : found->second;
    }

private:
    // Copies names, placement, components and children, but no fields or bindings yet. The new
    // object goes to the end of its siblings.
    SceneObject* CopyObject(const SceneObject& original, SceneObject* parent)
    {
        std::unique_ptr<SceneObject> object(new SceneObject(original.m_name, original.m_active));
        SceneObject* made = object.get();
        made->m_parent = parent;
        made->m_scene = parent ? nullptr : &ActiveScene();
        made->m_place = original.m_place;
        // Ownership passes to the list here, so the rest of the method uses the plain pointer.
        made->OwnSiblings().push_back(std::move(object));
        m_objects[&original] = made;
        for (const auto& component : original.m_components) {
            Component* copy = made->AddSilently(component->Class());
            copy->m_enabled = component->m_enabled;
            m_components.emplace_back(component.get(), copy);
        }
        for (const auto& child : original.m_children)
            CopyObject(*child, made);
        return made;
    }

    std::map<const SceneObject*, SceneObject*> m_objects;
    // In the order of copying, which is also the order in which Make fills in the fields.
    std::vector<std::pair<Component*, Component*>> m_components;
};

Ref<SceneObject> Copy(const SceneObject& original, SceneObject* parent)
{
    // Each call has its own TreeCopy, so the maps never mix the originals of two copies.
    return TreeCopy().Make(original, parent);
}

}
