#pragma once

#include "engine/ui/Layout.h"

namespace engine::ui {
class LabelBase;
}

namespace common {

// Makes a panel taller if its text needs more space than the template gives it, as far as the screen allows.
// The text is a child that stretches with the panel, and shrinks if it still does not fit.
class PanelHeight final : public ui::Layout {
    COMPONENT(PanelHeight)

protected:
    void OnFieldsSet() override;

private:
    void Arrange() override;
    bool Heeds(const SceneObject& object) const override;

    Ref<ui::LabelBase> m_text;
    float m_height = 0; // the template's height
    float m_room = 0;   // the template's space for the text
};

}
