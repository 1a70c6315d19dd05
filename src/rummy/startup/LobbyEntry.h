#pragma once

#include <memory>
#include <vector>

namespace rummy {

class RummySitAndGoMatch;

// What happens when the player arrives in the lobby: after a login, after the lobby scene was loaded again,
// and after a match.
class LobbyEntry final : public Component,
                         public SingleInstance<LobbyEntry, engine::InstancePolicy::FirstStays> {
    COMPONENT(LobbyEntry)

public:
    // The lobby scene has been loaded for the first time.
    void Start();
    // A login has opened another player than the one before. If that was a sign-in, the login popups say so.
    void SetPlayerChanged() { m_hasPlayerChanged = true; }
    // A login has been more than a refresh of the account, so its player is to be welcomed.
    void SetArrived() { m_hasArrived = true; }
    // Fills the lobby's views behind the welcome overlay.
    void ShowLobby();
    // Runs once for each login: the way back to a running match, the login popups, or the first game.
    void PostWelcomeOverlay();
    // Shows the login popups, if a match that was still running has delayed them.
    void WelcomeIfDue();
    void CancelTutorial(); // if it is still waiting for popups to close

    void OnBackToLobbyAfterGame();
    // Announces the tables that the player's latest levels have opened, in the results or as news.
    void HandleUnlockTable();
    void TellOfTables();
    // Returns one table for each buy-in, variant and sub-variant that opened after `lastLevel`, or that the
    // player could not afford when it did.
    static std::vector<std::shared_ptr<RummySitAndGoMatch>> TablesUnlockedSince(int lastLevel);

private:
    void OnLobbyLoaded(bool isReconnectFromGame);
    void LoadLayers();
    void ShowLoginPopups();
    bool IsTutorialDue() const;
    void StartFtueGame();
    void SaveLevelForTableUnlock();

    bool m_hasArrived = false;
    bool m_isWelcomeDue = false;
    bool m_hasPlayerChanged = false;
    int m_firstMatchOf = 0; // the player for whom it was started
};

}
