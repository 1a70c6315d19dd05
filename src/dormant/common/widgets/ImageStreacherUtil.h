#pragma once

#include "engine/scene/Component.h"

namespace common {

// Sizes a background so that it covers a screen with a common aspect ratio.
class ImageStreacherUtil final : public Component {
    COMPONENT(ImageStreacherUtil)

protected:
    void OnCreated() override;
};

}
