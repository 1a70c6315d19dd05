/*
 * Turns the player's gestures into messages and keeps a queue of the moves sent, so that each
 * answer can be told from what the server did by itself. The Send methods build a message and hand
 * it to SendMove, which either drops it or queues its move and sends it. TakeSentMove matches
 * purely by order, so answers have to be taken in the order of sending.
 */
#include "rummy/match/PlayerMoves.h"

#include "rummy/match/MatchServices.h"
#include "rummy/match/RummyCommandsBuilder.h"

namespace rummy {

namespace {

using Builder = RummyCommandsBuilder;

}

REGISTER_COMPONENT(PlayerMoves)

void PlayerMoves::SendMove(const MMessage& move)
{
    // A gesture may outlast the connection, or the match. The snapshot or the results take it back.
    if (GameServer().IsResuming() || Game().progress == MatchProgress::Fetching ||
        (!GameServer().connected && (Ending().Result() || Game().GameEnded())))
        return;
    // Parameter 1 is the list of moves, and the first value of its first entry is the move's
    // number. A knock with its melds and discard is therefore one entry, Move::Knock.
    m_sentMoves.push_back(Move(move.GetComp(1, 0).GetInt(0)));
    GameServer().Send(move);
}

std::optional<Move> PlayerMoves::TakeSentMove()
{
    if (m_sentMoves.empty())
        return std::nullopt;
    const Move move = m_sentMoves.front();
    m_sentMoves.pop_front();
    return move;
}

bool PlayerMoves::IsAwaitingAnswer() const
{
    const auto table = Models().GetTable();
    return !m_sentMoves.empty() || (table && table->State() == RummyGameState::WaitingForAck);
}

void PlayerMoves::SendPassTurn()
{
    if (Game().rummyRules->CanPass())
        SendMove(Builder::BuildSimplePlayCommand(Move::Pass));
}

void PlayerMoves::SendDrawCardFromDeck()
{
    if (Game().IsInReconnect())
        return;
    SendMove(Builder::BuildSimplePlayCommand(Move::Draw));
}

void PlayerMoves::SendPickUpCardFromDiscardPile()
{
    if (Game().IsInReconnect())
        return;
    SendMove(Builder::BuildSimplePlayCommand(Move::Pickup));
}

void PlayerMoves::SendDiscardCard(Card card, const std::vector<CardsList>& melds)
{
    SendMove(Builder::BuildSimplePlayCommand(Move::Discard, card, melds));
}

void PlayerMoves::SendDrawDiscard(const std::vector<CardsList>& melds)
{
    SendMove(Builder::BuildSimplePlayCommand(Move::DrawDiscard, {}, melds));
}

void PlayerMoves::SendPickUpDiscard()
{
    SendMove(Builder::BuildSimplePlayCommand(Move::PickDiscard));
}

void PlayerMoves::SendKnock(GinHand hand)
{
    // The discard travels as a move of its own, so it must not be among the leftovers too.
    hand.leftovers.Remove(hand.discardCard);
    SendMove(Builder::BuildKnockPlayCommand(hand.melds, hand.leftovers, hand.discardCard));
}

}
