#pragma once

#include "cardGames/cards/CardsList.h"
#include "rummy/match/MatchTypes.h"

#include "common/comm/GameCommand.h"

namespace rummy {

// "C4", the server's answer to a move of either player. This class is the registered handler and holds what
// both games share; the game at the table decides which derived class reads the answer.
class BasePlayCommand : public GameCommand {
public:
    enum class ResponseStatus : int {
        OK,
        IllegalCard,
        WrongPlayingPlayer,
        IllegalMeld,
        IllegalKnock,
        IllegalLayoff,
        IllegalMoveOrder,
        IllegalContract,
        IllegalSwitch,
        IllegalDiscard,
        IllegalSwitchDiscard,
    };

    virtual void ProcessPlayData(const MMessage&, QueueLock) const {}

protected:
    void Apply(const MMessage& message, QueueLock lock) override;

    // An accepted move.
    struct Answer {
        Answer(const MMessage& message, const QueueLock& untilShown);
        Card PlayedCard() const { return Card(first.GetString(1)); }

        const CompositeParam& moves;
        const CompositeParam& first; // its code, then its values
        Move move;
        bool isOwn;
        bool isPlayerNext;
        int stock;
        GameState phase;
        int turnTime;
        Card topOfStock;
        QueueLock lock; // for the animation that shows the move
    };

    // Returns false, after asking for the table's state, if the server made this move for a silent player.
    static bool IsShownOnTable(const Answer& answer);
    void HandleMove(const Answer& answer) const;
    virtual void HandleDraw(const Answer& answer) const;
    virtual void HandlePickUp(const Answer& answer) const;
    static void HandleDiscardCard(const Answer& answer);
    static void HandleIllegalStatus(ResponseStatus responseStatus);
    static void HandleTableStateAndTurnOwnership(const Answer& answer);

private:
    static void HandlePassTurn(const Answer& answer);
    static void HandleDrawDiscard(const Answer& answer);
    static void HandlePickDiscard(const Answer& answer);
    static void HandleKnock(const Answer& answer);
    static void HandleDone(const Answer& answer);
};
ENUM_NAMES(BasePlayCommand::ResponseStatus, OK, IllegalCard, WrongPlayingPlayer, IllegalMeld, IllegalKnock,
           IllegalLayoff, IllegalMoveOrder, IllegalContract, IllegalSwitch, IllegalDiscard,
           IllegalSwitchDiscard)

// Gin. A refused move is repaired by fetching the whole table again.
class PlayCommand final : public BasePlayCommand {
public:
    void ProcessPlayData(const MMessage& message, QueueLock lock) const override;
};

// Rummy 51, whose answers also carry both hand sizes and the moves on the table's melds. A refused move is
// taken back.
class Rummy51PlayCommand final : public BasePlayCommand {
public:
    void ProcessPlayData(const MMessage& message, QueueLock lock) const override;

private:
    void HandleResponse(const MMessage& message, const QueueLock& lock) const;
    void HandleTableMove(const Answer& answer, int ownCards, int opponentCards) const;
    void HandleDraw(const Answer& answer) const override;
    void HandlePickUp(const Answer& answer) const override;
    static void HandleRefusal(ResponseStatus status);
};

}
