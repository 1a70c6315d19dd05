/*
 * Turns a running round into a bot's next move, and scores cards for the strategies. ChooseBotMove
 * narrows the round to a SeatView of the player to move and hands it to the rummy 51 or gin
 * strategy. CardAt serves their careless discards, and CountOuts tells them how much hope a pair
 * of cards has.
 */
#include "server/bots/Bot.h"

#include <algorithm>
#include <utility>

namespace server {

// Most members are references into the round, so a view must not outlive it.
SeatView::SeatView(const Round& round, const Standing& standing)
    : hand(round.hands[round.toMove]),
      pile(round.pile),
      melds(round.melds),
      pickedUpByOpponent(round.pickedUp[Other(round.toMove)]),
      turn(round.turn),
      phase(round.phase),
      turnsPlayed(round.turnsPlayed),
      handSize(round.rules.handSize),
      knockLimit(round.knockLimit),
      hasOpened(round.hasOpened[round.toMove]),
      standing(standing)
{
}

Move ChooseBotMove(const Round& round, const Manner& manner, const Standing& standing)
{
    const SeatView view(round, standing);
    return round.rules.isRummy51 ? ChooseRummy51Move(view, manner) : ChooseGinMove(view, manner);
}

Card CardAt(size_t number, Cards cards)
{
    // Dropping jokers only when another card remains keeps the modulo below from dividing by zero,
    // provided the caller passes at least one card.
    if (std::ranges::any_of(cards, [](Card card) { return !card.IsJoker(); }))
        std::erase_if(cards, [](Card card) { return card.IsJoker(); });
    return cards[number % cards.size()];
}

int CountOuts(Card first, Card second, Aces aces, const Cards& dead, int packs)
{
    const int highest = Card::king + (aces == Aces::LowOrHigh);
    const auto live = [&](int rank, int suit) {
        const Card card{int8_t(rank > Card::king ? Card::ace : rank), int8_t(suit)};
        return rank < Card::ace || rank > highest ? 0 : packs - int(std::ranges::count(dead, card));
    };
    if (first.IsJoker() || second.IsJoker() || first == second)
        return 0;
    if (first.rank == second.rank) {
        int outs = 0;
        for (int suit = 0; suit < Card::suits; ++suit)
            outs += suit == first.suit || suit == second.suit ? 0 : live(first.rank, suit);
        return outs;
    }
    if (first.suit != second.suit)
        return 0;
    int low = std::min(first.rank, second.rank);
    int high = std::max(first.rank, second.rank);
    // An ace near the top moves above the king: ace and queen then want the king between them, ace
    // and king only the queen.
    if (low == Card::ace && high + 2 >= highest && highest > Card::king)
        low = std::exchange(high, highest);
    if (high - low == 1)
        return live(low - 1, first.suit) + live(high + 1, first.suit);
    return high - low == 2 ? live(low + 1, first.suit) : 0;
}

}
