#pragma once

#include "features/framework/content/FeatureModels.h"
#include "features/framework/goods/TollgroveGoodsList.h"

namespace features::race {

enum class RaceStatus {
    None,       // there is no race, or the server has sent an unknown status
    Pending,    // a race is open, and the player has not joined it
    InProgress, // the player runs
    Completed,  // the race is over, and its result has not been seen
    Awarded,    // the next race has not begun yet
};

// Returns the status by the clock. A server that is a little behind still runs a race that is over.
inline RaceStatus StatusNow(RaceStatus status, int64_t raceEndDate)
{
    const bool isOver = status == RaceStatus::InProgress && raceEndDate <= Clock::UnixSeconds();
    return isOver ? RaceStatus::Completed : status;
}

// Reads the letter of a status.
inline RaceStatus StatusOf(std::string_view mark)
{
    return mark == "P"   ? RaceStatus::Pending
           : mark == "I" ? RaceStatus::InProgress
           : mark == "C" ? RaceStatus::Completed
           : mark == "A" ? RaceStatus::Awarded
                         : RaceStatus::None;
}

struct RacerData {
    std::string name;     // other players choose theirs
    std::string avatarId; // the appearance as JSON text, from outside too
    int64_t balance = 0;
    int64_t previousBalance = 0; // when the race was last shown
    int position = 0;            // 1 is the first
    TollgroveGoodsList goods;    // the prize of the position; empty if it has none
};

struct RaceProgressModel {
    static constexpr int raceEventIdEarnCoins = 6;
    static constexpr int raceEventIdWinGames = 7;

    RaceStatus raceStatus = RaceStatus::None;
    int64_t raceEndDate = 0;
    int raceEventId = 0;
    int64_t thresholdItems = 0;        // what it takes to finish
    std::vector<RacerData> racersData; // the player is the first, and always there

    bool IsEarnCoinsRace() const { return raceEventId == raceEventIdEarnCoins; }
    // Those who are over the line may have more than it takes.
    int64_t UpToGoal(int64_t balance) const { return std::min(balance, thresholdItems); }
    // Returns a part of the way, from 0 to 1.
    float ProgressionOf(int64_t balance) const
    {
        return thresholdItems > 0 ? std::clamp(float(balance) / float(thresholdItems), 0.0F, 1.0F) : 0;
    }
};

// Dates are Unix seconds.
struct RacePlanModel {
    int64_t planId = 0;
    int64_t nextRaceStartDate = 0;
    int64_t raceEndDate = 0;
    RaceStatus raceStatus = RaceStatus::None;
    bool isWinnersRace = false;
    int64_t lastEntryDate = 0; // 0 means that players can always join
    AssetsPaths paths;
    std::optional<RaceProgressModel> progress; // of the player's race
};

struct RaceCollectionModel {
    int64_t coinBalance = -1; // negative if the server has not told it
    TollgroveGoodsList goods;
};

}
