#include "rummy/startup/LobbyErrorMessagePopup.h"

#include "common/content/RemoteAssetManager.h"
#include "engine/core/Jobs.h"

namespace rummy {

REGISTER_COMPONENT(LobbyErrorMessagePopup, m_errorMessagePopup, OnOk)

void LobbyErrorMessagePopup::OnFirstFrame()
{
    if (const auto assets = RemoteAssetManager::Instance())
        assets->ShowErrorMessageFromLoader.Add(this, &LobbyErrorMessagePopup::SetActive);
}

// A sign-in can lead to a running match while the message is open. The files' callers still wait.
void LobbyErrorMessagePopup::OnDestroyed()
{
    if (m_onOk)
        engine::Post(std::exchange(m_onOk, nullptr));
}

void LobbyErrorMessagePopup::SetActive(bool active, std::function<void()> clickingHandlerDelegate)
{
    m_errorMessagePopup->SetActive(active);
    m_onOk = active ? std::move(clickingHandlerDelegate) : nullptr;
}

void LobbyErrorMessagePopup::OnOk()
{
    m_errorMessagePopup->SetActive(false);
    if (const auto onOk = std::exchange(m_onOk, nullptr))
        onOk();
}

}
