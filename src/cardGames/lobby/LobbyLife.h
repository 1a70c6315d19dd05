#pragma once

#include "engine/data/Json.h"
#include "foundation/RequestSignature.h"

#include <vector>

namespace cardGames {

// The extension point through which features follow the session and the lobby. The lobby knows no feature and
// works without a listener. See docs/extension-points.md.
//
//     LobbyLife::BatchRequested.Add(this, [this](LobbyLife::Batch& batch) {
//         batch.push_back(PiggyCommands::GetPiggy().Then(this, &PiggyController::OnPiggy));
//     });
struct LobbyLife {
    using Batch = std::vector<RequestSignature>;

    // --- raised in this order at every login, which happens again after a lost session or a sign-in
    // The model hub is filled. A feature reads its own part of the reply now, since the times in it count
    // from here, and shows it from SignedIn on.
    static inline Event<const Json& /* reply */> LoginAnswered;
    // Another player was signed in before, or the same one on a higher level: drop their data.
    static inline Event<> PlayerChanged;
    // The main backend takes requests. A refresh only clears up what a lost answer or match has left in
    // doubt. It neither claims, offers nor begins anything, because a failure of that would lead to the next
    // one.
    static inline Event<bool /* isRefresh */> SignedIn;
    static inline Event<Batch&> BatchRequested; // add requests for the second backend; they are sent as one
    static inline Event<> SessionStarted;       // both backends take requests
    static inline Event<> LobbyEntered;         // the welcome overlay is gone: show login popups now

    // The lobby's views are filled: once during a login, before BatchRequested, and after every later load of
    // the lobby scene.
    static inline Event<bool /* isReconnectFromGame */> LobbyShown;
    // The player is back in the lobby after a finished match.
    static inline Event<> BackFromMatch;
};

}
