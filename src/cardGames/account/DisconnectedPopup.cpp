/*
 * Follows the game server's socket events while the popup is open. Init starts a timed routine
 * that later reveals the stop button, and a reconnection hides the popup by way of HidePopup.
 * OnStop runs the callback given to Init, so Init has to come before the button can be used.
 */
#include "cardGames/account/DisconnectedPopup.h"

#include "common/comm/GameServerManager.h"

namespace cardGames {

namespace {

// In seconds of real time, counted from Init.
constexpr double longestKeptSeat = 90;

}

REGISTER_COMPONENT(DisconnectedPopup, m_bodyText, m_disconnectedIcon, m_stopButton, OnStop)

void DisconnectedPopup::OnCreated()
{
    PopupBase::OnCreated();
    if (const auto server = GameServerManager::Instance()) {
        server->SocketReconnectedEvent.Add(this, &DisconnectedPopup::HidePopup);
        server->SocketDisconnectedEvent.Add(this, [this](bool stillTrying) {
            // Once the offer has been made, its own text stands and this one must not replace it.
            if (!stillTrying && m_offer.IsRunning())
                m_bodyText->SetText(
                    "Still trying. Your seat is kept for a while.\nPlease check your connection.");
        });
    }
}

// It opens only when the popup before it has closed, and the connection may be back by then.
void DisconnectedPopup::OnFirstFrame()
{
    PopupBase::OnFirstFrame();
    const auto server = GameServerManager::Instance();
    // A server that is connected but still resuming leaves the popup open.
    if (server && server->connected && !server->IsResuming())
        HidePopup();
}

void DisconnectedPopup::Init(Callback<> stop)
{
    m_stop = std::move(stop);
    motion::Scale(m_disconnectedIcon, 1.15F, 0.5).Ease(motion::Ease::InCubic).BackAndForth();
    m_offer = OfferToStop();
}

Routine DisconnectedPopup::OfferToStop()
{
    co_await RealSeconds(longestKeptSeat);
    m_bodyText->SetText("Still trying.\nPlease check your connection.");
    m_disconnectedIcon->SetActive(false);
    m_stopButton->SetActive(true);
}

void DisconnectedPopup::OnStop()
{
    m_stop();
    HideThis();
}

void DisconnectedPopup::HidePopup()
{
    HideWhenInFront();
}

}
