#include "rummy/services/RummySoundsController.h"

#include "common/popups/ToastManager.h"

#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(RummySoundsController)

void RummySoundsController::OnFirstFrame()
{
    CardGamesSoundsController::OnFirstFrame();
    ToastManager::ToastOpen.Add(this, &RummySoundsController::OnToastOpened);
}

}
