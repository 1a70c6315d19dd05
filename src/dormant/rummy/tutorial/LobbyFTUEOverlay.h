#pragma once

#include "cardGames/popups/OverlayBase.h"

namespace rummy {

// Sends the player from the lobby to the first table: by a button, or after a second without one.
class LobbyFTUEOverlay final : public OverlayBase {
    COMPONENT(LobbyFTUEOverlay)

public:
    static constexpr const char* experimentLobbyFtue = "1";

    void Show(OverlaysManager* manager, OverlayClosedDelegate closed) override;
    void EnterTable();

private:
    Routine ConnectToTable(double delay);

    Ref<motion::Animator> m_anim; // of the invitation
    Routine m_connecting;
};

}
