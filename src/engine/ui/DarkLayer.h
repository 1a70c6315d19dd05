#pragma once

#include "engine/ui/Graphic.h"

namespace engine::ui {

// Darkens its rectangle, except for a soft-edged hole around another object. Tutorials use it as a spotlight.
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
