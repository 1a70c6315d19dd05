#include "server/match/Cheats.h"

#include <algorithm>

namespace server::cheats {

namespace {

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
    if (round.turn.hasDrawn)
        Play(dealt, dealt.toMove, {MoveKind::Draw});
    round = std::move(dealt);
}

void MakeRoundDecisive(MatchState& match, Seat winner)
{
    match.scores[winner] = std::max(match.scores[West], match.scores[North]);
    match.table.rounds = match.roundNumber;
}

}

void ArrangeGin(MatchState& match, GinOutcome outcome, engine::data::Random& random)
{
    using enum GinOutcome;
    Round& round = match.round;
    if (outcome == HitTheWall) {
        const size_t left = std::min(round.stock.size(), round.rules.wall + !round.turn.hasDrawn);
        const auto buried = round.stock.end() - ptrdiff_t(left);
        round.pile.insert(round.pile.begin(), round.stock.begin(), buried);
        round.stock.erase(round.stock.begin(), buried);
        return;
    }
    const Seat winner = outcome <= WinMatchByKnock ? round.toMove : Other(round.toMove);
    const bool isGin = int(outcome) % 2 == 1 || round.knockLimit == 0;
    const std::string firstCard = isGin ? "AS" : "AD";
    Redeal(round, winner, firstCard + "2S3S4S5H6H7H9C9D9S", "0S8C8D6C6D4D2C2H3CAH", random);
    if (outcome == WinMatchByGin || outcome == WinMatchByKnock || outcome >= LoseMatchByGin)
        MakeRoundDecisive(match, winner);
}

void ArrangeHunt(MatchState& match, Seat winner, engine::data::Random& random)
{
    Redeal(match.round, winner, "2S3S4S5S5H6H7HKCKDKSQCQDQH", "", random);
}

void ArrangeContract(MatchState& match, engine::data::Random& random)
{
    Redeal(match.round, match.round.toMove, "KCKDKSQCQDQH", "", random);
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
