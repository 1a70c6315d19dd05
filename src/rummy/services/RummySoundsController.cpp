/*
 * Plays the toast cue whenever a toast opens, and copies the effects setting to the preferences on
 * the first frame, after the base class's own work.
 */
#include "rummy/services/RummySoundsController.h"

#include "common/popups/ToastManager.h"

#include "engine/data/Preferences.h"
#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(RummySoundsController)

void RummySoundsController::OnFirstFrame()
{
    CardGamesSoundsController::OnFirstFrame();
    ToastManager::ToastOpen.Add(this, &RummySoundsController::OnToastOpened);
    engine::data::Preferences::Instance().Set("AudioForIntro", GetSFXSetting());
}

}
