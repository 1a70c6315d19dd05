#pragma once

#include "engine/scene/Component.h"

namespace common {

// Sizes a background so that it covers a screen with a common aspect ratio.
class ImageStretcherUtil final : public Component {
    COMPONENT(ImageStretcherUtil)

protected:
    void OnCreated() override;
};

}
