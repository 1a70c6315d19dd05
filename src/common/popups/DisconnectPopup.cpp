/*
 * Fills a popup with a title, a text and one main button, red or green, and can hide it when the
 * game server's socket reconnects. Init chooses the button and subscribes to the reconnect event,
 * whose handler unsubscribes itself. The button runs only the action it was given; hiding the
 * popup on a click is left to that action.
 */
#include "common/popups/DisconnectPopup.h"

#include "common/comm/GameServerManager.h"
#include "engine/scene/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(DisconnectPopup, m_titleText, m_bodyText, m_button, m_greenButton, m_blueButton)

void DisconnectPopup::Init(const std::string& title, const std::string& message,
                           const std::string& buttonText, Action closeAction, bool useRedButton,
                           bool closeOnReconnect, bool useBlueButton)
{
    m_titleText->SetText(title);
    SetMessage(message);

    // The chosen button is used without a null check, so useRedButton may be false only with a
    // template that has the green one.
    const Ref<SceneObject>& used = useRedButton ? m_button : m_greenButton;
    const Ref<SceneObject>& other = useRedButton ? m_greenButton : m_button;
    used->GetBelow<ui::LabelBase>(true)->SetText(buttonText);
    if (other)
        other->SetActive(false);
    if (closeAction)
        used->Get<ui::Button>()->OnClick.Add(this, std::move(closeAction));
    // This only switches the blue button on; with useBlueButton false it stays as the template has
    // it.
    if (useBlueButton && m_blueButton)
        m_blueButton->SetActive(true);

    // Without a server manager there is nothing to subscribe to, and the popup stays until its
    // caller closes it.
    if (const auto server = GameServerManager::Instance(); server && closeOnReconnect)
        server->SocketReconnectedEvent.Add(this, &DisconnectPopup::CloseOnReconnectCall);
}

void DisconnectPopup::SetMessage(const std::string& message)
{
    m_bodyText->SetText(message);
}

void DisconnectPopup::SetSupportOnClickAction(Action goSupportAction)
{
    // In a template without the blue button the action is dropped.
    if (m_blueButton)
        m_blueButton->Get<ui::Button>()->OnClick.Add(this, std::move(goSupportAction));
}

void DisconnectPopup::CloseOnReconnectCall()
{
    const auto server = GameServerManager::Instance();
    // The first event uses up the subscription, whether or not the popup is then hidden.
    server->SocketReconnectedEvent.Remove(this, &DisconnectPopup::CloseOnReconnectCall);
    if (server->connected)
        HideWhenInFront();
}

}
