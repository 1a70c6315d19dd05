/*
 * Passes the input's back event on to the listeners of backButtonClicked, as long as
 * backButtonClosing is true; it is subscribed from OnEnabled to OnDisabled, and the flag is
 * replaced once the remote settings have loaded.
 */
#include "common/controllers/AndroidBackButtonListener.h"

#include "common/Log.h"
#include "common/controllers/LocalDataController.h"

#include "engine/scene/Members.h"
#include "engine/ui/Input.h"

namespace common::controllers {

REGISTER_COMPONENT(AndroidBackButtonListener)

void AndroidBackButtonListener::Describe(engine::Members<AndroidBackButtonListener>& members)
{
    members.Field("backButtonClosing", &AndroidBackButtonListener::backButtonClosing);
}

void AndroidBackButtonListener::OnEnabled()
{
    if (const auto input = engine::ui::Input::Instance())
        input->OnBack.Add(this, &AndroidBackButtonListener::BackPressed);
}

void AndroidBackButtonListener::OnDisabled()
{
    // Names the same object and method as OnEnabled, so that enabling again does not leave two
    // subscriptions.
    if (const auto input = engine::ui::Input::Instance())
        input->OnBack.Remove(this, &AndroidBackButtonListener::BackPressed);
}

void AndroidBackButtonListener::OnFirstFrame()
{
    if (const auto settings = LocalDataController::Instance())
        settings->AddRemoteSettingsLoadedListener(this, &AndroidBackButtonListener::ApplySettings);
}

void AndroidBackButtonListener::ApplySettings()
{
    // Overwrites the described field's value, so the remote setting wins over it.
    backButtonClosing = LocalDataController::Instance()->GetSettingAsBool("BackButtonClosing", true);
}

void AndroidBackButtonListener::BackPressed()
{
    Log("Back button click detected");
    if (backButtonClosing)
        backButtonClicked.Raise();
}

}
