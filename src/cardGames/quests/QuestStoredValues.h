#pragma once

#include "cardGames/services/CardGamesStateController.h"

namespace cardGames {

// What is stored for the player about the quests.
struct QuestStoredValues {
    // Whether their unlock popup is due, which is stored on the server.
    static bool GetShouldShowQuestUnlocked() { return CardGamesStateController::IsDue("questsUnlocked"); }
    static void SetShouldShowQuestUnlock() { CardGamesStateController::SetOnServer("questsUnlocked", 1); }
    static void ClearShouldShowQuestUnlocked() { CardGamesStateController::ClearOnServer("questsUnlocked"); }
};

}
