// What the lobby's views ask of the services around them.
#pragma once

#include "cardGames/models/User.h"
#include "common/marketing/MarketingData.h"
#include "common/popups/PopupManager.h"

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
bool HasLeftForMatch(); // also while the scene changes
// Returns a function that tells whether the player has left for a match since this call.
std::function<bool()> WatchForMatch();
// Whether the player has left this popup, which may be gone, for another one or for a match. The answer to
// what he has asked for there would then be in the way.
template <class Popup>
bool HasGoneOnFrom()
{
    const auto popups = PopupManager::Instance();
    for (const auto& popup : {popups->GetOpenPopup(), popups->GetBasePopup()})
        if (popup.template As<Popup>())
            return popup->IsClosing() && popups->ActivePopupCount() > 1;
    return HasLeftForMatch() || popups->IsPopupShown();
}

// Reports a tap to the activity tracking, by a name such as "LobbySwipe".
void ReportActivity(const std::string& action);

}
