#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Ref.h"
#include "engine/scene/Matrix.h"

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

class Component;
class RoutineFrame;
class Scene;
struct ClassInfo;

// What an object keeps when it moves to another parent.
enum class Keep {
    Place,   // its position, rotation and scale on the screen
    Local,   // its local values
    Nothing, // position 0, no rotation, scale 1
};

enum class Edge { Left, Right, Top, Bottom };

// How a rectangle is anchored in that of its parent.
struct Placement {
    Vector2 anchorMin{0.5f, 0.5f};
    Vector2 anchorMax{0.5f, 0.5f};
    Vector2 pivot{0.5f, 0.5f};
    Vector2 anchored; // from the anchors to the pivot
    Vector2 size;     // beyond the distance of the anchors
    float z = 0;
    Vector3 rotation;
    Vector3 scale{1, 1, 1};
    Vector2 defaultSize;   // the default of the template's tag; 0 on an axis without one
    Vector2 automaticSize; // the last size that came from a default or a layout group
};

// A node of the scene tree. Siblings are drawn in order, and the engine never changes their order or their
// names by itself. Every object has a rectangle that is anchored in that of its parent. A root is anchored
// in the screen, whose origin is the centre, with y up.
class SceneObject final : public Owner {
public:
    // Creates an object without components. Add them, or use a Template.
    static Ref<SceneObject> Make(std::string name, SceneObject* parent = nullptr, bool active = true);
    static Ref<SceneObject> Make(std::string name, const Ref<SceneObject>& parent, bool active = true)
    {
        return Make(std::move(name), parent.Get(), active);
    }
    ~SceneObject() override;

    // --- lifetime
    void Destroy();
    bool IsActive() const { return m_active; } // its own flag
    bool IsShown() const { return m_shown; }   // it and all its ancestors are active
    void SetActive(bool active);
    // Kept objects stay when scenes change; only roots can be kept.
    void KeepAcrossScenes();
    Scene* InScene() const;

    // --- tree
    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    Ref<SceneObject> Parent() const { return m_parent; }
    Ref<SceneObject> Root();
    void SetParent(SceneObject* parent, Keep keep = Keep::Place);
    void SetParent(const Ref<SceneObject>& parent, Keep keep = Keep::Place) { SetParent(parent.Get(), keep); }
    bool IsBelow(const SceneObject* ancestor) const; // true for the object itself too
    std::vector<Ref<SceneObject>> Children() const;  // a copy, which is safe while children change
    int ChildCount() const { return int(m_children.size()); }
    Ref<SceneObject> Child(int index) const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetFirstSibling() { SetSiblingIndex(0); }
    void SetLastSibling();
    // Finds a descendant by a path such as "Panel/Close". Each name selects the first child with that name.
    Ref<SceneObject> Find(std::string_view path) const;
    // Returns the component of the object at the path, or null.
    template <class T>
    Ref<T> Find(std::string_view path) const
    {
        const auto object = Find(path);
        if constexpr (std::is_same_v<T, SceneObject>)
            return object;
        else
            return object ? object->Get<T>() : nullptr;
    }
    // Like Find, but throws an Error that names the path and the type when there is no match.
    template <class T = SceneObject>
    Ref<T> Need(std::string_view path) const
    {
        auto found = Find<T>(path);
        if (!found)
            ThrowMissing(path, typeid(T));
        return found;
    }

    // --- components
    template <class T>
    Ref<T> Add()
    {
        return static_cast<T*>(Add(T::StaticClass()));
    }
    Component* Add(const ClassInfo& type);

    // T may be any base class or interface.
    template <class T>
    Ref<T> Get() const
    {
        for (const auto& component : m_components)
            if (auto* found = Cast<T>(component.get()))
                return found;
        return {};
    }
    template <class T>
    std::vector<Ref<T>> GetAll() const
    {
        std::vector<Ref<T>> found;
        for (const auto& component : m_components)
            if (auto* match = Cast<T>(component.get()))
                found.push_back(match);
        return found;
    }
    // Searches this object and then its descendants, depth first.
    template <class T>
    Ref<T> GetBelow(bool hiddenToo = false) const
    {
        if (!m_shown && !hiddenToo)
            return {};
        if (auto found = Get<T>())
            return found;
        for (const auto& child : m_children)
            if (auto found = child->GetBelow<T>(hiddenToo))
                return found;
        return {};
    }
    template <class T>
    std::vector<Ref<T>> GetAllBelow(bool hiddenToo = false) const
    {
        std::vector<Ref<T>> found;
        CollectBelow(found, hiddenToo);
        return found;
    }
    // Searches this object and then its ancestors.
    template <class T>
    Ref<T> GetAbove() const
    {
        for (const SceneObject* object = this; object; object = object->m_parent)
            if (auto found = object->Get<T>())
                return found;
        return {};
    }

    // --- rectangle: read and written at once, before any layout or drawing
    Vector2 AnchorMin() const { return m_place.anchorMin; }
    Vector2 AnchorMax() const { return m_place.anchorMax; }
    Vector2 Pivot() const { return m_place.pivot; }
    Vector2 AnchoredPosition() const { return m_place.anchored; }
    Vector2 SizeDelta() const { return m_place.size; }
    // The corners' distances from the anchors: the lower left one, and the upper right one.
    Vector2 OffsetMin() const { return m_place.anchored - m_place.size * m_place.pivot; }
    Vector2 OffsetMax() const { return OffsetMin() + m_place.size; }
    void SetAnchors(Vector2 minimum, Vector2 maximum);
    void SetPivot(Vector2 pivot);
    void SetAnchoredPosition(Vector2 position);
    void SetSizeDelta(Vector2 size);
    void SetOffsetMin(Vector2 offset);
    void SetOffsetMax(Vector2 offset);

    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    Rect Rectangle() const; // around its own pivot
    // These keep the current anchors.
    void SetWidth(float width);
    void SetHeight(float height);
    void SetSize(Vector2 size);
    void SetInset(Edge edge, float inset, float size);

    // --- position, rotation in degrees and scale; negative z is nearer to the viewer
    Vector3 LocalPosition() const;
    Vector3 LocalRotation() const { return m_place.rotation; }
    Vector3 LocalScale() const { return m_place.scale; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Vector3 degrees);
    void SetLocalScale(Vector3 scale);
    void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }
    Vector3 Position() const { return WorldMatrix().place; }
    Vector3 Rotation() const { return WorldMatrix().Degrees(); }
    Vector3 Scale() const { return WorldMatrix().Scale(); }
    void SetPosition(Vector3 position);
    void SetRotation(Vector3 degrees);
    const Matrix& WorldMatrix() const;
    Vector3 ToWorld(Vector3 local) const { return WorldMatrix() * local; }
    Vector3 ToLocal(Vector3 world) const { return WorldMatrix().Inverse() * world; }

    // --- for the engine's modules
    const std::vector<std::unique_ptr<SceneObject>>& ChildList() const { return m_children; }
    const std::vector<std::unique_ptr<Component>>& ComponentList() const { return m_components; }
    // Increases whenever a child is added, removed, shown, hidden, resized or reordered.
    uint32_t ChildrenVersion() const { return m_childrenVersion; }
    void MarkChanged() const; // the frame has to be drawn again
    void ScreenResized() const { MarkResized(); }
    // Layout groups use these to tell a size that was given from one that they may replace.
    Vector2 DefaultSize() const { return m_place.defaultSize; }
    Vector2 AutomaticSize() const { return m_place.automaticSize; }
    void SetAutomaticSize(Vector2 size) { m_place.automaticSize = size; }

private:
    friend class Component;
    friend class RoutineFrame;
    friend class Scene;
    friend class Template;
    friend class TreeCopy;
    friend class World;

    SceneObject(std::string name, bool active);

    [[noreturn]] void ThrowMissing(std::string_view path, const std::type_info& type) const;

    template <class T>
    static T* Cast(Component* component);
    template <class T>
    void CollectBelow(std::vector<Ref<T>>& found, bool hiddenToo) const
    {
        if (!m_shown && !hiddenToo)
            return;
        for (const auto& component : m_components)
            if (auto* match = Cast<T>(component.get()))
                found.push_back(match);
        for (const auto& child : m_children)
            child->CollectBelow(found, hiddenToo);
    }

    using Siblings = std::vector<std::unique_ptr<SceneObject>>;
    Siblings& OwnSiblings() const;
    std::unique_ptr<SceneObject> Detach();
    void Move(Siblings& siblings, SceneObject* parent, Scene* scene);

    Component* AddSilently(const ClassInfo& type);
    static void BeginLife(SceneObject& root); // runs the hooks of a newly created tree
    void FindShown();
    void RaiseFieldsSet();
    void RaiseCreated();
    void MakeReady();
    void UpdateShown();
    void Hide();
    void MarkDying();
    void RaiseDestroyed();
    void EndAll();
    void StopRoutines(const Component* only = nullptr);

    void MarkMoved() const;
    void MarkResized() const;
    void ChildChanged();
    void SetWorldMatrix(const Matrix& world);

    std::string m_name;
    SceneObject* m_parent = nullptr;
    Scene* m_scene = nullptr; // of a root
    Siblings m_children;
    std::vector<std::unique_ptr<Component>> m_components;
    std::vector<RoutineFrame*> m_routines;
    uint32_t m_childrenVersion = 0;
    bool m_active;
    bool m_shown = false;
    bool m_dying = false;
    mutable bool m_worldKnown = false;
    mutable bool m_sizeKnown = false;

    Placement m_place;
    mutable Vector2 m_size;
    mutable Matrix m_world;
};

// Does nothing for null or for an object that is already being destroyed.
void Destroy(const Ref<SceneObject>& object);
void Destroy(const Ref<Component>& component);

// These cover all loaded scenes, including the kept objects.
std::vector<Ref<SceneObject>> AllRoots();
template <class T>
std::vector<Ref<T>> FindAll(bool hiddenToo = false)
{
    std::vector<Ref<T>> found;
    for (const auto& root : AllRoots())
        for (auto& match : root->template GetAllBelow<T>(hiddenToo))
            found.push_back(std::move(match));
    return found;
}
template <class T>
Ref<T> FindFirst(bool hiddenToo = false)
{
    for (const auto& root : AllRoots())
        if (auto found = root->template GetBelow<T>(hiddenToo))
            return found;
    return {};
}

}

#include "engine/scene/Component.h"
