#include "server/match/Cheats.h"

#include <algorithm>

namespace server::cheats {

namespace {

// Moves all cards but the top ones to the bottom of the pile.
void ShortenStock(Round& round, size_t length)
{
    const auto rest = round.stock.end() - ptrdiff_t(std::min(length, round.stock.size()));
    round.pile.insert(round.pile.begin(), round.stock.begin(), rest);
    round.stock.erase(round.stock.begin(), rest);
}

// Deals the round again. The player to move stays the same, and draws again if that had happened.
void Redeal(Round& round, Seat seat, const std::string& hand, const std::string& otherHand,
            engine::data::Random& random)
{
    const size_t length = 2 * round.rules.handSize;
    FixedCards fixed{hand.substr(0, length), otherHand.substr(0, length), "8S", "0D0C"};
    if (seat == North)
        std::swap(fixed.west, fixed.north);
    Round dealt = Deal(round.rules, round.toMove, random, fixed);
    dealt.phase = Phase::Play;
    dealt.dealer = round.dealer;
    dealt.knockLimit = round.knockLimit;
    dealt.turnsPlayed = round.turnsPlayed;
    // The stock keeps its length, which the answer doesn't tell.
    const bool isStockFull = round.stock.size() == dealt.stock.size();
    if (round.turn.hasDrawn)
        Play(dealt, dealt.toMove, {isStockFull ? MoveKind::PickUp : MoveKind::Draw});
    ShortenStock(dealt, round.stock.size());
    round = std::move(dealt);
}

void MakeRoundDecisive(MatchState& match, Seat winner)
{
    match.scores[winner] = std::max(match.scores[West], match.scores[North]);
    match.table.rounds = match.roundNumber;
}

// Takes points from a winner who would otherwise reach the target.
void LeaveMatchOpen(MatchState& match, Seat winner, int mostPoints)
{
    if (match.table.targetPoints > 0)
        match.scores[winner] = std::clamp(match.table.targetPoints - mostPoints - 1, 0, match.scores[winner]);
}

}

void ArrangeGin(MatchState& match, GinOutcome outcome, engine::data::Random& random)
{
    using enum GinOutcome;
    Round& round = match.round;
    if (outcome == HitTheWall)
        return ShortenStock(round, round.rules.wall + !round.turn.hasDrawn);
    const Seat winner = outcome <= WinMatchByKnock ? round.toMove : Other(round.toMove);
    const bool isGin = int(outcome) % 2 == 1 || round.knockLimit == 0;
    const std::string firstCard = isGin ? "AS" : "AD";
    // Every variant has these cards, and the first seven make a hand of 7 Go. The loser has little deadwood,
    // so that a gin stays below the lowest target, and yet too much to knock after a turn.
    Redeal(round, winner, firstCard + "2S3S4S5H6H7H9C9D9S", "AC2C3C4C8C6D5D2H3H4H", random);
    constexpr int mostPoints = 49; // with the bonus, if the loser keeps a ten in place of the five
    if (outcome == WinMatchByGin || outcome == WinMatchByKnock || outcome >= LoseMatchByGin)
        MakeRoundDecisive(match, winner);
    else
        LeaveMatchOpen(match, winner, mostPoints);
}

void ArrangeRummy51(MatchState& match, Rummy51Deal deal, engine::data::Random& random)
{
    constexpr const char* contract = "KCKDKSQCQDQH";
    constexpr const char* hunt = "2S3S4S5S5H6H7HKCKDKSQCQDQH";
    constexpr const char* jokers = "*JKCKD$JQCQD";
    constexpr struct {
        const char* hand;
        bool isOpponents = false;
    } deals[] = {
        {contract},     {contract, true},       {hunt}, {hunt, true}, {jokers},
        {jokers, true}, {"AS2S3SQHKHAHACADAS"}, {""},
    };
    const auto [hand, isOpponents] = deals[int(deal) - 1];
    Round& round = match.round;
    Redeal(round, isOpponents ? Other(round.toMove) : round.toMove, hand, "", random);
    if (deal == Rummy51Deal::HitTheWall)
        ShortenStock(round, 2);
}

void EndWithGap(MatchState& match, Seat winner, int gap)
{
    int& winnersScore = match.scores[winner];
    const int finalScore =
        std::max({match.scores[Other(winner)] + gap, match.table.targetPoints, winnersScore + 1});
    match.scores[Other(winner)] = finalScore - gap;
    match.table.rounds = match.roundNumber;
    match.round.result = RoundResult{.winner = winner, .points = finalScore - winnersScore};
    match.round.phase = Phase::BetweenRounds;
}

}
