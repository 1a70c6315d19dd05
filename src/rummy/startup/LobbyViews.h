#pragma once

namespace rummy {

// Brings the views of the lobby scene up to date with the model hub. The views are replaced at every load of
// that scene; a function does nothing while its view is absent.
class LobbyViews {
public:
    static void Fill(); // the rooms and the bonuses
    static void ShowBonuses();
    static void RefreshAfterMatch();
    static void LoadHolidayLayers();

    static void UpdateHeader();
    static void UpdateProgressBarAvatar();
    static void ShowSignedInIndicator();
    // Guests below level 50 see the sign-in buttons.
    static void SetSocialButtonsState();
};

}
