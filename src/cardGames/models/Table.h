#pragma once

#include "cardGames/cards/CardsList.h"
#include "cardGames/models/User.h"
#include "cardGames/models/World.h"

namespace cardGames {

// The table at which the player sits. The server has its own seat numbers; locally the player's seat is 0.
class Table : public Owner {
public:
    virtual int32_t ServerToLocalPos(int32_t serverPosition) const = 0;
    virtual int32_t LocalToServerPos(int32_t localPosition) const = 0;
    virtual std::shared_ptr<User> GetUser(int32_t index) const = 0;
    virtual int32_t GetScore(int32_t) const { return 0; }

    float timeLeftOnTimer = -1; // of the turn, in seconds
    float totalTimeOnTimer = -1;
    int32_t dealer = -1;
    CardsList thrownCards = CardsList(4); // no card yet
    int32_t currRound = 0;
    int32_t currPlayerTurn = 0; // how often the turn has passed to the player in this match
    int32_t serverToLocalPos = 0;
    int64_t quitPenalty = 0;
    bool isCapReachedOrOverridden = false; // no more coins for points
    int64_t starsTotalLoss = 0;
    float quitMultiplier = 1;
};

// The match that is being played.
class ActiveMatch {
public:
    explicit ActiveMatch(std::shared_ptr<Match> match) : match(std::move(match)) {}
    virtual ~ActiveMatch() = default;

    int32_t gameTransId = 0;
    std::shared_ptr<Match> match;
    bool usesVoucher = false;
};

}
