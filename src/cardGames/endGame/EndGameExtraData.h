#pragma once

#include "cardGames/models/UserStats.h"

#include "common/models/LevelData.h"
#include "common/store/Cashier.h"
#include "engine/data/Json.h"

namespace cardGames {

// What the server adds to the end of a round or match: payouts, new balances, and whatever else changed.
struct EndGameExtraData {
    std::shared_ptr<IMSGoodsList> imsGoodsList = std::make_shared<IMSGoodsList>();
    int64_t coinsPayout = 0;
    int64_t xpPayout = 0;
    int64_t newCoinsBalance = -1; // -1 if the server sends none
    int64_t newXpBalance = 0;
    int64_t additionalPayout = 0; // coins for points
    std::shared_ptr<LevelData> levelData;
    std::shared_ptr<Cashier> cashier;
    PWFFriendsStats pwfFriendsStats;
    bool isPenaltyGreaterThanBalance = false;
    float quitMultiplier = 1; // of the penalty for leaving
    int64_t starsTotalLoss = 0;
    int64_t quitPenalty = 0;
    bool isTold = false;       // The player has signed in since the match, and has its goods already.
    bool isUnreadable = false; // the balance, the experience or the new level
    Json message;              // all of it, in which features find their own members
};

}
