#include "rummy/match/PlayerMoves.h"

#include "rummy/match/MatchServices.h"
#include "rummy/match/RummyCommandsBuilder.h"
#include "rummy/match/TableViews.h"

#include "cardGames/match/MatchLife.h"

namespace rummy {

namespace {

using Builder = RummyCommandsBuilder;

constexpr double missingAnswerLimit = 8; // after it the table is fetched

}

REGISTER_COMPONENT(PlayerMoves)

void PlayerMoves::SendMove(const MMessage& move)
{
    // A gesture may outlast the connection. The snapshot that follows takes it back.
    if (GameServer().IsResuming())
        return;
    m_sentMoves.push_back(Move(move.GetComp(1, 0).GetInt(0)));
    GameServer().Send(move);
    Reconnecting().Expect([this] { return m_sentMoves.empty() || Ending().Result(); }, missingAnswerLimit);
}

std::optional<Move> PlayerMoves::TakeSentMove()
{
    if (m_sentMoves.empty())
        return std::nullopt;
    const Move move = m_sentMoves.front();
    m_sentMoves.pop_front();
    return move;
}

void PlayerMoves::SendPassTurn()
{
    if (Game().RummyRules->CanPass())
        SendMove(Builder::BuildSimplePlayCommand(Move::Pass));
}

void PlayerMoves::SendDrawCardFromDeck()
{
    if (Reconnecting().IsInReconnect())
        return;
    Game().CanSort = false;
    SendMove(Builder::BuildSimplePlayCommand(Move::Draw));
}

void PlayerMoves::SendPickUpCardFromDiscardPile()
{
    if (Reconnecting().IsInReconnect())
        return;
    Game().CanSort = false;
    SendMove(Builder::BuildSimplePlayCommand(Move::Pickup));
}

void PlayerMoves::SendDiscardCard(Card card)
{
    Game().CanClientAct = false;
    Game().CanSort = false;
    SendMove(Builder::BuildSimplePlayCommand(Move::Discard, card, ReportMelds()));
}

void PlayerMoves::SendDrawDiscard()
{
    Game().CanClientAct = false;
    SendMove(Builder::BuildSimplePlayCommand(Move::DrawDiscard, {}, ReportMelds()));
}

void PlayerMoves::SendPickUpDiscard()
{
    Game().CanClientAct = false;
    SendMove(Builder::BuildSimplePlayCommand(Move::PickDiscard));
}

// The knock is built from the arrangement that the player sees when the cards have come to rest.
void PlayerMoves::SendKnock()
{
    MatchLife::Knocked(true);
    TableViews::Header()->CloseMenuIfOpen();
    ReportMelds();
    Game().ArrangeHandForKnock([this] {
        GinHand hand = Game().GetMeldsInHand(TableViews::Hand()->GetCardsInHand(true), true);
        hand.Leftovers.Remove(hand.DiscardCard);
        SendMove(Builder::BuildKnockPlayCommand(hand.Melds, hand.Leftovers, hand.DiscardCard));
        TableViews::Hand()->LockHand();
    });
}

std::vector<CardsList> PlayerMoves::GetMelds()
{
    if (Game().currentGameType == GameType::Contract) {
        TableViews::Hand()->DetectMelds();
        const std::vector<Meld> melds = TableViews::Hand()->GetMeldList();
        return {melds.begin(), melds.end()};
    }
    const GinHand hand = Game().GetMeldsInHand(TableViews::Hand()->GetCardsInHand(true), true);
    return {hand.Melds.begin(), hand.Melds.end()};
}

// Returns the melds that go with a move; features that mark cards count those cards as used.
std::vector<CardsList> PlayerMoves::ReportMelds()
{
    const auto melds = GetMelds();
    TableViews::Hand()->UseMarkedCards(melds);
    return melds;
}

}
