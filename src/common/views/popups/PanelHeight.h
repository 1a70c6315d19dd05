#pragma once

#include "engine/ui/Layout.h"

namespace engine::ui {
class LabelBase;
}

namespace common::views::popups {

// Makes a panel taller where its text needs more room than the template leaves it, as far as the screen
// allows. The text is a child that stretches with the panel, and shrinks in the end.
class PanelHeight final : public engine::ui::Layout {
    COMPONENT(PanelHeight)

protected:
    void OnFieldsSet() override;

private:
    void Arrange() override;
    bool Heeds(const engine::SceneObject& object) const override;

    engine::Ref<engine::ui::LabelBase> m_text;
    float m_height = 0; // as the template has it
    float m_room = 0;   // for the text in it
};

}
