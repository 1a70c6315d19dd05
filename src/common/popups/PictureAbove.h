#pragma once

#include "engine/ui/Layout.h"

namespace common {

// Stands on a panel's text and shows a picture in the room that a short one leaves above it. A longer one
// has the panel to itself.
class PictureAbove final : public ui::Layout {
    COMPONENT(PictureAbove)

private:
    void Arrange() override;
    bool Heeds(const SceneObject& object) const override { return Object() == &object; }

    Ref<SceneObject> m_picture; // a child of the text
};

}
