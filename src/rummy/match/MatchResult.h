#pragma once

#include "rummy/models/RummyPlayer.h"

namespace cardGames {
struct EndGameExtraData;
}

namespace rummy {

using ExtraDataPointer = std::shared_ptr<const EndGameExtraData>;
using ScorePair = std::pair<int, int>; // the player's, then the opponent's

// How a round ended by a knock, gin or going out.
struct RoundResult {
    std::vector<PlayerRoundResults> scores; // by server seat
    bool isGin = false;                     // in Rummy 51, a hunt
    bool isUndercut = false;
    ExtraDataPointer extraData{}; // null if the server sent none
    std::string loserHand{};      // Rummy 51: the opponent's remaining cards
};

// What the end-of-match sequence presents.
struct MatchResult {
    enum class Outcome { Win, Lose, Quit, OpponentQuit };

    Outcome outcome = Outcome::Lose;
    ExtraDataPointer data;      // never null
    bool isHunt = false;        // Rummy 51
    std::string opponentHand{}; // Rummy 51
};

}
