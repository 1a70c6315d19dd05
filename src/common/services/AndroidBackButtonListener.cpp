/*
 * Receives the back key from the input while enabled and hands it to one captor or, if there is
 * none, to the listeners of BackButtonClicked. Captors are kept in order of capture, so the last
 * entry is the one that gets the key. Nothing is passed on while backButtonClosing is false.
 */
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
    // A failed load also gets here, and a setting without a value then turns closing on.
    backButtonClosing = LocalDataController::Instance()->GetSettingAsBool("BackButtonClosing", true);
}

void AndroidBackButtonListener::Capture(const Owner* owner, std::function<void()> handler)
{
    // Keeps one entry for each owner and moves a repeated capture to the end, where it takes
    // precedence.
    Release(owner);
    m_captors.emplace_back(owner, std::move(handler));
}

void AndroidBackButtonListener::Release(const Owner* owner)
{
    std::erase_if(m_captors,
                  [owner](const auto& captor) { return !captor.first || captor.first.Get() == owner; });
}

bool AndroidBackButtonListener::IsCaptured() const
{
    return std::ranges::any_of(m_captors, [](const auto& captor) { return bool(captor.first); });
}

void AndroidBackButtonListener::BackPressed()
{
    Log("Back button click detected");
    if (!backButtonClosing)
        return;
    Release(nullptr); // forgets the dead
    if (m_captors.empty())
        return BackButtonClicked.Raise();
    // Runs a copy, since the handler may call Release and so destroy the stored function during
    // its own call.
    const auto handler = m_captors.back().second;
    handler();
}

}
