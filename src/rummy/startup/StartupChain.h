#pragma once

#include "foundation/Waiting.h"

namespace rummy {

class WelcomeOverlay;

// Owns the welcome overlay, and prepares a login under it: the device id, the remote settings, a newer
// version, the avatar catalogue and the social network. It then offers the sign-in choices or hands over to
// LoginRoad.
class StartupChain final : public Component,
                           public SingleInstance<StartupChain, engine::InstancePolicy::FirstStays> {
    COMPONENT(StartupChain)

public:
    // Starts the chain, and abandons a login that is under way.
    void ShowWelcomeOverlay();
    // Signs the same player in again, who stays in the lobby.
    void RefreshAccount();
    bool IsWelcomeOverlayShown() const { return bool(m_welcomeOverlay); }

    // Moves the overlay's bar forward, if there is an overlay.
    void SetProgress(float progress);
    // Covers the lobby with the waiting indication, unless the overlay covers it. The end of a login leads to
    // the lobby, so the player must not begin a match before.
    void BlockLobby();
    // The same while the player signs in to a service, also over the overlay.
    void WaitForSignIn();
    void EndWaiting();
    // Fills the bar, then hides the overlay and enters the lobby.
    void Finish();

private:
    static constexpr double longestStep = 10; // seconds; the game works without the result of any step

    Routine Prepare();
    bool OfferNewVersion(); // whether the player has to answer first
    Task<> Await(Completion<> step, std::string name, double limit = longestStep);
    Routine SignIn(bool isRefresh);
    void HideWelcomeOverlay();

    Ref<WelcomeOverlay> m_welcomeOverlay;
    Waiting m_start;   // as long as there is an overlay
    Waiting m_waiting; // for the end of a login
    Routine m_preparation;
    bool m_hasOfferedVersion = false;
};

}
