#pragma once

#include "cardGames/services/CardGamesStateController.h"

namespace cardGames {

// What is stored for the player about the topical events.
struct TopicalStoredValues {
    // Whether their unlock popup is due, which is stored on the server.
    static bool GetShouldShowTopicalUnlocked() { return CardGamesStateController::IsDue("topicalsUnlocked"); }
    static void SetShouldShowTopicalUnlocked()
    {
        CardGamesStateController::SetOnServer("topicalsUnlocked", 1);
    }
    static void ClearShouldShowTopicalUnlocked()
    {
        CardGamesStateController::ClearOnServer("topicalsUnlocked");
    }
};

}
