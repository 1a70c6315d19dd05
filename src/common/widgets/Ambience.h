#pragma once

#include "common/services/SoundsController.h"

namespace common {

// Loops a sound while it is shown, such as the fire beside an album.
class Ambience final : public Component {
    COMPONENT(Ambience)

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    SoundsController::ClipPointer m_clip;
};

}
