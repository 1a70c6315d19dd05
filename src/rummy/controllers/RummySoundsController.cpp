/*
 * Extends the sounds of the card games with a reaction to opened toasts, subscribed on the first
 * frame once the base class has done its own work.
 */
#include "rummy/controllers/RummySoundsController.h"

#include "common/controllers/ToastManager.h"

#include "engine/scene/Members.h"

namespace rummy::controllers {

REGISTER_COMPONENT(RummySoundsController)

void RummySoundsController::Describe(engine::Members<RummySoundsController>&) {}

void RummySoundsController::OnFirstFrame()
{
    CardGamesSoundsController::OnFirstFrame();
    common::controllers::ToastManager::ToastOpen.Add(this, &RummySoundsController::OnToastOpened);
}

}
