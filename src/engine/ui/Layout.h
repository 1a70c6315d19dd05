#pragma once

#include "engine/scene/Component.h"

#include <cstdint>
#include <vector>

namespace engine::ui {

// Base of groups that place their children, and of what fits an object to its contents. Each works
// only after something it depends on has changed: what code has moved by hand stays there.
class Layout : public Component {
    COMPONENT(Layout)

public:
    // Groups are laid out once a frame, before drawing, or at once for an object and all below.
    static void Update(SceneObject& object);
    // To be told when an object wants another size than before.
    static void PreferredSizeChanged(SceneObject& object);

protected:
    virtual void Arrange() = 0;
    // Whether the size that this object asks for matters.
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
