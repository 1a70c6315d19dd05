/*
 * Ties the camera to the turns of the controller, and picks the framing for the start and for the
 * return from a close look.
 */
#include "features/monopoly/views/MonopolyCameraView.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyCameraView, m_centerCam)

void MonopolyCameraView::SetModel(const Ref<TollgroveMonopolyController>& controller)
{
    controller->OnTurnStart.Add(this, [this] { OnTurnStart(); });
    controller->OnTurnEnd.Add(this, [this] { OnTurnEnd(); });
    // A player who is already in prison starts on the center view, with no time spent on the move.
    if (controller->Model()->IsInPrison())
        ChangeToCenterCamera(0);
    else
        CutToPanCamera();
}

void MonopolyCameraView::ReturnToAppropriateNormalCamera()
{
    if (IsInTurn())
        ReturnToPlayerFollowCam(1);
    else
        CutToPanCamera();
}

}
