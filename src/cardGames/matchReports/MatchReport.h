#pragma once

#include "cardGames/match/EndingKind.h"
#include "common/goods/IMSGoodsList.h"

namespace cardGames {

// How a match has ended, for a player who has not seen its results. The server keeps it until the client says
// that it was shown.
struct MatchReport {
    int matchId = 0;
    EndingKind ending = EndingKind::Played;
    bool isWon = false;
    Json opponent{}; // the avatar with its name; missing if the server no longer knows
    int score = 0;
    int opponentScore = 0;
    int64_t coins = 0;    // that the match has brought, or cost if negative, with the buy-in
    int newLevel = 0;     // that it has led to, or 0
    GoodsPointer goods{}; // of the new level, or the buy-in of a match that was called off; never null
};

}
