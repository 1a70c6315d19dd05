#pragma once

#include "engine/core/Enum.h"
#include "engine/ui/Visual.h"

namespace engine::ui {

ENUM_NAMES(Layer, Default, Above_all, Rewards)

// Everything below is drawn as one group, over the whole screen by layer and order. A canvas inside
// another does so only while its override is on.
class Canvas final : public Visual {
    COMPONENT(Canvas)

public:
    Layer GetLayer() const { return m_layer; }
    void SetLayer(Layer layer);
    int Order() const { return m_order; }
    void SetOrder(int order); // 16 bits, cut off at their ends
    bool Overrides() const { return m_override; }
    void SetOverrides(bool overrides);
    // Without it the pointer finds nothing that is directly in this canvas.
    bool TestsHits() const { return m_hits; }
    void SetTestsHits(bool testsHits) { m_hits = testsHits; }

    void Surround(Surroundings& around) const override;

private:
    Layer m_layer = Layer::Default;
    int16_t m_order = 0;
    bool m_override = false;
    bool m_hits = true;
};

}
