#pragma once

#include "engine/ui/Receivers.h"
#include "features/framework/views/world/VirtualCamera.h"

namespace features::framework {

enum class AxisMovement { Both, Horizontal, Vertical };
ENUM_NAMES(AxisMovement, Both, Horizontal, Vertical)

// Lets the player drag a virtual camera: the world follows the finger. It lies on the root of the world, and
// gets the drags that begin on one of the world's images.
class PanCamera final : public Component, public ui::DragReceiver {
    COMPONENT(PanCamera)

public:
    bool WantsDrag(const ui::PointerEvent& event) const override;
    void OnDrag(const ui::PointerEventPointer& event) override;

private:
    Ref<VirtualCamera> m_vCam;
    AxisMovement m_axisMovement = AxisMovement::Both;
};

}
