#pragma once

#include "qa/admin/AdminPage.h"

namespace qa {

// Sets the player's numbers, resets the introductions and tries out notifications.
class QAAdminPanelPopupGeneral final : public AdminPage {
    COMPONENT(QAAdminPanelPopupGeneral)

public:
    void SetLevelClicked() { Change(m_levelInput, &Admin::UpdateLevel); }
    void SetBalanceClicked();
    void UpdateGPSClicked() { Change(m_gpsInput, &Admin::UpdateGPS); }
    void UpdateUVSClicked() { Change(m_uvsInput, &Admin::UpdateUvs); }
    void SetGamesPlayedClicked() { ChangeGames(m_gamesPlayedInput, &Admin::UpdateGamesPlayed); }
    void SetGamesAndLevelClicked() { ChangeGames(m_gamesAndLevelInput, &Admin::UpdateGamesAndLevel); }
    void OnMakeNewUser();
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
