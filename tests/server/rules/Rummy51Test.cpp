/*
 * Checks the melds, points and moves of Rummy 51. The tests deal fixed cards and then write melds,
 * hands and opening flags straight into the round, which spares them the turns that would lead
 * there. ExpectVerdicts plays each list on a fresh copy, so the cases do not depend on each other,
 * but they do share whatever was last written into the round.
 */
#include "server/rules/RulesTest.h"

#include "server/rules/Rummy51.h"

namespace server {

using enum Verdict;

// An ace counts 1 before a two and 11 after a king or in a set: AH2H3H is 6, QHKHAH is 31. A joker
// counts as the card it stands for. 5H*J$J is taken as three fives, 15, but with 8H it must be a
// run, 5 + 6 + 7 + 8 = 26. Runs have to be given in rising order, and a set has no suit twice and
// no fifth card.
TEST(Rummy51Test, CountsOnlyLegalMelds)
{
    constexpr int illegal = 0;
    const std::pair<const char*, int> cases[] = {
        {"QHKHAH", 31},      {"AH2H3H", 6},       {"*J2H3H", 6},       {"QHKH*J", 31},
        {"7H7S*J", 21},      {"ACADAHAS", 44},    {"5H*J$J", 15},      {"5H*J$J8H", 26},
        {"KHAH2H", illegal}, {"7H6H5H", illegal}, {"7H7H7S", illegal}, {"5H6S7H", illegal},
        {"*JAH2H", illegal}, {"5H6H", illegal},   {"KHAH*J", illegal}, {"7H7S7C7D*J", illegal},
    };
    // The points are asked for only after IsMeld has agreed; a refused meld shows up as 0.
    for (const auto& [text, points] : cases)
        EXPECT_EQ(IsMeld(CardsOf(text), Aces::LowOrHigh) ? rummy51::PointsOf(CardsOf(text)) : illegal, points)
            << text;
}

TEST(Rummy51Test, RefusesIllegalMoves)
{
    const std::string draw = "{{1}}";
    const std::string fifty = "{{4,9C0CJCQCKC}}"; // 49 points
    const std::string kings = "{{4,KHKS*J}}";
    Round round = Dealt(Rules::OfRummy51(), {.north = "9C0CJCQCKCACKHKS*JKD4H8H7H", .stock = "6D"});
    round.melds = {{"W1", CardsOf("5H6H$J")}, {"W2", CardsOf("6C6H6S")}};
    // With two melds counted as laid, North's next one gets the id N3, which the cases below use.
    round.meldsLaid = 2;
    // Melds of 49 points do not open, so after them a discard is refused until move 14 has taken
    // them back. The run from ten to ace makes 40 + 11 = 51 and is enough.
    ExpectVerdicts(round, {
                              {{"{{0}}"}, IllegalMoveOrder},
                              {{fifty}, IllegalMoveOrder},
                              {{"{{14}}"}, IllegalMoveOrder},
                              {{draw, "{{6},{3,4H}}"}, IllegalMoveOrder},
                              {{draw, "{{3,2S}}"}, IllegalDiscard},
                              {{draw, "{{4,2S3S4S}}"}, IllegalMeld},
                              {{draw, "{{4,KHKS4H}}"}, IllegalMeld},
                              {{draw, fifty, "{{3,4H}}"}, IllegalContract},
                              {{draw, fifty, "{{5,AC,N3,1}}"}, IllegalLayOff},
                              {{draw, fifty, "{{13,7H,W1}}"}, IllegalSwitch},
                              {{draw, fifty, "{{14}}", "{{3,4H}}"}, Accepted},
                              {{draw, "{{4,0CJCQCKCAC}}", "{{3,4H}}"}, Accepted}, // exactly 51
                          });

    round.hasOpened[North] = true;
    // The last field of a lay-off is the end of the meld: 0 is the front, where 4H fits before 5H,
    // and 1 the back. Move 13 swaps a card for the joker that stands for it, here 7H for $J. The
    // joker has to be melded before the discard, or the swap taken back with 14.
    ExpectVerdicts(round, {
                              {{draw, "{{5,4H,W1,0}}"}, Accepted},
                              {{draw, "{{5,4H,W1,1}}"}, IllegalLayOff},
                              {{draw, "{{5,4H,W9,0}}"}, IllegalLayOff},
                              {{draw, "{{5,,W1,0}}"}, IllegalLayOff},
                              {{draw, "{{5,6D,W2,1}}"}, Accepted},
                              {{draw, kings, "{{5,KD,N3,1}}"}, IllegalLayOff},
                              {{draw, kings, "{{13,KD,N3}}"}, Accepted},
                              {{draw, "{{13,8H,W1}}"}, IllegalSwitch},
                              {{draw, "{{13,*J,W1}}"}, IllegalSwitch},
                              {{draw, "{{13,7H,W1}}", "{{3,4H}}"}, IllegalDiscardAfterSwitch},
                              {{draw, "{{13,7H,W1}}", "{{4,KHKS$J}}", "{{3,4H}}"}, Accepted},
                              {{draw, "{{13,7H,W1}}", "{{14}}", "{{3,7H}}"}, Accepted},
                          });

    // One card must stay for the discard.
    round.hands[North] = CardsOf("4D5D");
    ExpectVerdicts(round, {{{draw, "{{4,4D5D6D}}"}, IllegalMeld}});
    round.hands[North] = CardsOf("4H");
    // The first lay-off leaves 6D alone in the hand. It would fit W2, but then nothing could be
    // discarded.
    ExpectVerdicts(round, {{{draw, "{{5,4H,W1,0}}", "{{5,6D,W2,1}}"}, IllegalLayOff}});
}

TEST(Rummy51Test, AHuntNeedsNoContractAndScoresTheHigherBonus)
{
    for (const bool hadOpened : {false, true}) {
        Round round = Dealt(Rules::OfRummy51(), {.north = "AC2C3CAD2D3DAH2H3H2S2C2D2H", .stock = "9S"});
        round.hands[West] = CardsOf("*JASKS4S");
        round.hasOpened[North] = hadOpened;
        for (const char* move :
             {"{{1}}", "{{4,AC2C3C}}", "{{4,AD2D3D}}", "{{4,AH2H3H}}", "{{4,2S2C2D2H}}", "{{3,9S}}"})
            ASSERT_EQ(Play(round, North, MoveOf(move)), Accepted) << move;
        // West is left with a joker for 25, an ace for 11, a king for 10 and a four. The bonus is
        // 50 if North had not opened before this turn, otherwise 25. The four melds make 6 + 6 + 6
        // + 8 = 26, which is below 51 and accepted all the same.
        EXPECT_EQ(round.result->points, 25 + 11 + 10 + 4 + (hadOpened ? 25 : 50));
        EXPECT_EQ(round.result->isGin, !hadOpened);
    }
}

}
