/*
 * Plays the table moves of Rummy 51 and scores the player who goes out. Melds may be laid freely
 * within a turn, but those on the table can't be touched until the contract is met, and MayEndTurn
 * refuses a discard that leaves it unmet after laying. The turn counts the points laid and the
 * jokers taken from the table, and Undo restores the copies made at the draw.
 */
#include "server/rules/Rummy51.h"

#include <algorithm>
#include <utility>

namespace server::rummy51 {

namespace {

constexpr int goingOutBonus = 25;
constexpr int huntBonus = 50;
constexpr int jokerPenalty = 25;
constexpr int highAceValue = 11;
constexpr Aces aces = Aces::LowOrHigh;

// Returns the hand without the cards, unless one is missing or none would be left to discard.
std::optional<Cards> HandAfterLaying(const Round& round, const Cards& cards)
{
    auto rest = Without(round.hands[round.toMove], cards);
    return rest && !rest->empty() ? rest : std::nullopt;
}

void TakeFromHand(Round& round, const Cards& rest, const Cards& laid)
{
    round.hands[round.toMove] = rest;
    // Any joker laid pays off one taken from the table. The count stops at 0, so a joker laid
    // earlier gives no credit for a later switch.
    round.turn.jokersToLay = std::max(0, round.turn.jokersToLay - CountJokers(laid));
}

// Returns null also while the player may not touch the melds on the table.
Cards* FindOpenMeld(Round& round, const std::string& id)
{
    const auto found = std::ranges::find(round.melds, id, &TableMeld::id);
    return found != round.melds.end() && HasMetContract(round) ? &found->cards : nullptr;
}

Verdict Lay(Round& round, const Cards& cards)
{
    const auto rest = HandAfterLaying(round, cards);
    // The cards must come in meld order; unlike in gin, they are not sorted here.
    if (!rest || !IsMeld(cards, aces))
        return Verdict::IllegalMeld;
    TakeFromHand(round, *rest, cards);
    // Undo does not turn meldsLaid back, so an id is not given out again in the round.
    round.melds.push_back({LetterOf(round.toMove) + std::to_string(++round.meldsLaid), cards});
    // Only new melds count towards the contract; Add and Switch leave these points alone.
    round.turn.pointsLaid += PointsOf(cards);
    return Verdict::Accepted;
}

Verdict Add(Round& round, const Move& move)
{
    Cards* meld = FindOpenMeld(round, move.meldId);
    const auto rest = HandAfterLaying(round, move.cards);
    const auto extended = meld && rest ? WithAdded(*meld, move.cards, move.side) : std::nullopt;
    if (!extended)
        return Verdict::IllegalLayOff;
    TakeFromHand(round, *rest, move.cards);
    *meld = *extended;
    return Verdict::Accepted;
}

Verdict Switch(Round& round, const Move& move)
{
    Cards* meld = FindOpenMeld(round, move.meldId);
    auto hand = move.cards.size() == 1 ? Without(round.hands[round.toMove], move.cards) : std::nullopt;
    const auto place = meld && hand ? JokerPlaceFor(*meld, move.cards.front()) : std::nullopt;
    if (!place)
        return Verdict::IllegalSwitch;
    // Puts the card in the joker's place and the joker into the hand, which keeps its size.
    hand->push_back(std::exchange((*meld)[*place], move.cards.front()));
    round.hands[round.toMove] = *hand;
    ++round.turn.jokersToLay;
    return Verdict::Accepted;
}

// Goes back to the state right after the draw, however many moves were made. The hasOpened flags
// need no reset, as they change only with a discard.
Verdict Undo(Round& round)
{
    round.hands[round.toMove] = round.turn.handBeforeMelding;
    round.melds = round.turn.meldsBeforeMelding;
    round.turn.pointsLaid = round.turn.jokersToLay = 0;
    return Verdict::Accepted;
}

}

int PenaltyOf(Card card)
{
    return card.IsJoker()           ? jokerPenalty
           : card.rank == Card::ace ? highAceValue
                                    : std::min<int>(card.rank, 10);
}

int PointsOf(const Cards& meld)
{
    // In a set a joker counts like the others: two eights and a joker make 24.
    if (IsSet(meld))
        return int(meld.size()) * PenaltyOf(*std::ranges::find_if_not(meld, &Card::IsJoker));
    // Needs a valid meld, as value() throws if the cards are no run.
    const int start = StartOfRun(meld, aces).value();
    int points = 0;
    // A joker counts as the rank it stands for, so joker-6-7 makes 18. An ace is worth 1 in A-2-3
    // but 11 after the king, so Q-K-A makes 31.
    for (int rank = start; rank < start + int(meld.size()); ++rank)
        points += rank > Card::king ? highAceValue : std::min(rank, 10);
    return points;
}

std::optional<size_t> JokerPlaceFor(const Cards& meld, Card card)
{
    // A joker as the new card skips the loop and gets no place.
    for (size_t place = 0; place < meld.size() && !card.IsJoker(); ++place) {
        if (!meld[place].IsJoker())
            continue;
        Cards switched = meld;
        switched[place] = card;
        // The meld must stay of its kind: a 6H can't turn 5H with two jokers from a set into a
        // run. In 5H, joker, 7H it gets place 1.
        if (IsSet(meld) ? IsSet(switched) : StartOfRun(switched, aces).has_value())
            return place;
    }
    return std::nullopt;
}

std::optional<Cards> WithAdded(const Cards& meld, const Cards& cards, Side side)
{
    // A card that fits a set with a joker takes the joker's place instead.
    if (IsSet(meld) && CountJokers(meld) > 0)
        return std::nullopt;
    return Extended(meld, cards, side, aces);
}

bool HasMetContract(const Round& round)
{
    // Points of this turn count at once, so a player can lay the contract and then add to other
    // melds before the discard.
    return round.hasOpened[round.toMove] || round.turn.pointsLaid >= contract;
}

Verdict PlayOnTable(Round& round, const Move& move)
{
    switch (move.kind) {
    case MoveKind::Meld:
        return Lay(round, move.cards);
    case MoveKind::Add:
        return Add(round, move);
    case MoveKind::Switch:
        return Switch(round, move);
    case MoveKind::Undo:
        return Undo(round);
    default:
        return Verdict::IllegalMoveOrder;
    }
}

Verdict MayEndTurn(const Round& round)
{
    // A player who has laid nothing may end the turn without the contract.
    if (round.turn.pointsLaid > 0 && !HasMetContract(round))
        return Verdict::IllegalContract;
    return round.turn.jokersToLay > 0 ? Verdict::IllegalDiscardAfterSwitch : Verdict::Accepted;
}

RoundResult ScoreGoingOut(const Round& round)
{
    // Must run before the turn passes on, while toMove is still the player who went out. An ace, a
    // joker and a four left to the other player cost 11 + 25 + 4 = 40, which gives 65 points, or
    // 90 for a hunt.
    const bool isHunt = !round.hasOpened[round.toMove];
    int points = isHunt ? huntBonus : goingOutBonus;
    for (const Card card : round.hands[Other(round.toMove)])
        points += PenaltyOf(card);
    return {.winner = round.toMove, .points = points, .isGin = isHunt};
}

}
