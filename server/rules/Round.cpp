/*
 * Deals a round and carries it from move to move. Play refuses moves out of turn and hands the
 * others to PlayOwnTurn, which sends each kind to a function here or to the rules of gin or Rummy
 * 51. A turn is a draw, any table moves and a discard, and Round::turn holds its state until
 * EndTurn clears it. Discard or a knock sets the result, which ends the round.
 */
#include "server/rules/Round.h"

#include "engine/core/Error.h"
#include "engine/data/Random.h"
#include "server/rules/Gin.h"
#include "server/rules/Rummy51.h"

#include <algorithm>

namespace server {

namespace {

// The list must not be empty. In play this holds because Discard ends the round once the stock is
// down to the wall, and each turn that takes from the pile puts a card back.
Card TakeTop(Cards& cards)
{
    const Card top = cards.back();
    cards.pop_back();
    return top;
}

// Removes the named cards from the pack, so later calls and the shuffle can't deal them again. A
// card named more often than the pack holds it throws.
Cards TakeFixed(Cards& pack, const std::string& text, size_t most)
{
    const auto cards = ParseCards(text);
    const auto rest = cards ? Without(pack, *cards) : std::nullopt;
    if (!rest || cards->size() > most)
        throw engine::ArgumentError("These cards cannot be dealt: " + text);
    pack = *rest;
    return *cards;
}

void FillUp(Cards& cards, size_t size, Cards& pack)
{
    while (cards.size() < size)
        cards.push_back(TakeTop(pack));
}

void EndTurn(Round& round)
{
    round.toMove = Other(round.toMove);
    round.turn = {};
    ++round.turnsPlayed;
}

Verdict Pass(Round& round)
{
    if (round.phase != Phase::Pass)
        return Verdict::IllegalMoveOrder;
    round.hasPassed[round.toMove] = true;
    EndTurn(round);
    // The turn has already changed here, so this asks whether the other player passed before. If
    // so, that player has to begin with the stock. The flag must be set after EndTurn, which
    // resets the turn.
    if (round.hasPassed[round.toMove]) {
        round.phase = Phase::Play;
        round.turn.mustDrawFromStock = true;
    }
    return Verdict::Accepted;
}

// In gin, a discarded joker is lost to both players.
bool MayTakeTopOfPile(const Round& round)
{
    return round.rules.isRummy51 || round.phase == Phase::Pass || !round.pile.back().IsJoker();
}

Verdict TakeCard(Round& round, bool isFromPile)
{
    // While passing is possible, only the up card may be taken; after both have passed, the first
    // draw may only come from the stock.
    if (round.turn.hasDrawn || (isFromPile ? round.turn.mustDrawFromStock : round.phase == Phase::Pass))
        return Verdict::IllegalMoveOrder;
    if (isFromPile && !MayTakeTopOfPile(round))
        return Verdict::IllegalCard;
    Cards& hand = round.hands[round.toMove];
    hand.push_back(TakeTop(isFromPile ? round.pile : round.stock));
    if (isFromPile)
        round.pickedUp[round.toMove].push_back(hand.back());
    round.phase = Phase::Play;
    // The copies are made after the draw, so Undo takes back table moves but leaves the drawn card
    // in the hand. Replacing the whole turn also clears mustDrawFromStock.
    round.turn = {.hasDrawn = true, .handBeforeMelding = hand, .meldsBeforeMelding = round.melds};
    return Verdict::Accepted;
}

Verdict Discard(Round& round, const Cards& cards)
{
    const Seat seat = round.toMove;
    auto rest = cards.size() == 1 ? Without(round.hands[seat], cards) : std::nullopt;
    if (!rest)
        return round.rules.isRummy51 ? Verdict::IllegalDiscard : Verdict::IllegalCard;
    // The last card may always be discarded.
    if (round.rules.isRummy51 && !rest->empty()) {
        if (const Verdict verdict = rummy51::MayEndTurn(round); verdict != Verdict::Accepted)
            return verdict;
        // Not reached when the last card goes, so hasOpened still tells ScoreGoingOut whether the
        // player had opened in an earlier turn.
        round.hasOpened[seat] = rummy51::HasMetContract(round);
    }

    round.hands[seat] = std::move(*rest);
    round.pile.push_back(cards.front());
    // Only Rummy 51 gets here with an empty hand, because a gin player still holds a full hand
    // after the discard.
    if (round.hands[seat].empty())
        round.result = rummy51::ScoreGoingOut(round);
    else if (round.stock.size() <= round.rules.wall)
        round.result = RoundResult();
    else
        EndTurn(round);
    return Verdict::Accepted;
}

Verdict TakeAndDiscard(Round& round, bool isFromPile)
{
    const Verdict verdict = TakeCard(round, isFromPile);
    // The drawn card is the last in the hand. The discard can't be refused after the draw has
    // changed the round, since a new turn has no points laid and owes no jokers.
    return verdict == Verdict::Accepted ? Discard(round, {round.hands[round.toMove].back()}) : verdict;
}

Verdict PlayOwnTurn(Round& round, const Move& move)
{
    using enum MoveKind;
    // The enumerators hide the functions of the same name, which is why some calls are qualified
    // with server::.
    if (move.kind == Pass)
        return server::Pass(round);
    if (move.kind == Draw || move.kind == PickUp)
        return TakeCard(round, move.kind == PickUp);
    if (move.kind == DrawAndDiscard || move.kind == PickUpAndDiscard)
        return TakeAndDiscard(round, move.kind == PickUpAndDiscard);
    if (!round.turn.hasDrawn)
        return Verdict::IllegalMoveOrder;
    if (move.kind == Discard)
        return server::Discard(round, move.cards);
    if (round.rules.isRummy51)
        return rummy51::PlayOnTable(round, move);
    return move.kind == Knock ? gin::Knock(round, move) : Verdict::IllegalMoveOrder;
}

}

Rules Rules::OfGin(char variant, char subVariant)
{
    constexpr std::pair<char, Rules> variants[] = {
        {'O', {.knockLimit = std::nullopt}},         // Oklahoma
        {'G', {.knockLimit = 0}},                    // Gin Only
        {'F', {.highestRank = 10, .knockLimit = 8}}, // Faceless
        {'S', {.handSize = 7, .knockLimit = 7}},     // 7 Go
        {'J', {.hasJokers = true}},                  // Jokers
        {'Y', {.hasJokers = true, .knockLimit = 0}}, // Jokers Gin Only
    };
    const auto found = std::ranges::find(variants, variant, &std::pair<char, Rules>::first);
    // An unknown letter gives the default rules: ten cards and a knock limit of 10.
    Rules rules = found == std::end(variants) ? Rules() : found->second;
    // Overrides the limit of the variant, even one that the up card would set.
    if (subVariant == 'G')
        rules.knockLimit = 0;
    return rules;
}

Rules Rules::OfRummy51()
{
    return {.isRummy51 = true, .handSize = 13, .packs = 2, .hasJokers = true, .knockLimit = 0, .wall = 0};
}

Cards Rules::AllCards() const
{
    // There are two jokers however many packs are used, so Rummy 51 has 2 + 2 * 52 = 106 cards.
    Cards cards = hasJokers ? Cards{{0, 0}, {0, 1}} : Cards();
    for (int pack = 0; pack < packs; ++pack)
        for (int8_t suit = 0; suit < Card::suits; ++suit)
            for (int8_t rank = Card::ace; rank <= highestRank; ++rank)
                cards.push_back({rank, suit});
    return cards;
}

Round Deal(const Rules& rules, Seat firstMover, engine::data::Random& random, const FixedCards& fixed)
{
    Round round{.rules = rules,
                .stock = rules.AllCards(),
                .phase = rules.isRummy51 ? Phase::Play : Phase::Pass,
                .dealer = Other(firstMover),
                .toMove = firstMover};
    Cards& pack = round.stock;
    // What remains after both hands and the up card: 52 - 20 - 1 = 31 cards in plain gin. It is
    // computed before fixed cards leave the pack.
    const size_t stockSize = pack.size() - 2 * rules.handSize - 1;
    round.hands = {TakeFixed(pack, fixed.west, rules.handSize), TakeFixed(pack, fixed.north, rules.handSize)};
    round.pile = TakeFixed(pack, fixed.upCard, 1);
    const Cards top = TakeFixed(pack, fixed.stock, stockSize);

    // Shuffles what the fixed cards have left, from the back to the front.
    for (size_t size = pack.size(); size > 1; --size)
        std::swap(pack[size - 1], pack[size_t(random.Next(int(size)))]);
    for (Cards& hand : round.hands)
        FillUp(hand, rules.handSize, pack);
    FillUp(round.pile, 1, pack);
    // Goes in after the hands are filled, which would otherwise draw these cards. The order is
    // reversed because the top is at the back: for "AS2S" the ace is pushed last and drawn first.
    pack.insert(pack.end(), top.rbegin(), top.rend());

    const Card upCard = round.pile.front();
    // If the up card sets the limit, an ace allows only gin and a king allows 10.
    round.knockLimit = rules.knockLimit.value_or(upCard.rank == Card::ace ? 0 : gin::ValueOf(upCard));
    return round;
}

Verdict Play(Round& round, Seat seat, const Move& move)
{
    if (round.result)
        return Verdict::IllegalMoveOrder;
    if (seat != round.toMove)
        return Verdict::WrongPlayer;
    const Verdict verdict = PlayOwnTurn(round, move);
    // A round without a winner has a result too, so this covers a stock that ran out.
    if (round.result)
        round.phase = Phase::BetweenRounds;
    return verdict;
}

}
