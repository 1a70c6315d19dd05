#pragma once

#include "engine/scene/Component.h"

#include <cstdint>
#include <vector>

namespace engine::ui {

// The base of layout groups and of FitContents. A layout runs only after something that it depends on has
// changed, so a child that code has moved stays there until then.
class Layout : public Component {
    COMPONENT(Layout)

public:
    // Lays out an object and its descendants at once. Otherwise layouts run once per frame, before drawing.
    static void Update(SceneObject& object);
    // Call this when an object's preferred size has changed.
    static void PreferredSizeChanged(SceneObject& object);

protected:
    virtual void Arrange() = 0;
    // Returns whether this layout depends on the object's preferred size.
    virtual bool Heeds(const SceneObject& object) const = 0;
    void MarkChanged() { m_changed = true; }
    std::vector<SceneObject*> ShownChildren() const;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool IsDue() const;
    static void Run(const std::vector<Layout*>& layouts);

    bool m_changed = true;
    uint32_t m_childrenVersion = 0;
    Vector2 m_size;
};

}
