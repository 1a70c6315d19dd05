#pragma once

#include "features/framework/views/world/CameraViewWithFollowZoomAndPan.h"
#include "features/monopoly/TollgroveMonopolyController.h"

namespace features::monopoly {

// The camera of the board. It also has a framing that shows the whole green, for the boss and the sheep pen.
class MonopolyCameraView final : public CameraViewWithFollowZoomAndPan,
                                 public ILoungeModuleReceiver<TollgroveMonopolyController> {
    COMPONENT(MonopolyCameraView)

public:
    void SetModel(const Ref<TollgroveMonopolyController>& controller) override;

    Task<> ChangeToCenterCamera(double duration)
    {
        return ShowApart(m_centerCam, duration, motion::Ease::InOutSine);
    }
    // Returns to what turns show.
    void ReturnToAppropriateNormalCamera();

private:
    Ref<VirtualCamera> m_centerCam;
};

}
