#pragma once

#include "engine/scene/Component.h"

namespace engine::ui {

class Graphic;
class Mask;

// Drawn one above the other, whatever their trees say.
enum class Layer { Default, Above_all, Rewards };

// Elements of one group are drawn together. Groups lie one above the other by layer, then by order.
struct GroupOrder {
    Layer layer = Layer::Default;
    int order = 0;

    friend auto operator<=>(const GroupOrder&, const GroupOrder&) = default;
};

// What holds for an object from everything above it, while the tree is walked in drawing order.
struct Surroundings {
    bool inCanvas = false;
    GroupOrder order;
    int group = -1; // where the elements go; none yet where a canvas begins one
    float alpha = 1;
    Colour tint;
    bool grey = false;
    bool beginsSortingGroup = false; // at this object alone
    bool testsHits = true;           // of the nearest canvas
    bool takesInput = true;          // of the canvas groups
    int mask = -1;                   // the innermost
    const Mask* ownMask = nullptr;   // for the children alone
};

// The base of all components that affect drawing and hit tests.
class Visual : public Component {
public:
    Visual* AsVisual() final { return this; }
    virtual Graphic* AsGraphic() { return nullptr; }
    // Changes what holds for its object and all below.
    virtual void Surround(Surroundings&) const {}
};

}
