#pragma once

#include "cardGames/services/CardGamesStateController.h"

namespace cardGames {

// What is stored for the player about the piggy bank.
struct PiggyStoredValues {
    // Whether its unlock popup is due, which is stored on the server.
    static bool GetShouldShowPiggyUnlocked() { return CardGamesStateController::IsDue("piggyUnlocked"); }
    static void SetShouldShowPiggyUnlocked() { CardGamesStateController::SetOnServer("piggyUnlocked", 1); }
    static void ClearShouldShowPiggyUnlocked() { CardGamesStateController::ClearOnServer("piggyUnlocked"); }
};

}
