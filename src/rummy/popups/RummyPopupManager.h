#pragma once

#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/comm/Command.h"

namespace rummy {

// Reports a lost session, and opens what buttons and clips ask for.
class RummyPopupManager final : public CardGamesPopupManager {
    COMPONENT(RummyPopupManager)

public:
    using Reason = Command::Reason;

    static Ref<RummyPopupManager> Instance() { return PopupManager::Instance().As<RummyPopupManager>(); }

    // --- for buttons and clips, which pass no arguments
    void ShowCashierIMSPopup();
    void ShowCashierIMSPopupGems();
    void ShowAvatarSelectionPopup();
    void ShowSocialPopupForDefaultBanner();
    void ShowDailyPopupFromCm();
    void TestShowForceDisconnectedPopup() { ShowForceDisconnectedPopup(Reason::SocketDisconnected); }

    // Hides what the player has opened over the table. The notice of a lost connection stays.
    void UncoverTable();

    // --- lost sessions
    void ShowForceDisconnectedPopup(Reason reason);
    void ShowConnectedOnAnotherDevicePopup();
    void EndAllPopups(); // with their session or match; what has been paid for is told in the lobby
    void OnLogin();      // leaves what the player may have opened meanwhile, and the notice of a lost session

    // Asks for a new login, from a table too. The lobby subscribes.
    Event<> OnLoginAgain;

private:
    void ShowLostSession(Reason reason, Action wayBack);
    void Reconnect();
    void LeaveForAnotherDevice();

    std::optional<Reason> m_lostSession; // why the last of those popups was shown
};

}
