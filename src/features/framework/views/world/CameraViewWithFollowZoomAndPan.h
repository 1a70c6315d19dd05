#pragma once

#include "features/framework/views/world/BaseFeatureCameraView.h"

namespace features::framework {

// The camera of a board with a character. The player can drag the view, except during a turn, when it follows
// the character. Flows can show something else, which turns then leave alone until the view is told to
// return.
class CameraViewWithFollowZoomAndPan : public BaseFeatureCameraView {
    COMPONENT(CameraViewWithFollowZoomAndPan)

public:
    // The tasks end with their blend.
    //
    // The ratio goes from the framing of the following camera, 0, to that of the zoom camera, 1. The target
    // is a position in the world.
    Task<> ZoomToTarget(Vector3 targetPosition, float zoomRatio, double duration,
                        motion::Easing ease = motion::Ease::InOutSine);
    Task<> ReturnToPlayerFollowCam(double duration, motion::Easing ease = motion::Ease::InOutSine);

    void OnTurnStart();
    void OnTurnEnd();
    // Lets the player drag the view, beginning at the character. If the view is still on its way there, it
    // goes on until the player drags it.
    void CutToPanCamera();

protected:
    void OnCreated() override;

    // Shows another camera, which turns leave alone.
    Task<> ShowApart(Ref<VirtualCamera> camera, double duration, motion::Easing ease);
    bool IsInTurn() const { return m_inTurn; }

private:
    void BlendToNormal(double duration, const motion::Easing& ease);

    Ref<VirtualCamera> m_zoomCam;
    Ref<VirtualCamera> m_panCam;
    float m_zoomCamOrthoSize = 0; // at the ratio 1
    bool m_inTurn = false;
    bool m_wasInNormalCam = false; // shows the following camera or the one that the player drags
};

}
