#pragma once

#include <string>

namespace cardGames {
class Challenge;
}

namespace rummy {

// What a challenge asks the player to do, as rich texts.
struct ChallengeTexts {
    static std::string GetTask(const Challenge& challenge); // "Win 2 matches"
    // Returns "Buy-in from 2,500 on", or an empty text for a challenge that asks for purchases.
    static std::string GetTables(const Challenge& challenge);
};

}
