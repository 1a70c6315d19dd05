#pragma once

#include "rummy/match/MatchResult.h"

#include "common/comm/GameCommand.h"

namespace rummy {

// "C5", the end of a round: by play, by an empty stock, by the opponent's leaving or by a spent game timer.
// Only the first of these differs between the games.
class BaseEndCommand : public GameCommand {
public:
    void ProcessEndCommand(const MMessage& message) const;

protected:
    void Apply(const MMessage& message, QueueLock lock) override;

    // What a regular end adds when it ends the match. Its data is parsed when the end is presented.
    struct MatchEnd {
        explicit MatchEnd(const MMessage& message);

        bool isWinner;
        ScorePair scores;
    };

    virtual void HandleRegularEndRound(const MMessage&, RoundResult) const {}
    virtual void HandleHitTheWall(const MMessage& message) const;
    static bool IsMatchOver(const MMessage& message);

private:
    static RoundResult ApplyRoundResult(const MMessage& message);
    static void HandleAutoWin(const MMessage& message);
    static void HandleGlobalTimerDepleted(const MMessage& message);
};

class EndRoundCommand final : public BaseEndCommand {
    void HandleRegularEndRound(const MMessage& message, RoundResult round) const override;
};

class Rummy51EndRoundCommand final : public BaseEndCommand {
    void HandleRegularEndRound(const MMessage& message, RoundResult round) const override;
    void HandleHitTheWall(const MMessage& message) const override;
    static void HandleGameOver(const MMessage& message, const RoundResult& round, const MatchEnd& end);
};

}
