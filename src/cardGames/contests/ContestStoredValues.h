#pragma once

#include "cardGames/services/CardGamesStateController.h"

namespace cardGames {

// What is stored for the player about the contests.
struct ContestStoredValues {
    // The contests of which the player wants to be reminded.
    static bool IsContestRemindMe(int contestId) { return GetRemindMeContestIdSet().contains(contestId); }
    static std::set<int> GetRemindMeContestIdSet();
    static void RemovedOldContestRemindMe(const std::set<int>& futureContests);

    // Whether their unlock popup is due, which is stored on the server.
    static bool GetShouldShowContestsUnlocked()
    {
        return CardGamesStateController::IsDue("Should_Show_Contests_Unlocked");
    }
    static void SetShouldShowContestsUnlocked()
    {
        CardGamesStateController::SetOnServer("Should_Show_Contests_Unlocked", 1);
    }
    static void ClearShouldShowContestsUnlocked()
    {
        CardGamesStateController::ClearOnServer("Should_Show_Contests_Unlocked");
    }
};

}
