#include "server/bots/Bot.h"

#include "server/rules/Gin.h"
#include "server/rules/MeldSearch.h"

#include <algorithm>
#include <climits>

namespace server {

namespace {

using Selection = MeldSearch::Selection;

constexpr int pointsOfKnock = 7; // what one brings in most cases, however late

// The best way to keep all cards but one, or all of a hand that need not discard.
struct Split {
    std::vector<Cards> melds;
    Cards deadwood;
    Card discard;
    int points = INT_MAX;
};

Split BestSplit(const Cards& hand, bool discards)
{
    Split best;
    const MeldSearch search(hand, Aces::Low);
    search.ForEachSplit([&](MeldSearch::Melds melds, Selection rest) {
        int points = 0;
        int highest = 0;
        Selection discard = 0;
        search.ForEachCard(rest, [&](Card card, Selection position) {
            points += gin::ValueOf(card);
            if (discards && gin::ValueOf(card) > highest) {
                highest = gin::ValueOf(card);
                discard = position;
            }
        });
        if ((discard || !discards) && points - highest < best.points)
            best = {search.CardsOf(melds), search.CardsOf(rest & ~discard),
                    discard ? search.CardsOf(discard).front() : Card(), points - highest};
    });
    return best;
}

// Each player has changed half of the hand by then, however large the deck is.
bool IsEarly(const SeatView& view)
{
    return view.turnsPlayed < int(view.handSize);
}

// Late in a round, a knock brings so little that gin is worth waiting for, unless those few points win the
// match.
bool WantsToKnock(const SeatView& view, const Manner& manner, int deadwood)
{
    const Standing& match = view.standing;
    if (deadwood == 0 || deadwood > view.knockLimit)
        return deadwood == 0;
    if (match.pointsToWin <= pointsOfKnock)
        return true;
    if (match.isLastRound)
        return false;
    return IsEarly(view) ? deadwood <= manner.safeKnock : !manner.waitsForGin;
}

bool WantsTopOfPile(const SeatView& view, const Manner& manner)
{
    // Only the opening up card may be taken if it is a joker.
    const Card top = view.pile.back();
    if (top.IsJoker())
        return view.phase == Phase::Pass;
    Cards hand = view.hand;
    hand.push_back(top);
    const Split with = BestSplit(hand, true);
    if (with.discard == top)
        return false;
    // A bot that could knock in any case does better with a card from the stock.
    const Split without = BestSplit(view.hand, false);
    const bool joinsMeld = std::ranges::count(with.deadwood, top) == 0;
    return (with.points < without.points && WantsToKnock(view, manner, with.points)) ||
           (joinsMeld && with.deadwood.size() < without.deadwood.size());
}

// Prefers a card that counts much, has little chance of a meld, and is of no known use to the opponent.
Card ChooseDiscard(const SeatView& view, const Manner& manner, const Cards& unmelded)
{
    if (manner.carelessDiscard)
        return CardAt(*manner.carelessDiscard, unmelded);
    // The value of a card matters less when only gin wins, and hopes matter less as the stock runs out.
    const int valueWeight = view.knockLimit > 0 ? 2 : 0;
    const int outsWeight = IsEarly(view) ? 4 : 3;
    const auto worthKeeping = [&](Card card) {
        int worth = card.IsJoker() ? 1000 : -valueWeight * gin::ValueOf(card);
        for (const Card other : unmelded)
            worth += outsWeight * CountOuts(card, other, Aces::Low, view.pile, 1);
        for (const Card taken : view.pickedUpByOpponent)
            worth += CountOuts(card, taken, Aces::Low, view.pile, 1);
        return std::pair(worth, -card.rank);
    };
    return *std::ranges::min_element(unmelded, {}, worthKeeping);
}

}

Move ChooseGinMove(const SeatView& view, const Manner& manner)
{
    if (!view.turn.hasDrawn) {
        if (!view.turn.mustDrawFromStock && WantsTopOfPile(view, manner))
            return {MoveKind::PickUp};
        return {view.phase == Phase::Pass ? MoveKind::Pass : MoveKind::Draw};
    }
    Split split = BestSplit(view.hand, true);
    if (WantsToKnock(view, manner, split.points))
        return {.kind = MoveKind::Knock,
                .cards = {split.discard},
                .melds = split.melds,
                .deadwood = split.deadwood};
    // A bot that waits keeps a hand with which it could knock.
    if (split.points <= view.knockLimit)
        return {MoveKind::Discard, {split.discard}};
    split.deadwood.push_back(split.discard);
    return {MoveKind::Discard, {ChooseDiscard(view, manner, split.deadwood)}};
}

}
