#pragma once

#include "rummy/match/MatchTypes.h"
#include "rummy/rules/GinHand.h"

#include "common/comm/Codec.h"

#include <deque>

namespace rummy {

// Sends the player's moves to the server. The table's views call it when they show a move.
class PlayerMoves final : public Component,
                          public SingleInstance<PlayerMoves, engine::InstancePolicy::FirstStays> {
    COMPONENT(PlayerMoves)

public:
    void SendPassTurn();
    void SendDrawCardFromDeck();
    void SendPickUpCardFromDiscardPile();
    void SendDiscardCard(Card card, const std::vector<CardsList>& melds); // those that the fan shows
    void SendDrawDiscard(const std::vector<CardsList>& melds);
    void SendPickUpDiscard();
    void SendKnock(GinHand hand);
    // Every "C4" goes out through this, so that the answers can be told from moves that the server made
    // for the player. The Rummy 51 table passes what RummyCommandsBuilder builds.
    void SendMove(const MMessage& move);
    // Returns the move that an answer of the server belongs to, or nullopt if none was waiting.
    std::optional<Move> TakeSentMove();
    void ForgetSentMoves() { m_sentMoves.clear(); }
    // Whether the player has made a move that the server has not answered. It may not be sent yet, because
    // its card still flies.
    bool IsAwaitingAnswer() const;

private:
    std::deque<Move> m_sentMoves; // those without an answer, the oldest first
};

}
