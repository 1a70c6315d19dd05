/*
 * Checks Rummy51Melds with tables of hands, from judging single melds to laying out a whole hand.
 * An Ace may stand before the two or after the King, a set holds at most four cards, and jokers
 * fill gaps or lengthen runs. GetOptimumMelds picks melds from a hand in any order,
 * ArrangeOptimalHand puts melds in front and the rest behind, and FindNeighbourMelds reads melds
 * from cards that lie side by side. The last two also take the points still missing to open, and
 * prefer melds that reach them where that is possible.
 */
#include "rummy/rules/Rummy51Melds.h"

#include "rummy/rules/MeldCodes.h"

using namespace rummy;

TEST(Rummy51Melds, FindsTheBestMelds)
{
    struct Case {
        const char* hand;
        const char* melds;
        int deadwood;
    };
    const Case cases[] = {
        {"5H6H8H9H*J", "5H6H*J8H9H", 0},
        {"QHKHAH2C", "QHKHAH", 2},
        {"AHKHQHAC2C3C", "AC2C3C QHKHAH", 0},
        // The second run of a pair gets the other joker.
        {"5H6H9C0C*J$J", "9C0C*J 5H6H$J", 0},
        // The same run twice, which two packs allow.
        {"7H8H9HKSKDKC9H8H7H", "KCKDKS 7H8H9H 7H8H9H", 0},
        {"7H8H9H7H8H9HAC", "7H8H9H 7H8H9H", 11},
        // Jokers beyond two are dealt out as well.
        {"5H6H9C0C3S4S*J$J$J", "9C0C*J 5H6H$J 3S4S$J", 0},
        {"ACADKHKSQCQDJHJS0C0D9H9S8C8D", "", 130},
        {"AC*J", "", 26},
        {"", "", 0},
    };
    for (const auto& [hand, melds, deadwood] : cases) {
        const auto best = Rummy51Melds::GetOptimumMelds(CardsList(hand));
        EXPECT_EQ(Codes(best.myOptimumMelds), melds) << hand;
        EXPECT_EQ(best.myDeadwood, deadwood) << hand;
    }
}

TEST(Rummy51Melds, ListsEveryMeldOfAHand)
{
    const auto melds = [](const char* hand, bool runOverSets) {
        return Codes(Rummy51Melds::GetAllMeldsInHand(CardsList(hand), runOverSets));
    };
    // The flag changes the order of the list, not its content: it decides whether runs or sets
    // come first.
    EXPECT_EQ(melds("5H6H7H7C7D", false), "7C7D7H 5H6H7H");
    EXPECT_EQ(melds("5H6H7H7C7D", true), "5H6H7H 7C7D7H");
    EXPECT_EQ(melds("QHKH*J", false), "*JQHKH QHKH*J") << "the joker counts one more as an Ace";
    // At the low end the joker would be a four and make 15, at the high end a seven and make 18,
    // so just the better one is listed.
    EXPECT_EQ(melds("5H6H*J", false), "5H6H*J");
    EXPECT_EQ(melds("5H8H*J$J", true), "5H*J$J8H 5H*J$J 8H*J$J") << "a card and two jokers are a set";
    // With three jokers in the hand, melds that differ only in the kind of joker are listed once:
    // KHKS*J appears, KHKS$J doesn't.
    EXPECT_EQ(melds("KHKS*J*J$J", true), "KHKS*J$J KHKS*J KS*J$J KH*J$J");
}

TEST(Rummy51Melds, FindsMeldsOfNeighboursOnly)
{
    // The result need not follow the hand: the run of hearts comes first wherever it lies. In
    // 7H8H9H9S9C the nine of hearts goes to the set, which leaves 7 + 8 = 15, where the run would
    // leave 18.
    const std::pair<const char*, const char*> cases[] = {
        {"5H6H7H8H2C2D2S", "5H6H7H8H 2C2D2S"},
        {"2C2D2S5H6H7H8H", "5H6H7H8H 2C2D2S"},
        {"5H9C6H7H", ""},
        {"7H8H9H7H8H9H", "7H8H9H 7H8H9H"},
        {"9C9H9S*JKDAD", "9C9H9S *JKDAD"},
        {"5H6H7H8H8S8C", "5H6H7H 8H8S8C"},
        {"7H8H9H9S9C", "9H9S9C"},
        {"9H8H7H", ""},
        {"5H", ""},
    };
    for (const auto& [hand, codes] : cases) {
        std::vector<Meld> melds;
        for (const auto& [start, meld] : Rummy51Melds::FindNeighbourMelds(CardsList(hand)))
            melds.push_back(meld);
        EXPECT_EQ(Codes(melds), codes) << hand;
    }
}

TEST(Rummy51Melds, JudgesMelds)
{
    // An empty type marks an invalid meld. The order of the cards counts here, so 7H6H5H is no run
    // and KHAH*J has no rank left for its joker. Thirteen cards from the two to the Ace are the
    // longest run; a joker in front of them would be a second Ace.
    const std::pair<const char*, std::optional<Meld::MeldType>> cases[] = {
        {"7H7S*J", Meld::SET},
        {"7H7S7D7C", Meld::SET},
        {"5H*J$J", Meld::SET},
        {"7H7H7S", {}},
        {"7H7S8D", {}},
        {"7H7S7D7C*J", {}},
        {"5H6H7H", Meld::RUN},
        {"*J6H7H", Meld::RUN},
        {"AH2H3H", Meld::RUN},
        {"QHKHAH", Meld::RUN},
        {"*J2H3H", Meld::RUN},
        {"5H*J$J8H", Meld::RUN},
        {"KHAH2H", {}},
        {"KH*J2H", {}},
        {"KHAH*J", {}},
        {"5H6S7H", {}},
        {"7H6H5H", {}},
        {"5H*J7H*J9H", {}},
        {"2H3H4H5H6H7H8H9H0HJHQHKHAH", Meld::RUN},
        {"*J2H3H4H5H6H7H8H9H0HJHQHKHAH", {}},
    };
    for (const auto& [codes, type] : cases) {
        // Starts as a run on purpose: a valid set must have its type corrected, while an invalid
        // meld keeps the one it had.
        Meld meld(CardsList(codes), Meld::RUN);
        EXPECT_EQ(Rummy51Melds::IsMeldValid(meld), type.has_value()) << codes;
        EXPECT_EQ(meld.type, type.value_or(Meld::RUN)) << codes;
    }
}

TEST(Rummy51Melds, FormsAMeldOfCardsInAnyOrder)
{
    // Cards that already form a meld keep their order, so the joker in *J5H6H stays a four. Others
    // are sorted, with jokers moved into the gaps: 8H$J5H*J becomes 5H$J*J8H.
    const std::pair<const char*, const char*> cases[] = {
        {"5H6H*J", "5H6H*J"}, {"*J5H6H", "*J5H6H"}, {"7H6H5H", "5H6H7H"}, {"0CJCQC9C", "9C0CJCQC"},
        {"2C4C*J", "2C*J4C"}, {"QHAHKH", "QHKHAH"}, {"3HAH2H", "AH2H3H"}, {"8H$J5H*J", "5H$J*J8H"},
        {"7H*J7S", "7H*J7S"}, {"5H6H8H", ""},       {"5H6H7H9C", ""},     {"5H6H", ""},
    };
    for (const auto& [cards, meld] : cases) {
        const auto formed = Rummy51Melds::FormMeld(CardsList(cards));
        EXPECT_EQ(formed ? formed->ToString() : "", meld) << cards;
    }
}

TEST(Rummy51Melds, TellsWhetherTwoCardsGoTogether)
{
    // The two must touch as neighbours in one suit, or share a rank in different suits. 5H7H fails
    // although a joker could join them, and the same card twice is no pair. A joker goes with the
    // five here.
    const std::pair<const char*, bool> cases[] = {
        {"AH2H", true}, {"2HAH", true},  {"KHAH", true},  {"5H5S", true},
        {"5H$J", true}, {"5H5H", false}, {"5H7H", false}, {"5H6S", false},
    };
    for (const auto& [cards, fit] : cases) {
        const CardsList pair(cards);
        EXPECT_EQ(Rummy51Melds::IsPartOfValidMeld(pair[0], pair[1]), fit) << cards;
    }
}

TEST(Rummy51Melds, CountsRanksAwayFromACard)
{
    // The Ace is reached from both ends, but no step leads across it: two ranks above the King
    // give no card.
    const std::tuple<const char*, int, const char*> cases[] = {
        {"QH", 2, "AH"}, {"2H", -1, "AH"}, {"AH", -1, "KH"}, {"AH", 1, "2H"}, {"KH", 2, "NA"},
    };
    for (const auto& [card, ranks, result] : cases)
        EXPECT_EQ(Rummy51Melds::GetXRanksAway(Card(card), ranks).ToString(), result) << card << ranks;
}

TEST(Rummy51Melds, FindsWhatJokersStandFor)
{
    // The second argument is the joker's position, and the value is worked out from its neighbours
    // in the run.
    EXPECT_EQ(Rummy51Melds::FindJokerValue(CardsList("*J6H7H"), 0), Card("5H"));
    EXPECT_EQ(Rummy51Melds::FindJokerValue(CardsList("QHKH$J"), 2), Card("AH"));

    CardsList run("5H*J7H$J");
    // Takes one known card and its position and counts from there: with 7H at 2, the jokers at 1
    // and 3 become 6H and 8H.
    EXPECT_TRUE(Rummy51Melds::ReplaceJokers(run, Card("7H"), 2));
    EXPECT_EQ(run.ToString(), "5H6H7H8H");
    CardsList beyondAce("*JKHAH$J");
    // Nothing follows the Ace, so the call fails. The list is changed all the same: the first
    // joker has become QH, and the last one stays.
    EXPECT_FALSE(Rummy51Melds::ReplaceJokers(beyondAce, Card("KH"), 1));
    EXPECT_EQ(beyondAce.ToString(), "QHKHAH$J");
}

TEST(Rummy51Melds, ScoresMelds)
{
    struct Case {
        const char* cards;
        Meld::MeldType type;
        int score;
    };
    // A joker counts as the card it stands for: 1 in *J2H3H, but 11 in QHKH*J, which makes 10 + 10
    // + 11 = 31. The cards need not be in rising order: 7H*J5H gives 7 + 6 + 5 = 18.
    const Case cases[] = {
        {"QHKHAH", Meld::RUN, 31}, {"AH2H3H", Meld::RUN, 6},  {"*J2H3H", Meld::RUN, 6},
        {"QHKH*J", Meld::RUN, 31}, {"7H*J5H", Meld::RUN, 18}, {"AHKHQH", Meld::RUN, 31},
        {"JHQHAH", Meld::RUN, 31}, {"7H7S*J", Meld::SET, 21}, {"KHKSKDKC", Meld::SET, 40},
        {"$JAHAS", Meld::SET, 33},
    };
    for (const auto& [cards, type, score] : cases)
        EXPECT_EQ(Rummy51Melds::FindMeldScore(CardsList(cards), type), score) << cards;
    // 18 for the run and 27 for the nines, which count in full although they are passed as a run.
    EXPECT_EQ(
        Rummy51Melds::CalcMeldsPoints({{CardsList("5H6H7H"), Meld::RUN}, {CardsList("9C9D9S"), Meld::RUN}}),
        45);
}

TEST(Rummy51Melds, LaysOutTheBestMeldsAndThenTheOthersByRank)
{
    // In the fourth hand nothing may be thrown, so the run from the Ace to the five wins: it
    // leaves two twos, 4 points, where the set of twos would leave the Ace for 11.
    const std::tuple<const char*, bool, const char*> cases[] = {
        {"KHAS5C7H5H6HKC", false, "5H6H7H5CKCKHAS"},
        {"9C5H6H8H7H9D9S", false, "5H6H7H8H9C9D9S"},
        {"9C5H6H8H7H9D9S", true, "5H6H7H9C9D9S8H"}, // one card is left to discard
        {"AC2C3C4C5C2D2S", false, "AC2C3C4C5C2D2S"},
        {"AC2C3C4C5C2D2S", true, "2C2D2S3C4C5CAC"}, // the ace counts more than both twos, but this wins
        // The joker stands for the three of hearts, which is needed twice.
        {"3SAH3C6D2H3H0H3D5D7D4DAH2H*J", true, "4D5D6D7D3C3D3SAH2H3HAH2H*J0H"},
    };
    for (const auto& [hand, isDiscarding, order] : cases)
        EXPECT_EQ(Rummy51Melds::ArrangeOptimalHand(CardsList(hand), isDiscarding).ToString(), order) << hand;
}

TEST(Rummy51Melds, PrefersMeldsThatOpenToLessDeadwood)
{
    // The first hand melds 18 + 21 + 6 = 45 points when nothing is asked for. Asked for 54, it
    // gives the joker to the Aces instead, for 33 + 21 = 54, and accepts more deadwood. At 55 no
    // choice is enough, so the first layout returns.
    const std::tuple<const char*, int, const char*> cases[] = {
        {"4S6S6D4S3D2DAD4H7D7C5D7HAC$J", 0, "6D6S$J7C7D7HAD2D3D4H4S4S5DAC"},
        {"4S6S6D4S3D2DAD4H7D7C5D7HAC$J", 54, "ACAD$J7C7D7H2D3D4H4S4S5D6D6S"},
        {"4S6S6D4S3D2DAD4H7D7C5D7HAC$J", 55, "6D6S$J7C7D7HAD2D3D4H4S4S5DAC"}, // out of reach
        {"QHKH*J5C5D5H5S2C9D", 50, "5C5D5H5S*JQHKH2C9D"},
        {"QHKH*J5C5D5H5S2C9D", 51, "5C5D5H5SQHKH*J2C9D"}, // with the joker as an Ace
        {"AC2C3C4C5C2D2S", 51, "2C2D2S3C4C5CAC"},         // nothing beats winning the round
    };
    for (const auto& [hand, missing, order] : cases)
        EXPECT_EQ(Rummy51Melds::ArrangeOptimalHand(CardsList(hand), true, missing).ToString(), order)
            << hand << missing;

    // Neighbours in the hand, too: one long run opens, two shorter ones don't.
    const CardsList hand("0CJCQCKCAC2C3C5H8H");
    // The run from the ten to the Ace is worth 40 + 11 = 51 but leaves the two and three of clubs.
    // Ending it at the King frees the Ace for AC2C3C, which leaves less but makes only 40 + 6 =
    // 46. So 51 gives one meld, and 52, which is out of reach, gives two again.
    for (const auto& [missing, melds] : {std::pair(0, 2), std::pair(51, 1), std::pair(52, 2)})
        EXPECT_EQ(Rummy51Melds::FindNeighbourMelds(hand, missing).size(), melds) << missing;
    const CardsList hunt("AD2D3D4D5D2C3C4CAD*J$JQS"); // wins, whatever its melds are worth
    EXPECT_EQ(Rummy51Melds::FindNeighbourMelds(hunt, 51).size(), 3);
}
