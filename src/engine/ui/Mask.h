#pragma once

#include "engine/ui/Visual.h"

namespace engine::ui {

// Clips the children of its object to the object's rectangle, which may have round corners, for drawing
// and for hit tests. A mask with soft edges clips only the drawing.
class Mask final : public Visual {
    COMPONENT(Mask)

public:
    Vector2 Softness() const { return m_softness; }
    // Returns the radius of the corners when the object covers these bounds on the screen.
    float RadiusIn(const Rect& bounds) const;

    void Surround(Surroundings& around) const override { around.ownMask = this; }

private:
    Vector2 m_softness; // how far the edges fade, in units
    float m_radius = 0;
    bool m_round = false; // the largest radius that fits: a square becomes a circle
};

}
