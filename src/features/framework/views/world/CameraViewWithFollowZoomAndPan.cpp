/*
 * Moves one view between a camera that follows the character, a zoomed one and one that the player
 * drags. The flag m_wasInNormalCam decides whether turns may move it: ShowApart clears the flag,
 * while BlendToNormal and CutToPanCamera set it, and the turn handlers do nothing to the camera
 * unless it is set. A zoom therefore outlasts turns until ReturnToPlayerFollowCam or
 * CutToPanCamera is called.
 */
#include "features/framework/views/world/CameraViewWithFollowZoomAndPan.h"

#include "features/framework/views/world/FeatureWorld.h"

namespace features::framework {

REGISTER_COMPONENT(CameraViewWithFollowZoomAndPan, m_zoomCam, m_panCam)

void CameraViewWithFollowZoomAndPan::OnCreated()
{
    // ZoomToTarget overwrites the camera's size, so the configured one is kept here; otherwise a
    // zoom would build on the result of the last.
    m_zoomCamOrthoSize = m_zoomCam->orthographicSize;
}

Task<> CameraViewWithFollowZoomAndPan::ZoomToTarget(Vector3 targetPosition, float zoomRatio, double duration,
                                                    motion::Easing ease)
{
    const float normal = m_normalCam->orthographicSize;
    // With 540 for the following camera and 270 for the zoom camera, a ratio of 0.5 gives 540 -
    // 135 = 405.
    m_zoomCam->orthographicSize = normal + (m_zoomCamOrthoSize - normal) * std::clamp(zoomRatio, 0.F, 1.F);
    FeatureWorld::SetPositionOf(m_zoomCam->Object(), targetPosition);
    co_await ShowApart(m_zoomCam, duration, ease);
}

Task<> CameraViewWithFollowZoomAndPan::ShowApart(Ref<VirtualCamera> camera, double duration,
                                                 motion::Easing ease)
{
    m_wasInNormalCam = false;
    BlendTo(camera, duration, ease);
    co_await Seconds(duration);
}

Task<> CameraViewWithFollowZoomAndPan::ReturnToPlayerFollowCam(double duration, motion::Easing ease)
{
    BlendToNormal(duration, ease);
    co_await Seconds(duration);
    // Meanwhile a turn may have begun, or another flow has taken the camera.
    if (!m_inTurn && LiveCamera() == m_normalCam)
        CutToPanCamera();
}

void CameraViewWithFollowZoomAndPan::BlendToNormal(double duration, const motion::Easing& ease)
{
    m_wasInNormalCam = true;
    BlendTo(m_normalCam, duration, ease);
}

void CameraViewWithFollowZoomAndPan::CutToPanCamera()
{
    m_wasInNormalCam = true;
    if (LiveCamera() != m_normalCam)
        CutToCamera(m_normalCam);
    // Dragging starts from the corrected position of the following camera, not from its raw one.
    FeatureWorld::SetPositionOf(m_panCam->Object(), Vector3(CorrectedPosition(*m_normalCam)));
    ContinueWith(m_panCam);
}

void CameraViewWithFollowZoomAndPan::OnTurnStart()
{
    m_inTurn = true;
    if (m_wasInNormalCam)
        BlendToNormal(1, motion::Ease::InOutSine);
}

void CameraViewWithFollowZoomAndPan::OnTurnEnd()
{
    m_inTurn = false;
    if (m_wasInNormalCam)
        CutToPanCamera();
}

}
