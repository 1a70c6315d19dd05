#pragma once

#include "rummy/models/RummyTableFilterData.h"

#include "cardGames/missions/Mission.h"

namespace rummy {

// What a challenge asks for. N stands for its threshold.
enum class ChallengeType : std::int32_t {
    Play_X_Games = 1,
    Win_X_Games = 2,
    Win_X_Games_Row = 3,
    Earn_Coins = 4,
    Win_N_Games_With_M_Points = 5,
    Win_N_Games_In_M_Rounds = 7,
    Earn_N_Points = 18,
    Sum_N_Bets = 19,
    Win_N_Game_With_Multiplier_M_Plus = 23,
    Win_N_Game_With_Multiplier_M_Plus_In_A_Row = 24,
    Win_N_Stars = 25,
    Purchase_1_Time = 26,
    Purchase_2_Times = 27,
    Purchase_3_Times = 28,
    Purchase_4_Times = 29,
    Purchase_5_Times = 30,
    Purchase_6_Times = 31,
    Win_N_Rounds = 32,
    Win_Gin_N_Rounds = 33,
    Level_Up = 34,
};

// A challenge that counts at certain tables.
class RummyChallenge final : public Challenge {
public:
    using FilterPointer = std::shared_ptr<RummyTableFilterData>;

    using Challenge::Challenge;
    RummyChallenge(const Challenge& challenge, ChallengeType type, FilterPointer filter);

    void CopyStaticData(const Challenge& org_challenge) override;
    bool AsksForPurchases() const; // else for matches

    ChallengeType m_ch_type{};
    FilterPointer m_rummyTableFilterData = std::make_shared<RummyTableFilterData>();
};

class RummyMission final : public Mission {
public:
    using Mission::Mission;
    // Creates a mission with the player's stored progress. It gets its own copies of the challenges.
    RummyMission(const Mission& mission, const AdHocMissionProgress& progress);
};

}
