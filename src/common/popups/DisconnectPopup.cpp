#include "common/popups/DisconnectPopup.h"

#include "common/comm/GameServerManager.h"
#include "engine/scene/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(DisconnectPopup, m_title_text, m_body_text, m_button, m_green_button, m_blue_button)

void DisconnectPopup::Init(const std::string& title, const std::string& message,
                           const std::string& button_text, Action close_action, bool useRedButton,
                           bool CloseOnReconnect, bool useBlueButon)
{
    m_title_text->SetText(title);
    m_body_text->SetText(message);

    const Ref<SceneObject>& used = useRedButton ? m_button : m_green_button;
    const Ref<SceneObject>& other = useRedButton ? m_green_button : m_button;
    used->GetBelow<ui::LabelBase>(true)->SetText(button_text);
    if (other)
        other->SetActive(false);
    if (close_action)
        used->Get<ui::Button>()->OnClick.Add(this, std::move(close_action));
    if (useBlueButon && m_blue_button)
        m_blue_button->SetActive(true);

    if (const auto server = GameServerManager::Instance(); server && CloseOnReconnect)
        server->Socket_Reconnected_Event.Add(this, &DisconnectPopup::CloseOnReconnectCall);
}

void DisconnectPopup::SetSupportOnClickAction(Action go_support_action)
{
    if (m_blue_button)
        m_blue_button->Get<ui::Button>()->OnClick.Add(this, std::move(go_support_action));
}

void DisconnectPopup::CloseOnReconnectCall()
{
    const auto server = GameServerManager::Instance();
    server->Socket_Reconnected_Event.Remove(this, &DisconnectPopup::CloseOnReconnectCall);
    if (server->m_connected)
        HideWhenInFront();
}

}
