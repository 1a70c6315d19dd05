#pragma once

#include "engine/ui/Layout.h"

namespace common {

// A component on a panel's text that shows an illustration in the space above a short text. For a long text
// the illustration is hidden.
class ImageAbove final : public ui::Layout {
    COMPONENT(ImageAbove)

private:
    void Arrange() override;
    bool Heeds(const SceneObject& object) const override { return Object() == &object; }

    Ref<SceneObject> m_image; // a child of the text
};

}
