#pragma once

#include "engine/ui/Graphic.h"

namespace engine::ui {

// Darkens its rectangle but for a hole with soft edges round another object: guides point with it.
class DarkLayer final : public Graphic {
    COMPONENT(DarkLayer)

public:
    DarkLayer() : Graphic(true) {}

    void SetHole(Ref<SceneObject> around); // null: no hole
    void SetPadding(float padding);

protected:
    void OnLateFrame() override;

private:
    void Draw(Sketch& sketch) const override;
    Colour DefaultColour() const override { return {0.1F, 0.07F, 0.04F, 0.8F}; }
    Rect HoleArea() const;

    Ref<SceneObject> m_hole;
    float m_padding = 0;
    float m_radius = 24;
    float m_softness = 24;
    mutable Rect m_drawnHole;
};

}
