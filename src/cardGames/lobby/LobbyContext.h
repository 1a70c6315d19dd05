// What the lobby's views ask of the services around them.
#pragma once

#include "cardGames/models/User.h"
#include "common/marketing/MarketingData.h"

namespace cardGames {

// Returns null before the first sign-in. The lobby scene already stands then.
std::shared_ptr<User> SignedInPlayer();
int SignedInLevel(); // 0 without a player.
// Tells the player at which level something opens that they have clicked too early.
void TellOpeningLevel(int level);

// The marketing zones at a banner location such as "H1".
std::vector<MarketingData::ZonePointer> BannersAt(const std::string& location);
inline bool HasBannerAt(const std::string& location)
{
    return !BannersAt(location).empty();
}

bool IsGameSceneActive();

// Reports a tap to the activity tracking, by a name such as "LobbySwipe".
void ReportActivity(const std::string& action);

}
