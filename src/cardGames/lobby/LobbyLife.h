#pragma once

#include "foundation/RequestSignature.h"

#include <vector>

namespace cardGames {

struct ClaimContestData;
struct Leftovers;
struct MatchReport;
struct Missions;

// The extension point through which features follow the session and the lobby. The lobby knows no feature and
// works without a listener. See docs/extension-points.md.
//
//     LobbyLife::BatchRequested.Add(this, [this](LobbyLife::Batch& batch) {
//         batch.push_back(PiggyCommands::GetPiggy().Then(this, &PiggyController::OnPiggy));
//     });
struct LobbyLife {
    using Batch = std::vector<RequestSignature>;
    // What a login brings besides the contents of the model hub.
    struct Login {
        const Missions& missions; // with those to claim, and the date of the next ones
        const std::vector<ClaimContestData>& contestsToClaim;
        const Leftovers& leftovers;                   // of seasons that have ended
        const std::vector<MatchReport>& matchReports; // of matches whose results the player has not seen
        bool hasContests = true;                      // false if their list could not be read
    };

    // --- raised in this order at every login, which happens again after a lost session or a sign-in
    static inline Event<> PlayerChanged; // only if another player was signed in before: drop their data
    static inline Event<const Login&>
        SignedIn; // the model hub is filled, and the main backend takes requests
    static inline Event<Batch&> BatchRequested; // add requests for the second backend; they are sent as one
    static inline Event<> SessionStarted;       // both backends take requests
    static inline Event<> LobbyEntered;         // the welcome overlay is gone: show login popups now

    // The lobby's views are filled: once during a login, and after every later load of the lobby scene.
    static inline Event<bool /* isReconnectFromGame */> LobbyShown;
    // The player is back in the lobby after a finished match.
    static inline Event<> BackFromMatch;
};

}
