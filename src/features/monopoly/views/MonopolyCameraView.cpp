#include "features/monopoly/views/MonopolyCameraView.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyCameraView, m_centerCam)

void MonopolyCameraView::SetModel(const Ref<TollgroveMonopolyController>& controller)
{
    controller->onTurnStart.Add(this, [this] { OnTurnStart(); });
    controller->onTurnEnd.Add(this, [this] { OnTurnEnd(); });
    if (controller->Model()->isInPrison())
        ChangeToCenterCamera(0);
    else
        CutToPanCamera();
}

void MonopolyCameraView::ReturnToApporiateNormalCamera()
{
    if (IsInTurn())
        ReturnToPlayerFollowCam(1);
    else
        CutToPanCamera();
}

}
