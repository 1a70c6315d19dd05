/*
 * Numbers the matches, which lets OfMatch values start afresh, and delays the end of a match until
 * its listeners have answered.
 */
#include "cardGames/match/MatchLife.h"

#include "engine/core/ErrorBoundary.h"

namespace cardGames {

void MatchLife::Enter(const std::string& id)
{
    // The exchange stands first so that the flag is cleared even if the id differs too. Otherwise
    // the next round of the new match would count as another match.
    if (std::exchange(*s_hasEnded, false) || id != *s_id)
        ++*s_number;
    *s_id = id;
}

void MatchLife::StartRound(const RoundStart& start)
{
    Enter(start.id);
    RoundStarted.Raise(start);
}

void MatchLife::EndMatch(const MatchEnd& end, std::function<void()> done)
{
    *s_hasEnded = true;
    // A shared pointer runs its deleter even for null, so the release of the last copy calls
    // `done`.
    const Hold hold(nullptr, [done = std::move(done)](const void*) {
        if (done)
            engine::Guarded(nullptr, "end of the match", done);
    });
    MatchEnded.Raise(end, hold);
}

}
