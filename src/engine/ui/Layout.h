#pragma once

#include "engine/scene/Component.h"

#include <cstdint>

namespace engine {
class World;
}

namespace engine::ui {

// Base of groups that place their children, and of what fits an object to its contents. Each works
// only after something it depends on has changed: what code has moved by hand stays there.
class Layout : public Component {
public:
    // Once a frame, before drawing.
    static void AddTo(World& world);
    // At once, for an object with all below and the groups above that it may stretch.
    static void Update(SceneObject& object);
    // To be told when an object wants another size than before.
    static void PreferredSizeChanged(SceneObject& object);

protected:
    virtual void Arrange() = 0;
    // Whether the sizes that its children ask for matter.
    virtual bool HeedsPreferred() const = 0;
    void MarkChanged() { m_changed = true; }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool IsDue() const;
    static void Run(std::vector<Layout*> layouts);

    bool m_changed = true;
    uint32_t m_childrenVersion = 0;
    Vector2 m_size;
};

}
