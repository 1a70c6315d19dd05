#pragma once

#include "engine/scene/Component.h"

namespace common::views {

// Gives a background the size that covers a screen of a usual shape.
class ImageStreacherUtil final : public engine::Component {
    COMPONENT(ImageStreacherUtil)

protected:
    void OnCreated() override;
};

}
