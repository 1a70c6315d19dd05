#pragma once

#include "qa/admin/AdminPage.h"

namespace qa {

// Sets the player's numbers, resets the introductions and tries out notifications.
class QAAdminPanelPopup_General final : public AdminPage {
    COMPONENT(QAAdminPanelPopup_General)

public:
    void SetLevel_Clicked() { Change(m_levelInput, &Admin::UpdateLevel); }
    void SetBalance_Clicked();
    void UpdateGPS_Clicked() { Change(m_gpsInput, &Admin::UpdateGPS); }
    void UpdateUVS_Clicked() { Change(m_uvsInput, &Admin::UpdateUvs); }
    void SetGamesPlayedClicked() { ChangeGames(m_gamesPlayedInput, &Admin::UpdateGamesPlayed); }
    void SetGamesAndLevelClicked() { ChangeGames(m_gamesAndLevelInput, &Admin::UpdateGamesAndLevel); }
    void MakeNewUser_Clicked();
    void ResetFTUERules(); // the tips at the gin table and the features' introductions

    void ScheduleQANotification();
    void ClearLocalNotification();
    void DisplayIOSAuthTokens(); // whether there are any

private:
    // A player with so few games sees the tips for beginners again.
    void ChangeGames(const Input& input, void (Admin::*change)(int value));

    Input m_levelInput;
    Input m_balanceInput;
    Input m_gpsInput;
    Input m_uvsInput;
    Input m_gamesPlayedInput;
    Input m_gamesAndLevelInput;
    Input m_notificationHeaderInput;
    Input m_notificationBodyInput;
    Input m_notificationTimeInput; // in minutes
};

}
