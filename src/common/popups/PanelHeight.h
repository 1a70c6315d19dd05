#pragma once

#include "engine/ui/Layout.h"

namespace engine::ui {
class LabelBase;
}

namespace common {

// Makes a panel taller where its text needs more room than the template leaves it, as far as the screen
// allows. The text is a child that stretches with the panel, and shrinks in the end.
class PanelHeight final : public ui::Layout {
    COMPONENT(PanelHeight)

protected:
    void OnFieldsSet() override;

private:
    void Arrange() override;
    bool Heeds(const SceneObject& object) const override;

    Ref<ui::LabelBase> m_text;
    float m_height = 0; // as the template has it
    float m_room = 0;   // for the text in it
};

}
