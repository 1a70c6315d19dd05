#pragma once

#include "engine/scene/Members.h"
#include "engine/scene/NodeDraft.h"

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

namespace data {
struct XmlNode;
}

// A tree of objects as data: parsed and checked once, copied often. docs/views.md tells how to
// write one.
class Template {
public:
    // Finds a shipped template by its path below the views folder, such as "table/Card". A missing one is
    // logged and null. Invalid parts of a template are logged and skipped.
    static std::shared_ptr<const Template> Find(std::string_view name);
    static Ref<SceneObject> Make(std::string_view name, SceneObject* parent = nullptr);
    static Ref<SceneObject> Make(std::string_view name, const Ref<SceneObject>& parent)
    {
        return Make(name, parent.Get());
    }
    // Returns the component on the root of the new tree. Throws if the template or the component is missing.
    template <class T>
    static Ref<T> Make(std::string_view name, const Ref<SceneObject>& parent = nullptr)
    {
        return Make(name, parent)->Need<T>("");
    }
    static std::vector<std::string> AllNames();
    static void ReleaseUnused();

    // Appends each error, with file and line, to `problems`.
    Template(std::string name, NodeDraft draft, std::vector<std::string>& problems);
    static NodeDraft ReadDraft(const data::XmlNode& element, std::vector<std::string>& problems);

    const std::string& Name() const { return m_name; }
    // Creates a copy and runs its creation hooks. Returns null if the copy destroys itself in one of them.
    Ref<SceneObject> Make(SceneObject* parent = nullptr) const;
    Ref<SceneObject> Make(const Ref<SceneObject>& parent) const { return Make(parent.Get()); }
    template <class T>
    Ref<T> Make(const Ref<SceneObject>& parent) const
    {
        return Make(parent)->Need<T>("");
    }
    Ref<SceneObject> MakeHidden(SceneObject* parent = nullptr) const; // to be filled before it is shown
    Ref<SceneObject> MakeHidden(const Ref<SceneObject>& parent) const { return MakeHidden(parent.Get()); }
    // Returns a template that differs in one attribute of one node: ("Panel/Title", "text", "Hello").
    std::shared_ptr<const Template> With(std::string_view path, std::string_view attribute,
                                         std::string value) const;

    // Whether a node of it has this component or interface.
    template <class T>
    bool Carries() const
    {
        return Carries(typeid(T));
    }
    bool Carries(const std::type_info& type) const;
    const NodeDraft& Draft() const { return m_draft; }

private:
    class Preparing;
    friend class Preparing;

    struct Part {
        const ClassInfo* type;
        bool enabled = true;
        std::vector<FieldValue> fields;
    };
    struct Link {
        int node; // of the component that raises the event
        int component;
        const EventInfo* event;
        int targetNode;
        int targetComponent;
        const OperationInfo* operation;
        Argument argument;
        int argumentNode = -1;                 // set when the argument is a node of the tree
        const ClassInfo* outerClass = nullptr; // set when the target lies above the template's root
    };
    struct Node {
        std::string name;
        int parent;
        bool active = true;
        Placement placement;
        std::vector<Part> parts;
    };

    SceneObject* Build(SceneObject* parent, bool active) const;

    std::string m_name;
    NodeDraft m_draft;
    std::vector<Node> m_nodes; // parents before children
    std::vector<Link> m_links;
};

using TemplatePointer = std::shared_ptr<const Template>;

// A field that holds a template names it by its path.
template <>
struct FieldKind<TemplatePointer> {
    static TemplatePointer Read(const FieldSource& source);
};

// Copies a live object and its descendants with their described fields, flags and template bindings.
// Handlers that code added are not copied.
Ref<SceneObject> Copy(const SceneObject& original, SceneObject* parent);
inline Ref<SceneObject> Copy(const SceneObject& original, const Ref<SceneObject>& parent)
{
    return Copy(original, parent.Get());
}
inline Ref<SceneObject> Copy(const SceneObject& original)
{
    return Copy(original, original.Parent().Get());
}

}
