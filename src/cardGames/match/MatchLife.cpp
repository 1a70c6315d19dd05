#include "cardGames/match/MatchLife.h"

#include "engine/core/ErrorBoundary.h"

namespace cardGames {

void MatchLife::EndMatch(const MatchEnd& end, std::function<void()> done)
{
    const Hold hold(nullptr, [done = std::move(done)](const void*) {
        if (done)
            engine::Guarded(nullptr, "end of the match", done);
    });
    MatchEnded(end, hold);
}

}
