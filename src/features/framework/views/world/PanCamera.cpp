/*
 * Turns drags into steps of one virtual camera, as long as that camera is the live one.
 */
#include "features/framework/views/world/PanCamera.h"

#include "features/framework/views/world/BaseFeatureCameraView.h"
#include "features/framework/views/world/FeatureWorld.h"

namespace features::framework {

REGISTER_COMPONENT(PanCamera, m_vCam, m_axisMovement)

bool PanCamera::WantsDrag(const ui::PointerEvent&) const
{
    return Need<BaseFeatureCameraView>("")->LiveCamera() == m_vCam;
}

void PanCamera::OnDrag(const ui::PointerEventPointer& event)
{
    if (!WantsDrag(*event))
        return;
    // The movement is divided by the object's scale: at a scale of 2, a movement of 10 becomes 5
    // in the world.
    Vector2 way = event->movement * (1 / Object()->LocalScale().x);
    if (m_axisMovement == AxisMovement::Horizontal)
        way.y = 0;
    if (m_axisMovement == AxisMovement::Vertical)
        way.x = 0;
    const auto view = Need<BaseFeatureCameraView>("");
    view->StopBlend();
    // It begins at the corrected position, so that turning back at the edge moves the world at once.
    const Vector2 from = view->CorrectedPosition(*m_vCam);
    // The camera goes against the finger, so a drag to the right moves it to the left.
    FeatureWorld::SetPositionOf(m_vCam->Object(), Vector3(from - way));
}

}
