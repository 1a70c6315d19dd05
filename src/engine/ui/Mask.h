#pragma once

#include "engine/ui/Visual.h"

namespace engine::ui {

// Cuts off what lies below its object but outside its rectangle, from the picture and from the
// pointer. One with soft edges cuts only the picture.
class Mask final : public Visual {
    COMPONENT(Mask)

public:
    Vector2 Softness() const { return m_softness; }
    void SetSoftness(Vector2 softness);

    void Surround(Surroundings& around) const override { around.ownMask = this; }

private:
    Vector2 m_softness; // how far the edges fade, in units
};

}
