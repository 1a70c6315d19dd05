/*
 * Runs the life of the scene tree: it creates, shows, hides, moves and destroys objects and calls
 * the hooks of their components. An object in the tree is owned by one sibling list, its parent's
 * children or its scene's roots, and m_scene is set just for roots. A new tree passes through
 * BeginLife; later changes of the active flag or the parent go through UpdateShown and Hide. Hooks
 * may change the tree, so the loops that call them run over a Snapshot and read flags such as
 * m_shown again.
 */
#include "engine/scene/SceneObject.h"

#include "engine/core/Console.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/scene/Members.h"
#include "engine/scene/WorldParts.h"

#include <algorithm>

namespace engine {

namespace {

// A snapshot of a list, for iterating while hooks add, destroy and move its items. Destroyed items stay
// allocated until the end of the frame.
template <class T>
class Snapshot {
public:
    // Up to 8 items fit into m_few without an allocation. With 9, m_many is filled instead, and
    // begin() switches to it because it is no longer empty.
    explicit Snapshot(const std::vector<std::unique_ptr<T>>& items) : m_count(items.size())
    {
        if (m_count > std::size(m_few))
            m_many.resize(m_count);
        std::ranges::transform(items, begin(), [](const auto& item) { return item.get(); });
    }
    T** begin() { return m_many.empty() ? m_few : m_many.data(); }
    T** end() { return begin() + m_count; }

private:
    size_t m_count;
    T* m_few[8];
    std::vector<T*> m_many;
};

}

SceneObject::SceneObject(std::string name, bool active) : m_name(std::move(name)), m_active(active) {}
SceneObject::~SceneObject() = default;

Ref<SceneObject> SceneObject::Make(std::string name, SceneObject* parent, bool active)
{
    std::unique_ptr<SceneObject> object(new SceneObject(std::move(name), active));
    SceneObject* made = object.get();
    made->m_parent = parent;
    made->m_scene = parent ? nullptr : &ActiveScene();
    made->OwnSiblings().push_back(std::move(object));
    made->FindShown();
    if (parent)
        parent->ChildChanged();
    return made;
}

// --- lifetime

void SceneObject::BeginLife(SceneObject& root)
{
    // Each step walks the whole tree before the next begins, so an OnCreated hook finds that
    // OnFieldsSet has already run in the objects below it too.
    root.FindShown();
    root.RaiseFieldsSet();
    root.RaiseCreated();
    root.MakeReady();
}

// Sets the flags without telling any component, unlike UpdateShown. An active child of an inactive
// root gets false.
void SceneObject::FindShown()
{
    m_shown = m_active && (!m_parent || m_parent->m_shown);
    for (const auto& child : m_children)
        child->FindShown();
}

void SceneObject::RaiseFieldsSet()
{
    for (Component* component : Snapshot(m_components)) {
        Guarded(&typeid(*component), "OnFieldsSet", [&] { component->OnFieldsSet(); });
        if (const auto claim = component->Class().claimInstance)
            claim(*component);
    }
    for (SceneObject* child : Snapshot(m_children))
        child->RaiseFieldsSet();
}

void SceneObject::RaiseCreated()
{
    for (Component* component : Snapshot(m_components)) {
        // A component that a hook added through Add has had its OnCreated call already.
        if (component->m_dying || component->m_created)
            continue;
        // Set before the hook, so that if OnCreated destroys the object, RaiseDestroyed still
        // calls OnDestroyed.
        component->m_created = true;
        Guarded(&typeid(*component), "OnCreated", [&] { component->OnCreated(); });
    }
    for (SceneObject* child : Snapshot(m_children))
        if (!child->m_dying)
            child->RaiseCreated();
}

void SceneObject::MakeReady()
{
    for (Component* component : Snapshot(m_components)) {
        component->m_ready = true;
        component->UpdateRunning(m_shown);
    }
    for (SceneObject* child : Snapshot(m_children))
        child->MakeReady();
}

void SceneObject::SetActive(bool active)
{
    if (m_active == active || m_dying)
        return;
    m_active = active;
    UpdateShown();
    if (m_parent)
        m_parent->ChildChanged();
}

void SceneObject::UpdateShown()
{
    const bool shown = m_active && (!m_parent || m_parent->m_shown);
    // When a parent is shown again, an inactive child computes false, which equals its old flag,
    // and the walk ends there.
    if (shown == m_shown)
        return;
    if (!shown)
        return Hide();
    m_shown = true;
    for (Component* component : Snapshot(m_components))
        component->UpdateRunning(m_shown);
    for (SceneObject* child : Snapshot(m_children))
        if (m_shown)
            child->UpdateShown();
}

// Components are told before the routines stop, and parents before children. The flag is passed
// instead of false because a hook may show the object again.
void SceneObject::Hide()
{
    m_shown = false;
    for (Component* component : Snapshot(m_components))
        component->UpdateRunning(m_shown);
    StopRoutines();
    for (SceneObject* child : Snapshot(m_children))
        if (child->m_shown && !m_shown)
            child->Hide();
}

void SceneObject::StopRoutines(const Component* only)
{
    // The shared pointers keep the frames alive, and the separate list allows m_routines to change
    // while they are stopped.
    std::vector<RoutineFramePointer> routines;
    for (RoutineFrame* routine : m_routines)
        if (!only || routine->BelongsTo(*only))
            routines.push_back(routine->shared_from_this());
    for (const auto& routine : routines)
        routine->Stop();
}

void SceneObject::Destroy()
{
    if (m_dying)
        return;
    // With the whole tree marked first, calls of Destroy, SetActive or SetParent on its objects
    // from the hooks below return at once.
    MarkDying();
    if (m_shown)
        Hide();
    RaiseDestroyed();
    EndAll();
    SceneObject* parent = m_parent;
    // An object may be destroyed from one of its own hooks, so deadObjects takes it over instead
    // of deleting it here. Its children stay attached to it.
    World::Current().GetParts().deadObjects.push_back(Detach());
    if (parent)
        parent->ChildChanged();
}

void SceneObject::MarkDying()
{
    m_dying = true;
    for (const auto& component : m_components)
        component->m_dying = true;
    for (const auto& child : m_children)
        child->MarkDying();
}

void SceneObject::RaiseDestroyed()
{
    // Clearing the flag in the same step prevents a second OnDestroyed call, and components that
    // never reached OnCreated get none.
    for (Component* component : Snapshot(m_components))
        if (std::exchange(component->m_created, false))
            Guarded(&typeid(*component), "OnDestroyed", [&] { component->OnDestroyed(); });
    for (SceneObject* child : Snapshot(m_children))
        child->RaiseDestroyed();
}

void SceneObject::EndAll()
{
    // Needed even after Hide: an OnDestroyed hook may have begun a routine, and Destroy skips Hide
    // for a hidden object.
    StopRoutines();
    EndLife();
    for (const auto& component : m_components)
        component->EndLife();
    for (const auto& child : m_children)
        child->EndAll();
}

void SceneObject::KeepAcrossScenes()
{
    if (m_parent)
        throw ArgumentError("only a root object can be kept across scenes");
    Move(KeptScene().m_roots, nullptr, &KeptScene());
    MarkChanged();
}

Scene* SceneObject::InScene() const
{
    const SceneObject* root = this;
    while (root->m_parent)
        root = root->m_parent;
    return root->m_scene;
}

void Destroy(const Ref<SceneObject>& object)
{
    if (object)
        object->Destroy();
}

void Destroy(const Ref<Component>& component)
{
    if (component)
        component->Destroy();
}

// --- tree

SceneObject::Siblings& SceneObject::OwnSiblings() const
{
    return m_parent ? m_parent->m_children : m_scene->m_roots;
}

std::unique_ptr<SceneObject> SceneObject::Detach()
{
    auto& siblings = OwnSiblings();
    const auto place = std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get);
    auto object = std::move(*place);
    siblings.erase(place);
    return object;
}

void SceneObject::Move(Siblings& siblings, SceneObject* parent, Scene* scene)
{
    // Detach finds the list through m_parent and m_scene, so it must run before they change.
    auto object = Detach();
    m_parent = parent;
    m_scene = scene;
    siblings.push_back(std::move(object));
}

Ref<SceneObject> SceneObject::Root()
{
    SceneObject* root = this;
    while (root->m_parent)
        root = root->m_parent;
    return root;
}

bool SceneObject::IsBelow(const SceneObject* ancestor) const
{
    const SceneObject* object = this;
    while (object && object != ancestor)
        object = object->m_parent;
    return object;
}

void SceneObject::SetParent(SceneObject* parent, Keep keep)
{
    if (m_dying || parent == m_parent)
        return;
    // IsBelow is also true for the object itself, so this rules out every cycle.
    if (parent && (parent->IsBelow(this) || parent->m_dying))
        throw ArgumentError("\"" + m_name + "\" cannot move below \"" + parent->m_name + "\"");

    // Both values depend on the parent and must be read before the move. The matrix is copied
    // because WorldMatrix returns a reference.
    const Matrix world = WorldMatrix();
    const Vector2 size = Size();
    SceneObject* before = m_parent;
    // An object that loses its parent goes to the active scene, even if its old root was in
    // another one.
    Scene* scene = parent ? nullptr : &ActiveScene();
    Move(parent ? parent->m_children : scene->m_roots, parent, scene);
    MarkResized();
    if (keep == Keep::Place) {
        SetSize(size);
        SetWorldMatrix(world);
    } else if (keep == Keep::Nothing) {
        SetLocalPosition({});
        SetLocalRotation({});
        SetLocalScale(1);
    }
    if (before)
        before->ChildChanged();
    if (parent)
        parent->ChildChanged();
    UpdateShown();
}

std::vector<Ref<SceneObject>> SceneObject::Children() const
{
    std::vector<Ref<SceneObject>> children;
    children.reserve(m_children.size());
    for (const auto& child : m_children)
        children.push_back(child.get());
    return children;
}

Ref<SceneObject> SceneObject::Child(int index) const
{
    return index >= 0 && index < ChildCount() ? m_children[size_t(index)].get() : nullptr;
}

int SceneObject::SiblingIndex() const
{
    const auto& siblings = OwnSiblings();
    return int(std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index)
{
    auto& siblings = OwnSiblings();
    const int now = SiblingIndex();
    index = std::clamp(index, 0, int(siblings.size()) - 1);
    if (now == index)
        return;
    // Only the range between both places is rotated, by one step. In A B C D, moving A to 2 gives
    // B C A D, and moving D to 1 gives A D B C.
    const auto first = siblings.begin() + std::min(now, index);
    const auto last = siblings.begin() + std::max(now, index) + 1;
    std::rotate(first, now < index ? first + 1 : last - 1, last);
    if (m_parent)
        m_parent->ChildChanged();
    else
        MarkChanged();
}

void SceneObject::SetLastSibling()
{
    SetSiblingIndex(int(OwnSiblings().size()) - 1);
}

// For "Panel/Close", the first round takes 5 characters as the name and removes 6; the second
// finds no slash and takes the rest. An empty path gives the object itself. There is no
// backtracking: if the first "Panel" lacks "Close", a second one is not tried.
Ref<SceneObject> SceneObject::Find(std::string_view path) const
{
    const SceneObject* object = this;
    while (object && !path.empty()) {
        const size_t end = std::min(path.find('/'), path.size());
        const std::string_view name = path.substr(0, end);
        const auto found = std::ranges::find(
            object->m_children, name, [](const auto& child) -> std::string_view { return child->m_name; });
        object = found == object->m_children.end() ? nullptr : found->get();
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return const_cast<SceneObject*>(object);
}

void SceneObject::ThrowMissing(std::string_view path, const std::type_info& type) const
{
    throw Error("\"" + m_name + "\" has no " + std::string(ShortName(FullName(type))) + " at \"" +
                std::string(path) + "\"");
}

// --- components

Component* SceneObject::AddSilently(const ClassInfo& type)
{
    if (!type.make)
        throw ArgumentError(type.fullName + " is abstract");
    auto component = type.make();
    component->m_object = this;
    component->m_serial = ++World::Current().GetParts().componentsMade;
    return m_components.emplace_back(std::move(component)).get();
}

// Takes one component through the steps that BeginLife runs for a tree. OnFieldsSet may already
// destroy it, and then OnCreated is left out.
Component* SceneObject::Add(const ClassInfo& type)
{
    Component* component = AddSilently(type);
    Guarded(&typeid(*component), "OnFieldsSet", [&] { component->OnFieldsSet(); });
    if (type.claimInstance)
        type.claimInstance(*component);
    if (!component->m_dying) {
        component->m_created = true;
        Guarded(&typeid(*component), "OnCreated", [&] { component->OnCreated(); });
    }
    component->m_ready = true;
    component->UpdateRunning(m_shown);
    return component;
}

void SceneObject::ChildChanged()
{
    ++m_childrenVersion;
    MarkChanged();
}

// A hidden object asks for no drawing. An object that was just hidden or destroyed therefore
// relies on its parent's ChildChanged to ask.
void SceneObject::MarkChanged() const
{
    if (m_shown)
        World::Current().MarkChanged();
}

}
