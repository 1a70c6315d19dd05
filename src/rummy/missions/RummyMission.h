#pragma once

#include "rummy/models/RummyTableFilterData.h"

#include "cardGames/missions/Mission.h"

namespace rummy {

// What a challenge asks for. N stands for its threshold.
enum class ChallengeType : std::int32_t {
    PlayXGames = 1,
    WinXGames = 2,
    WinXGamesRow = 3,
    EarnCoins = 4,
    WinNGamesWithMPoints = 5,
    WinNGamesInMRounds = 7,
    EarnNPoints = 18,
    SumNBets = 19,
    WinNGameWithMultiplierMPlus = 23,
    WinNGameWithMultiplierMPlusInARow = 24,
    WinNStars = 25,
    Purchase1Time = 26,
    Purchase2Times = 27,
    Purchase3Times = 28,
    Purchase4Times = 29,
    Purchase5Times = 30,
    Purchase6Times = 31,
    WinNRounds = 32,
    WinGinNRounds = 33,
    LevelUp = 34,
};

// A challenge that counts at certain tables.
class RummyChallenge final : public Challenge {
public:
    using FilterPointer = std::shared_ptr<RummyTableFilterData>;

    using Challenge::Challenge;
    RummyChallenge(const Challenge& challenge, ChallengeType type, FilterPointer filter);

    void CopyStaticData(const Challenge& orgChallenge) override;
    bool AsksForPurchases() const; // else for matches

    ChallengeType chType{};
    FilterPointer rummyTableFilterData = std::make_shared<RummyTableFilterData>();
};

class RummyMission final : public Mission {
public:
    using Mission::Mission;
    // Creates a mission with the player's stored progress. It gets its own copies of the challenges.
    RummyMission(const Mission& mission, const AdHocMissionProgress& progress);
};

}
