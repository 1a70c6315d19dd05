#pragma once

#include "cardGames/models/UserStats.h"

#include "common/models/LevelData.h"
#include "common/store/Cashier.h"

namespace cardGames {

class Contest;
struct MissionEndGameExtraData;

// What the server adds to the end of a round or match: payouts, new balances, and whatever else changed.
struct EndGameExtraData {
    std::shared_ptr<IMSGoodsList> m_imsgoodsList = std::make_shared<IMSGoodsList>();
    int64_t m_coinsPayout = 0;
    int64_t m_xpPayout = 0;
    int64_t m_newCoinsBalance = -1; // -1 if the server sends none
    int64_t m_newXpBalance = 0;
    int64_t m_additionalPayout = 0; // coins for points
    std::shared_ptr<LevelData> m_levelData;
    std::shared_ptr<MissionEndGameExtraData> m_missionUpdate;
    std::shared_ptr<Cashier> m_cashier;
    std::shared_ptr<Contest> m_contest;
    PWF_FriendsStats pwf_friendsStats;
    bool m_isPenaltyGreaterThanBalance = false;
    float QuitMultiplier = 0; // of the penalty for leaving
    int64_t StarsTotalLoss = 0;
    int64_t QuitPenalty = 0;
    bool isUnsaved = false; // The server could not write it down yet, and may forget it.
};

}
