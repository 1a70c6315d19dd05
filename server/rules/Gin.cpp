/*
 * Checks a knock and settles the round that it ends. Knock first accounts for all cards the
 * knocker names, then orders the melds, and only then lets Defend find the other player's cheapest
 * hand. Defend combines the splits from MeldSearch with the lay-offs that LayOffAll finds, and
 * Score compares what is left on both sides. The round is not changed until all checks have
 * passed.
 */
#include "server/rules/Gin.h"

#include "server/rules/MeldSearch.h"

#include <algorithm>
#include <set>

namespace server::gin {

namespace {

constexpr int ginBonus = 25;
constexpr int undercutBonus = 25;
constexpr int jokerValue = 15;

std::vector<TableMeld> Numbered(const std::vector<Cards>& melds, Seat owner)
{
    std::vector<TableMeld> numbered;
    for (const Cards& meld : melds)
        numbered.push_back({LetterOf(owner) + std::to_string(numbered.size() + 1), meld});
    return numbered;
}

// The knocker's melds while the defender lays off on them.
struct LayingOff {
    std::vector<TableMeld> melds;
    Cards deadwood;
    std::vector<LayOff> layOffs{};

    // Moves one deadwood card onto a meld and records it. The card is erased last, because the
    // lay-off is still read from its place, and all later indexes shift then.
    bool Try(size_t card, size_t meld, Side side)
    {
        auto extended = Extended(melds[meld].cards, {deadwood[card]}, side, Aces::Low);
        if (!extended)
            return false;
        melds[meld].cards = std::move(*extended);
        layOffs.push_back({deadwood[card], melds[meld].id, side});
        deadwood.erase(deadwood.begin() + ptrdiff_t(card));
        return true;
    }

    // Stops at the first card that fits, as the move changes both the deadwood and the ends of
    // that meld. The caller starts over until nothing fits.
    bool TryAnyNatural(bool onSets)
    {
        for (size_t meld = 0; meld < melds.size(); ++meld)
            for (size_t card = 0; card < deadwood.size() && IsSet(melds[meld].cards) == onSets; ++card)
                if (!deadwood[card].IsJoker() &&
                    (Try(card, meld, Side::Left) || Try(card, meld, Side::Right)))
                    return true;
        return false;
    }
};

// A natural card goes onto a run rather than a set, because there it makes room for another. A joker is tried
// in every place.
LayingOff LayOffAll(LayingOff start)
{
    // Sets get a card only when no run takes one, and after that the runs are tried again. Each
    // success shortens the deadwood, so this ends.
    while (start.TryAnyNatural(false) || start.TryAnyNatural(true))
        continue;
    LayingOff best = start;
    // Without a joker this equals the size of the deadwood, and the loop below does not run.
    const size_t joker =
        size_t(std::ranges::find_if(start.deadwood, &Card::IsJoker) - start.deadwood.begin());
    for (size_t meld = 0; meld < start.melds.size() && joker < start.deadwood.size(); ++meld) {
        for (const Side side : {Side::Left, Side::Right}) {
            LayingOff next = start;
            if (!next.Try(joker, meld, side))
                continue;
            // The joker may open a place for a natural card: on 5-6-7 it stands for the 8, and
            // then a 9 of that suit fits. The recursion also places a second joker.
            next = LayOffAll(std::move(next));
            if (ValueOf(next.deadwood) < ValueOf(best.deadwood))
                best = std::move(next);
        }
    }
    return best;
}

ShownHand Defend(const Cards& hand, Seat seat, const std::vector<TableMeld>& openMelds)
{
    std::optional<ShownHand> best;
    // Compares the deadwood value first and then the number of lay-offs, so of two equally cheap
    // hands the one with fewer lay-offs wins.
    const auto cost = [](const auto& shown) {
        return std::pair(ValueOf(shown.deadwood), shown.layOffs.size());
    };
    std::set<MeldSearch::Selection> tried;
    const MeldSearch search(hand, Aces::Low);
    search.ForEachSplit([&](MeldSearch::Melds melds, MeldSearch::Selection rest) {
        // Splits with the same rest leave the same cards to lay off, so the first of them stands
        // for all.
        if (!tried.insert(rest).second)
            return;
        // A card that fits between two runs may make room for another on only one of them.
        auto targets = openMelds;
        // Numbered gives the melds in rising order of their ids, so this goes through all orders
        // before it wraps. With no open melds it runs once.
        do {
            const LayingOff laid = LayOffAll({targets, search.CardsOf(rest)});
            if (!best || cost(laid) < cost(*best))
                best = {Numbered(search.CardsOf(melds), seat), laid.layOffs, laid.deadwood};
        } while (std::ranges::next_permutation(targets, {}, &TableMeld::id).found);
    });
    // The first split has no melds and is not skipped, so there is a best hand even if nothing can
    // be melded.
    return *best;
}

RoundResult Score(Seat knocker, std::array<ShownHand, 2> shown)
{
    const int own = ValueOf(shown[knocker].deadwood);
    const int other = ValueOf(shown[Other(knocker)].deadwood);
    // Gin is tested before the undercut, so a defender who also has 0 can't undercut it.
    if (own == 0)
        return {.winner = knocker, .points = ginBonus + other, .isGin = true, .shown = shown};
    // A tie goes to the defender. With 8 against 5 the defender gets 25 + 8 - 5 = 28 points; with
    // 3 against 20 the knocker gets 17.
    if (other <= own)
        return {.winner = Other(knocker),
                .points = undercutBonus + own - other,
                .isUndercut = true,
                .shown = shown};
    return {.winner = knocker, .points = other - own, .shown = shown};
}

}

int ValueOf(Card card)
{
    return card.IsJoker() ? jokerValue : std::min<int>(card.rank, 10);
}

int ValueOf(const Cards& deadwood)
{
    int sum = 0;
    for (const Card card : deadwood)
        sum += ValueOf(card);
    return sum;
}

std::optional<Cards> InMeldOrder(const Cards& cards)
{
    // Cards that are a meld as given keep their order, and so the places of their jokers.
    if (IsMeld(cards, Aces::Low))
        return cards;
    std::optional<Cards> ordered;
    const MeldSearch search(cards, Aces::Low);
    search.ForEachSplit([&](MeldSearch::Melds melds, MeldSearch::Selection rest) {
        // Accepts only a split in which one meld uses all the cards: 7H 5H 6H comes back as 5H 6H
        // 7H.
        if (melds.size() == 1 && rest == 0)
            ordered = search.CardsOf(*melds.front());
    });
    return ordered;
}

Verdict Knock(Round& round, const Move& move)
{
    const Seat seat = round.toMove;
    // Takes the discard, the deadwood and the melds out of the hand in turn. Once a card is
    // missing, the nullopt is carried through to the check below, so no card can be named twice
    // unless it is held twice.
    const auto kept = move.cards.size() == 1 ? Without(round.hands[seat], move.cards) : std::nullopt;
    auto unnamed = kept ? Without(*kept, move.deadwood) : std::nullopt;
    for (const Cards& meld : move.melds)
        unnamed = unnamed ? Without(*unnamed, meld) : std::nullopt;
    if (!unnamed)
        return Verdict::IllegalCard;

    std::vector<Cards> melds;
    for (const Cards& meld : move.melds) {
        const auto ordered = InMeldOrder(meld);
        if (!ordered)
            return Verdict::IllegalMeld;
        melds.push_back(*ordered);
    }
    // Cards left over here were neither melded nor declared as deadwood.
    if (!unnamed->empty() || ValueOf(move.deadwood) > round.knockLimit)
        return Verdict::IllegalKnock;

    std::array<ShownHand, 2> shown;
    shown[seat] = {.melds = Numbered(melds, seat), .deadwood = move.deadwood};
    // After gin the defender gets no melds to lay off on.
    const auto openMelds = move.deadwood.empty() ? std::vector<TableMeld>() : shown[seat].melds;
    shown[Other(seat)] = Defend(round.hands[Other(seat)], Other(seat), openMelds);
    round.hands[seat] = *kept;
    round.pile.push_back(move.cards.front());
    round.result = Score(seat, std::move(shown));
    return Verdict::Accepted;
}

}
