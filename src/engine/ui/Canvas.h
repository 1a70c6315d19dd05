#pragma once

#include "engine/core/Enum.h"
#include "engine/ui/Visual.h"

namespace engine::ui {

ENUM_NAMES(Layer, Default, AboveAll, Rewards)

// Draws everything below it as one group. Groups are sorted over the whole screen by layer and order. A
// nested canvas forms its own group only while its override is on.
class Canvas final : public Visual {
    COMPONENT(Canvas)

public:
    Layer GetLayer() const { return m_layer; }
    void SetLayer(Layer layer);
    int Order() const { return m_order; }
    void SetOrder(int order); // clamped to 16 bits
    bool Overrides() const { return m_override; }
    void SetOverrides(bool overrides);
    // If false, the graphics directly in this canvas are ignored by hit tests.
    void SetTestsHits(bool testsHits) { m_hits = testsHits; }

    void Surround(Surroundings& around) const override;

private:
    Layer m_layer = Layer::Default;
    int16_t m_order = 0;
    bool m_override = false;
    bool m_hits = true;
};

}
