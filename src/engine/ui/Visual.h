#pragma once

#include "engine/scene/Component.h"

namespace engine::ui {

class Graphic;
class Mask;

// Layers are drawn in this order, regardless of the scene tree.
enum class Layer { Default, AboveAll, Rewards };

// The elements of one group are drawn together. Groups are sorted by layer, then by order.
struct GroupOrder {
    Layer layer = Layer::Default;
    int order = 0;

    friend auto operator<=>(const GroupOrder&, const GroupOrder&) = default;
};

// The state that an object inherits from its ancestors while the tree is walked in drawing order.
struct Surroundings {
    bool inCanvas = false;
    GroupOrder order;
    int group = -1; // receives the elements; -1 where a canvas starts a new one
    float alpha = 1;
    Colour tint;
    bool grey = false;
    bool beginsSortingGroup = false; // not inherited
    bool testsHits = true;           // of the nearest canvas
    bool takesInput = true;          // of the canvas groups
    int mask = -1;                   // the innermost
    const Mask* ownMask = nullptr;   // applies only to the children
};

// The base of all components that affect drawing and hit tests.
class Visual : public Component {
public:
    Visual* AsVisual() final { return this; }
    virtual Graphic* AsGraphic() { return nullptr; }
    // Modifies the state that its object and all descendants inherit.
    virtual void Surround(Surroundings&) const {}
};

}
