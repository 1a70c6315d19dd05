#pragma once

#include "engine/scene/Component.h"

namespace common {

// Gives a background the size that covers a screen of a usual shape.
class ImageStreacherUtil final : public Component {
    COMPONENT(ImageStreacherUtil)

protected:
    void OnCreated() override;
};

}
