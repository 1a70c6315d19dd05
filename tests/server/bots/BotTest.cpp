// What a bot decides in one position. SelfPlayTest shows how well it plays.
#include "server/rules/RulesTest.h"

#include "server/match/MatchState.h"

namespace server {

namespace {

// Lets North take the up card, which makes eleven cards in gin. The bot then has to choose between
// knocking and discarding.
Round AfterDrawing(const Rules& rules, const FixedCards& fixed)
{
    Round round = Dealt(rules, fixed);
    EXPECT_EQ(Play(round, North, {MoveKind::PickUp}), Verdict::Accepted);
    return round;
}

}

TEST(BotTest, EvenACarelessBotTakesTheCardThatEndsTheRound)
{
    const Manner careless{.carelessDiscard = 3, .safeKnock = 2};
    // With 9S the three nines join the spade run and the three sevens. After KD is thrown only 5C
    // is left. Its 5 points are above the safeKnock of 2, and still the card has to be taken.
    const Round gin =
        Dealt(Rules::OfGin('R'), {.north = "2S3S4S7D7H7C9C9D5CKD", .upCard = "9S"}); // leaves 5 points
    EXPECT_EQ(ChooseBotMove(gin, careless).kind, MoveKind::PickUp);

    // The hand is replaced after the deal, so hasOpened has to be set by hand as well. With 9S the
    // nines are a meld, 5C is the discard, and the hand is empty.
    Round rummy51 = Dealt(Rules::OfRummy51(), {.upCard = "9S"});
    rummy51.hands[North] = CardsOf("9C9D5C");
    rummy51.hasOpened[North] = true;
    EXPECT_EQ(ChooseBotMove(rummy51, careless).kind, MoveKind::PickUp);
}

TEST(BotTest, KnocksWithAGoodHandEarlyOrToWinTheMatch)
{
    const Round early =
        AfterDrawing(Rules::OfGin('R'), {.north = "2S3S4S7D7H7C9C9D8CKD", .upCard = "9S"}); // leaves 8 points
    // The same cards twelve turns later, so that nothing but the time differs between the two
    // rounds.
    Round late = early;
    late.turnsPlayed = 12;
    // The 8 points are just within the hasty limit of 8 and above the patient one of 2. Only a
    // match that 5 more points would win makes the patient bot knock. The last row is the reverse:
    // in the last round, with 15 points needed, even the hasty bot holds back the hand that it
    // knocks with in the first row.
    const Manner hasty{.safeKnock = 8};
    const Manner patient{.safeKnock = 2, .waitsForGin = true};
    const struct {
        const Round& round;
        Manner manner;
        Standing standing;
        MoveKind move;
    } cases[] = {
        {early, hasty, {}, MoveKind::Knock},
        {early, patient, {}, MoveKind::Discard},
        {late, hasty, {.pointsToWin = 50}, MoveKind::Knock},
        {late, patient, {.pointsToWin = 50}, MoveKind::Discard},
        {late, patient, {.pointsToWin = 5}, MoveKind::Knock},
        {late, patient, {.pointsToWin = 5, .isLastRound = true}, MoveKind::Knock},
        {early, hasty, {.pointsToWin = 15, .isLastRound = true}, MoveKind::Discard},
    };
    for (const auto& [round, manner, standing, move] : cases)
        EXPECT_EQ(ChooseBotMove(round, manner, standing).kind, move)
            << round.turnsPlayed << ' ' << manner.safeKnock << ' ' << standing.pointsToWin;
}

TEST(BotTest, TakesNoCardThatIsOfNoUse)
{
    // Three melds of three cards and a queen that counts 10. The eight would lower that to 8,
    // still above the limit of 5. The king counts 10 like the queen, so taking it improves
    // nothing.
    const char* almostGin = "2S3S4S7D7H7C9C9D9HQD";
    const struct {
        char variant;
        const char* hand;
        const char* upCard;
        int safeKnock;
    } cases[] = {
        {'R', almostGin, "8C", 5},              // it would not knock with the eight
        {'R', almostGin, "KC", 10},             // it can knock in any case
        {'Y', "2D8S6S9D5H3C*J5SJD2S", "4H", 5}, // it would discard the four again
    };
    for (const auto& [variant, hand, upCard, safeKnock] : cases) {
        const Round round = Dealt(Rules::OfGin(variant), {.north = hand, .upCard = upCard});
        EXPECT_EQ(ChooseBotMove(round, {.safeKnock = safeKnock}).kind, MoveKind::Pass) << upCard;
    }
}

TEST(BotTest, IsToldThePointsThatWinTheMatch)
{
    constexpr std::pair<int, int> goals[] = {{1, 1}, {50, 0}, {0, 3}, {100, 5}}; // points and rounds
    for (const auto& [points, rounds] : goals)
        for (const int roundNumber : {1, 3, 5})
            for (const std::array scores : {std::array{0, 0}, {30, 45}, {45, 30}, {49, 0}}) {
                MatchState match{.roundNumber = roundNumber, .scores = scores};
                match.table.targetPoints = points;
                match.table.rounds = rounds;
                // Computed from the scores before the round. The loop below then asks
                // WinnerByScore about each possible result, and West must win from pointsToWin on
                // and at no score below it.
                const Standing standing = StandingOf(match, West);
                // Goes to 110 so that even the goal of 100 is passed from a score of 0.
                for (int scored = 1; scored <= 110; ++scored) {
                    // West's score stands first in the array, as West is seat 0.
                    match.scores = {scores[West] + scored, scores[North]};
                    EXPECT_EQ(WinnerByScore(match) == West, scored >= standing.pointsToWin);
                }
            }
}

}
