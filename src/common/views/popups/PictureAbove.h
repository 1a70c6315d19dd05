#pragma once

#include "engine/ui/Layout.h"

namespace common::views::popups {

// Stands on a panel's text and shows a picture in the room that a short one leaves above it. A longer one
// has the panel to itself.
class PictureAbove final : public engine::ui::Layout {
    COMPONENT(PictureAbove)

private:
    void Arrange() override;
    bool Heeds(const engine::SceneObject& object) const override { return Object() == &object; }

    engine::Ref<engine::SceneObject> m_picture; // a child of the text
};

}
