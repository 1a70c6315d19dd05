#pragma once

#include <string>

namespace cardGames {
class Challenge;
}

namespace rummy {

// What a challenge asks the player to do, as rich texts. A challenge without a text gives "N/A".
struct ChallengeTexts {
    static std::string GetDescriptionFromChallenge(const Challenge& challenge); // of an ad-hoc mission
    static std::string GetTitleFromDailyChallenge(const Challenge& challenge);
    static std::string GetDescriptionFromDailyChallenge(const Challenge& challenge); // where it counts
    // The same for any challenge. It is empty for one that asks for purchases.
    static std::string GetTables(const Challenge& challenge);
};

}
