#pragma once

#include "engine/core/Event.h"
#include "engine/data/Json.h"
#include "engine/scene/PerRun.h"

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
        std::string id; // of the match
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

    // The messages are about this match from now on. A rematch may have the id of the match before.
    static void Enter(const std::string& id);
    static int NumberOfMatch() { return *s_number; } // in this run; see OfMatch
    static void StartRound(const RoundStart& start); // raises RoundStarted
    // Raises MatchEnded. `done` is called once, when the last hold is released; inside this call if no
    // listener keeps one.
    static void EndMatch(const MatchEnd& end, std::function<void()> done);

private:
    static inline engine::PerRun<std::string> s_id;
    static inline engine::PerRun<int> s_number;
    static inline engine::PerRun<bool> s_hasEnded;
};

// What a feature keeps of a match. The next match has a value of its own, however it begins, so nobody clears
// that of the last one.
//
//     OfMatch<int> m_itemsWon;
//     *m_itemsWon += 3;
template <class T>
class OfMatch {
public:
    T& operator*() { return Present(); }
    const T& operator*() const { return Present(); }
    T* operator->() { return &Present(); }
    const T* operator->() const { return &Present(); }

private:
    T& Present() const
    {
        if (std::exchange(m_match, MatchLife::NumberOfMatch()) != MatchLife::NumberOfMatch())
            m_value = T();
        return m_value;
    }

    mutable T m_value{};
    mutable int m_match = 0;
};

}
