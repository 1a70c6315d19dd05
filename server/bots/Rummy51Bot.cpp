#include "server/bots/Bot.h"

#include "server/rules/MeldSearch.h"
#include "server/rules/Rummy51.h"

#include <algorithm>

namespace server {

namespace {

using Selection = MeldSearch::Selection;

// Melds that can be laid together, and the cards that stay. At least one stays, to be discarded.
struct Plan {
    std::vector<Cards> melds;
    Cards rest;
    int points = 0;
    bool mayBeLaid = false;
};

int PointsStillNeeded(const SeatView& view)
{
    return view.hasOpened ? 0 : std::max(0, rummy51::contract - view.turn.pointsLaid);
}

// Returns the plan that lays the most cards and meets the contract, or else the one that comes closest to it.
Plan BestPlan(const Cards& hand, int pointsNeeded)
{
    Plan best{.melds = {}, .rest = hand};
    const auto merit = [](bool mayBeLaid, size_t rest, int points) {
        return std::tuple(mayBeLaid, mayBeLaid ? -int(rest) : 0, points);
    };
    const MeldSearch search(hand, Aces::LowOrHigh);
    search.ForEachSplit([&](MeldSearch::Melds melds, Selection rest) {
        const size_t left = size_t(std::popcount(rest));
        if (left == 0 || melds.empty() || (best.mayBeLaid && left > best.rest.size()))
            return;
        int points = 0;
        for (const MeldSearch::Meld* meld : melds)
            points += rummy51::PointsOf(search.CardsOf(*meld));
        const bool mayBeLaid = points >= pointsNeeded || left == 1;
        if (merit(mayBeLaid, left, points) > merit(best.mayBeLaid, best.rest.size(), best.points))
            best = {search.CardsOf(melds), search.CardsOf(rest), points, mayBeLaid};
    });
    return best;
}

std::optional<Move> FindAdd(const std::vector<TableMeld>& melds, Card card)
{
    for (const TableMeld& meld : melds)
        for (const Side side : {Side::Right, Side::Left})
            if (rummy51::WithAdded(meld.cards, {card}, side))
                return Move{MoveKind::Add, {card}, meld.id, side};
    return std::nullopt;
}

// A joker that is taken must be laid again in the same turn, so there has to be a place for it.
std::optional<Move> FindSwitch(const std::vector<TableMeld>& melds, Card card)
{
    for (const TableMeld& meld : melds)
        if (rummy51::JokerPlaceFor(meld.cards, card) && FindAdd(melds, Card()))
            return Move{MoveKind::Switch, {card}, meld.id};
    return std::nullopt;
}

std::optional<Move> FindTableMove(const SeatView& view)
{
    // A joker from the table goes back first, before another card takes its place.
    if (view.turn.jokersToLay > 0) {
        const auto add = FindAdd(view.melds, *std::ranges::find_if(view.hand, &Card::IsJoker));
        return add ? add : Move{MoveKind::Undo};
    }
    for (const auto find : {FindSwitch, FindAdd})
        for (const Card card : view.hand)
            if (auto move = card.IsJoker() ? std::nullopt : find(view.melds, card))
                return move;
    // Jokers are kept for a meld of the bot's own until the hand is too small for one.
    const auto joker = std::ranges::find_if(view.hand, &Card::IsJoker);
    if (joker != view.hand.end() && view.hand.size() <= smallestMeld + 1)
        return FindAdd(view.melds, *joker);
    return std::nullopt;
}

bool WantsPickUp(const SeatView& view)
{
    const Card top = view.pile.back();
    if (view.hasOpened && (FindAdd(view.melds, top) || FindSwitch(view.melds, top)))
        return true;
    Cards hand = view.hand;
    hand.push_back(top);
    const Plan with = BestPlan(hand, PointsStillNeeded(view));
    const Plan without = BestPlan(view.hand, PointsStillNeeded(view));
    const bool laysMoreCards = with.mayBeLaid && with.rest.size() <= without.rest.size();
    return laysMoreCards || (with.points > without.points && std::ranges::count(with.rest, top) == 0);
}

// Prefers a card that has little chance of a meld, counts much, and cannot be added by the opponent.
Card ChooseThrow(const SeatView& view, const Manner& manner, const Cards& unmelded)
{
    if (manner.carelessDiscard)
        return CardAt(*manner.carelessDiscard, unmelded);
    const bool hasRoomForMeld = view.hand.size() > smallestMeld;
    const auto worthKeeping = [&](Card card) {
        int worth = card.IsJoker() ? 1000 : FindAdd(view.melds, card) ? 20 : 0;
        for (const Card other : unmelded)
            worth += hasRoomForMeld ? 4 * CountOuts(card, other, Aces::LowOrHigh, view.pile, 2) : 0;
        // High cards help to meet the contract, and cost points after that.
        return worth + (PointsStillNeeded(view) > 0 ? 1 : -1) * rummy51::PenaltyOf(card) / 2;
    };
    return *std::ranges::min_element(unmelded, {}, worthKeeping);
}

}

Move ChooseRummy51Move(const SeatView& view, const Manner& manner)
{
    if (!view.turn.hasDrawn)
        return {WantsPickUp(view) ? MoveKind::PickUp : MoveKind::Draw};
    if (view.hand.size() == 1)
        return {MoveKind::Discard, view.hand};

    const int pointsNeeded = PointsStillNeeded(view);
    const Plan plan = BestPlan(view.hand, pointsNeeded);
    if (plan.mayBeLaid)
        return {MoveKind::Meld, plan.melds.front()};
    if (pointsNeeded > 0 && view.turn.pointsLaid > 0)
        return {MoveKind::Undo};
    if (const auto move = pointsNeeded == 0 ? FindTableMove(view) : std::nullopt)
        return *move;
    return {MoveKind::Discard, {ChooseThrow(view, manner, plan.rest)}};
}

}
