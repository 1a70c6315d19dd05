/*
 * Plays gin rounds from fixed cards and checks the deal, the verdicts on moves, the choices of the
 * bot and the scoring of knocks. Dealt makes a round in which North moves first, MoveOf turns the
 * client's text into a move, and Play changes the round and returns a verdict. A knock is written
 * as one group of moves: 6 with the deadwood, a 4 for each meld and 3 with the discard. Once a
 * knock is accepted, round.result holds the winner, the points and what the defender has left.
 */
#include "server/rules/RulesTest.h"

#include "engine/core/Error.h"
#include "server/bots/Bot.h"

namespace server {

using enum Verdict;

// The sizes follow from the deck: 52 cards less two hands of 10 and the up card leave 31, and two
// jokers make it 33. Variant F leaves 19, so it plays with 40 cards. In variant O the up card sets
// the limit: a four gives 4, a queen 10 and an ace 0.
TEST(GinTest, VariantsDealTheirCardsAndLimits)
{
    const struct {
        char variant, subVariant;
        const char* upCard;
        size_t hand, stock;
        int knockLimit;
    } cases[] = {
        {'R', 'R', "4H", 10, 31, 10}, {'R', 'G', "4H", 10, 31, 0},  {'G', 'R', "4H", 10, 31, 0},
        {'O', 'R', "4H", 10, 31, 4},  {'O', 'R', "QH", 10, 31, 10}, {'O', 'R', "AH", 10, 31, 0},
        {'F', 'R', "4H", 10, 19, 8},  {'S', 'R', "4H", 7, 37, 7},   {'J', 'T', "*J", 10, 33, 10},
        {'Y', 'R', "$J", 10, 33, 0},
    };
    for (const auto& one : cases) {
        const Round round = Dealt(Rules::OfGin(one.variant, one.subVariant), {.upCard = one.upCard});
        EXPECT_EQ(std::tuple(round.hands[West].size(), round.stock.size(), round.knockLimit),
                  std::tuple(one.hand, one.stock, one.knockLimit))
            << one.variant << one.upCard;
    }
    // A fixed card must be in the deck of the variant, and can be dealt only once. F has no KH,
    // and AS cannot be in both hands.
    EXPECT_THROW(Dealt(Rules::OfGin('F'), {.upCard = "KH"}), engine::ArgumentError);
    EXPECT_THROW(Dealt(Rules::OfGin('R'), {.west = "AS", .north = "AS"}), engine::ArgumentError);
}

TEST(GinTest, RefusesIllegalMoves)
{
    const std::string pickUp = "{{2}}";
    // With the 7S the hand has 11 cards. QHKHAH is no meld here, as the ace does not follow the
    // king. Without it, QH, AH, 5C and 5D count 10 + 1 + 5 + 5 = 21, above the limit of 10. The
    // next knock names just 8 of the 11 cards, which is refused as well. A meld named twice, or a
    // missing discard, is an IllegalCard.
    ExpectVerdicts(Dealt(Rules::OfGin('R'), {.north = "2S3S4SQHKHAH7D7H5C5D", .upCard = "7S"}),
                   {
                       {{"{{1}}"}, IllegalMoveOrder},
                       {{"{{8}}"}, IllegalMoveOrder},
                       {{"{{3,2S}}"}, IllegalMoveOrder},
                       {{"{{0}}", pickUp}, Accepted},
                       {{"{{0}}", "{{0}}", "{{0}}"}, IllegalMoveOrder},
                       {{"{{0}}", "{{0}}", "{{9}}"}, IllegalMoveOrder},
                       {{"{{0}}", "{{0}}", "{{8}}", pickUp}, Accepted},
                       {{pickUp, "{{1}}"}, IllegalMoveOrder},
                       {{pickUp, "{{0}}"}, IllegalMoveOrder},
                       {{pickUp, "{{3,AS}}"}, IllegalCard},
                       {{pickUp, "{{3,2S3S}}"}, IllegalCard},
                       {{pickUp, "{{4,2S3S4S}}"}, IllegalMoveOrder},
                       {{pickUp, "{{7}}"}, IllegalMoveOrder},
                       {{pickUp, "{{6,5C},{4,2S3S4S},{4,QHKHAH},{4,7D7H7S},{3,5D}}"}, IllegalMeld},
                       {{pickUp, "{{6,QHAH5C5D},{4,2S3S4S},{4,7D7H7S},{3,KH}}"}, IllegalKnock},
                       {{pickUp, "{{6,AH},{4,2S3S4S},{4,7D7H7S},{3,KH}}"}, IllegalKnock},
                       {{pickUp, "{{6,AH},{4,2S3S4S},{4,2S3S4S},{4,7D7H7S},{3,KH}}"}, IllegalCard},
                       {{pickUp, "{{6,AH},{4,2S3S4S}}"}, IllegalCard},
                   });
    // The limit is 7 in this variant, so a deadwood of 8C is one too many, while the 7C in the
    // next deal is just enough.
    ExpectVerdicts(Dealt(Rules::OfGin('S'), {.north = "2S3S4S7D7H8C9C", .upCard = "7S"}),
                   {{{pickUp, "{{6,8C},{4,2S3S4S},{4,7D7H7S},{3,9C}}"}, IllegalKnock}});
    ExpectVerdicts(Dealt(Rules::OfGin('S'), {.north = "2S3S4S8D8H7C9C", .upCard = "8S"}),
                   {{{pickUp, "{{6,7C},{4,2S3S4S},{4,8D8H8S},{3,9C}}"}, Accepted}});
    // A joker can be taken only as the opening up card.
    ExpectVerdicts(Dealt(Rules::OfGin('J'), {.upCard = "*J"}),
                   {
                       {{"{{0}}", pickUp}, Accepted},
                       {{pickUp, "{{3,*J}}", pickUp}, IllegalCard},
                       {{pickUp, "{{3,*J}}", "{{9}}"}, IllegalCard},
                   });
}

TEST(GinTest, TheBotTakesAJokerOnlyAsTheOpeningUpCard)
{
    Round round = Dealt(Rules::OfGin('J'), {.upCard = "*J"});
    EXPECT_EQ(ChooseBotMove(round).kind, MoveKind::PickUp);
    Play(round, North, {MoveKind::PickUp});
    Play(round, North, {MoveKind::Discard, CardsOf("*J")});
    // The same joker is on the pile again, now as North's discard, so West has to draw.
    EXPECT_EQ(ChooseBotMove(round).kind, MoveKind::Draw);
}

// The knocker is left with 5 points. In the first case the defender keeps QH, QD, 8H and 2H, which
// make 30, so North gets 30 - 5 = 25. In the second, 7S and 8S go onto the spade run and 3 points
// remain: West wins the difference of 2 and 25 for the undercut.
TEST(GinTest, ScoresAKnockAgainstTheBestDefence)
{
    const std::string knock = "{{6,5C},{4,4S5S6S},{4,KHKDKC},{4,7D7H7C},{3,9H}}";
    const struct {
        const char* defender;
        const char* deadwood;
        Seat winner;
        int points;
    } cases[] = {
        {"2D3D4D9C0CJCQHQD8H2H", "QHQD8H2H", North, 25},
        {"2D3D4D9C0CJC8S7S2HAH", "2HAH", West,
         27}, // the seven goes onto the run, which lets the eight follow
        {"2D3D4D9C0CJCKS3S2H3H", "2H3H", West, 25}, // a tie is an undercut
        {"3S3D3H3C2SAS9C0CJC6H", "6H", North, 1},   // the fourth three is of more use in a run
        {"2D3D4D9C0CJCQC*J8SKS", "", West, 30},     // the joker bridges the gap to the eight
    };
    for (const auto& one : cases) {
        Round round =
            Dealt(Rules::OfGin('J'), {.west = one.defender, .north = "4S5S6SKHKDKC7D7H5C9H", .upCard = "7C"});
        Play(round, North, {MoveKind::PickUp});
        ASSERT_EQ(Play(round, North, MoveOf(knock)), Accepted);
        EXPECT_EQ(ToText(round.result->shown[West].deadwood), one.deadwood);
        // West can win only by an undercut here, so the flag is expected exactly when West is the
        // winner.
        EXPECT_EQ(std::tuple(round.result->winner, round.result->points, round.result->isUndercut),
                  std::tuple(one.winner, one.points, one.winner == West))
            << one.defender;
    }
}

TEST(GinTest, LaysOffBesideJokers)
{
    const struct {
        FixedCards cards;
        const char *knock, *deadwood;
    } cases[] = {
        // The 3C fits both runs, but only on the second one it makes room for the 4C.
        {{.west = "3C4C9H0HJHKSKD8S6H2S", .north = "AC2C*J5C6C7C8D9D0DAH", .upCard = "JS"},
         "{{6,AH},{4,AC2C*J},{4,5C6C7C},{4,8D9D0D},{3,JS}}",
         "KSKD8S6H2S"},
        // One card with both jokers is a set, to which no run can be added.
        {{.west = "2D3D4D8C9C0CACQD0H2S", .north = "4S5S6SKHKDKC7H$J*J5C", .upCard = "9S"},
         "{{6,5C},{4,4S5S6S},{4,KHKDKC},{4,7H$J*J},{3,9S}}",
         "ACQD0H2S"},
    };
    for (const auto& one : cases) {
        Round round = Dealt(Rules::OfGin('J'), one.cards);
        // Both knocks discard the very card that is picked up here, which is allowed.
        Play(round, North, {MoveKind::PickUp});
        ASSERT_EQ(Play(round, North, MoveOf(one.knock)), Accepted);
        EXPECT_EQ(ToText(round.result->shown[West].deadwood), one.deadwood);
    }
}

}
