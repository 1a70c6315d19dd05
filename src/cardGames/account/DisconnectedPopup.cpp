#include "cardGames/account/DisconnectedPopup.h"

#include "common/comm/GameServerManager.h"

namespace cardGames {

REGISTER_COMPONENT(DisconnectedPopup, m_titleText, m_bodyText, m_disconnectedIcon, m_reconnectButton,
                   Button_Reconnect_Clicked)

void DisconnectedPopup::OnCreated()
{
    PopupBase::OnCreated();
    if (const auto server = GameServerManager::Instance()) {
        server->Socket_Reconnected_Event.Add(this, &DisconnectedPopup::HidePopup);
        server->Socket_Disconnected_Event.Add(this, &DisconnectedPopup::ShowReconnectButton);
    }
}

void DisconnectedPopup::Init(Callback<> buttonAction)
{
    m_buttonAction = std::move(buttonAction);
    motion::Scale(m_disconnectedIcon, 1.15F, 0.5).Ease(motion::Ease::InCubic).BackAndForth();
    ShowDisconnection();
}

void DisconnectedPopup::ShowDisconnection()
{
    m_titleText->SetText("CONNECTION LOST");
    m_bodyText->SetText("Trying to reconnect...");
    m_disconnectedIcon->SetActive(true);
    m_reconnectButton->SetActive(false);
}

void DisconnectedPopup::ShowReconnectButton(bool stillTrying)
{
    m_titleText->SetText("NO CONNECTION");
    m_bodyText->SetText("Please check your connection and try again");
    m_disconnectedIcon->SetActive(stillTrying);
    m_reconnectButton->SetActive(!stillTrying);
}

void DisconnectedPopup::Button_Reconnect_Clicked()
{
    ShowDisconnection();
    m_buttonAction();
}

void DisconnectedPopup::HidePopup()
{
    HideWhenInFront();
}

}
