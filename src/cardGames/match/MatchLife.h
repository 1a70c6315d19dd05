#pragma once

#include "engine/core/Event.h"
#include "engine/data/Json.h"

namespace cardGames {

class Match;
struct EndGameExtraData;

// The extension point through which features follow a match. The match flow knows none of its listeners.
//
//     MatchLife::MatchEnded.Add(this, [this](const MatchLife::MatchEnd& end, MatchLife::Hold hold) {
//         backend->SendRequest(PiggyUpdate(end).Then(this, [this, hold](const auto& update) { ... }));
//     });
class MatchLife {
public:
    struct RoundStart {
        std::shared_ptr<Match> match;
        bool isFirstRound = false;
        bool isReconnect = false; // the round was already running
        Json startData{};         // only in the first round and after a reconnect
        Json roundData{};         // what RoundEnded has carried last; only after a reconnect
    };
    struct MatchEnd {
        std::shared_ptr<Match> match;
        bool isWinner = false;
        std::shared_ptr<const EndGameExtraData> data; // never null
    };
    // A listener keeps a copy for as long as it has not answered.
    using Hold = std::shared_ptr<const void>;
    // For how many seconds the end of the match waits for answers.
    static constexpr double answerLimit = 5;

    static inline Event<const RoundStart&> RoundStarted;
    static inline Event<bool> Knocked; // whether the player has knocked; only in gin
    // In Rummy 51 it is raised for the last round too. The data is null if the server sent none.
    static inline Event<std::shared_ptr<const EndGameExtraData>> RoundEnded;
    static inline Event<const MatchEnd&, Hold> MatchEnded;

    // Raises MatchEnded. `done` is called once, when the last hold is released; inside this call if no
    // listener keeps one.
    static void EndMatch(const MatchEnd& end, std::function<void()> done);
};

}
