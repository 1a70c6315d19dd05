#include "common/services/AndroidBackButtonListener.h"

#include "common/base/Log.h"
#include "common/services/LocalDataController.h"

#include "engine/scene/Members.h"
#include "engine/ui/Input.h"

namespace common {

REGISTER_COMPONENT(AndroidBackButtonListener, backButtonClosing)

void AndroidBackButtonListener::OnEnabled()
{
    if (const auto input = ui::Input::Instance())
        input->OnBack.Add(this, &AndroidBackButtonListener::BackPressed);
}

void AndroidBackButtonListener::OnDisabled()
{
    if (const auto input = ui::Input::Instance())
        input->OnBack.Remove(this, &AndroidBackButtonListener::BackPressed);
}

void AndroidBackButtonListener::OnFirstFrame()
{
    if (const auto settings = LocalDataController::Instance())
        settings->AddRemoteSettingsLoadedListener(this, &AndroidBackButtonListener::ApplySettings);
}

void AndroidBackButtonListener::ApplySettings()
{
    backButtonClosing = LocalDataController::Instance()->GetSettingAsBool("BackButtonClosing", true);
}

void AndroidBackButtonListener::Capture(const Owner* owner, std::function<void()> handler)
{
    m_captor = owner;
    m_captorHandler = std::move(handler);
}

void AndroidBackButtonListener::BackPressed()
{
    Log("Back button click detected");
    if (!backButtonClosing)
        return;
    if (const auto handler = m_captor ? m_captorHandler : nullptr)
        handler();
    else
        backButtonClicked.Raise();
}

}
