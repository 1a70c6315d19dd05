#include "rummy/startup/LobbyErrorMessagePopup.h"

#include "common/content/RemoteAssetManager.h"

namespace rummy {

REGISTER_COMPONENT(LobbyErrorMessagePopup, m_errorMessagePopup, OnOk)

void LobbyErrorMessagePopup::OnFirstFrame()
{
    if (const auto assets = RemoteAssetManager::Instance())
        assets->ShowErrorMessageFromLoader.Add(this, &LobbyErrorMessagePopup::SetActive);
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
