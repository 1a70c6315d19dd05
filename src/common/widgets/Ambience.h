#pragma once

#include "common/services/SoundsController.h"

namespace common {

// Loops a sound while it is shown, such as the fire beside an album. It takes none of the effects' sources.
class Ambience final : public Component {
    COMPONENT(Ambience)

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    SoundsController::ClipPointer m_clip;
    SoundsController::Source m_source;
};

}
