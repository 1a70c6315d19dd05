/*
 * Checks the small types that the meld finders are built on: Meld, GinHand, AddOperation and the
 * card comparers. Meld and GinHand are built straight from card strings, without a search, so the
 * expected values follow from the cards in each test.
 */
#include "rummy/models/AddOperation.h"
#include "rummy/rules/CardComparers.h"
#include "rummy/rules/GinHand.h"
#include "support/ErrorText.h"

using namespace rummy;

TEST(Meld, NeedsThreeCards)
{
    EXPECT_EQ(ErrorText([] { Meld(CardsList("5H6H"), Meld::RUN); }),
              "cannot create meld with less than 3 cards");
}

TEST(Meld, IsEqualByTypeAndCards)
{
    const Meld run(CardsList("5H6H7H"), Meld::RUN);
    // The order of the cards doesn't matter for equality, but their type and number do.
    EXPECT_EQ(run, Meld(CardsList("7H5H6H"), Meld::RUN));
    EXPECT_NE(run, Meld(CardsList("5H6H7H"), Meld::SET));
    EXPECT_NE(run, Meld(CardsList("5H6H7H8H"), Meld::RUN));

    // The same product of hash codes, yet other cards.
    EXPECT_NE(Meld(CardsList("AC*J3C"), Meld::RUN), Meld(CardsList("6C7C*J"), Meld::RUN));
    EXPECT_NE(Meld(CardsList("2C2D$J"), Meld::SET), Meld(CardsList("4C4D4H"), Meld::SET));
}

TEST(Meld, InterchangesItsJoker)
{
    // Only the first joker is exchanged, so *J$J5H ends up with two of the same kind.
    const std::pair<const char*, const char*> cases[] = {
        {"5H*J6H", "5H$J6H"}, {"5H$J6H", "5H*J6H"}, {"*J$J5H", "$J$J5H"}};
    for (const auto& [cards, twin] : cases)
        EXPECT_EQ(Meld(CardsList(cards), Meld::RUN).InterchangeJoker().ToString(), twin);
}

TEST(Meld, DescribesItself)
{
    const Meld run(CardsList("5H6H7H"), Meld::RUN);
    EXPECT_EQ(run.MeldInfo(), "3 RUN 5H6H7H");
    // One common card is enough to overlap, and it must match in suit as well: 6H does, 6D
    // doesn't.
    EXPECT_TRUE(run.OverlappingWith(CardsList("2C6H")));
    EXPECT_FALSE(run.OverlappingWith(CardsList("2C6D")));
    EXPECT_EQ((AddOperation{Card("5H"), "2", true, 0}).ToString(), "5H2L0");
}

TEST(GinHand, AddsUpAndPrints)
{
    // The melds, where each one starts in the laid-out hand, the leftovers including the discard,
    // and the discard.
    const GinHand hand({{CardsList("5H6H7H"), Meld::RUN}, {CardsList("KSKDKC"), Meld::SET}}, {0, 3},
                       CardsList("2C3D9S"), Card("9S"));
    // The discard doesn't count: 2 + 3 without the 9S.
    EXPECT_EQ(hand.deadwood, 5);
    EXPECT_TRUE(hand.CanDiscard());
    EXPECT_EQ(hand.ToString(), "5H6H7HKSKDKC2C3D9S");
    EXPECT_EQ(hand.FullInfo(), "melds: <5H6H7H><KSKDKC>leftovers: 2C3D discard: 9S DW: 5");
}

TEST(GinHand, KnocksWithinTheLimitAndWithACardToThrow)
{
    struct Case {
        const char* leftovers;
        const char* discard;
        bool canKnock, canGin;
    };
    // The limit itself still allows a knock: 7 + 3 = 10 passes and 7 + 4 = 11 doesn't. A limit of
    // 0 asks for no deadwood besides the discard. Without a card to throw, both limits refuse.
    const Case cases[] = {
        {"7C3DKS", "KS", true, false},
        {"7C4DKS", "KS", false, false},
        {"KS", "KS", true, true},
        {"", "", false, false},
    };
    for (const auto& [leftovers, discard, canKnock, canGin] : cases) {
        const GinHand hand({}, {}, CardsList(leftovers), *discard ? Card(discard) : Card());
        EXPECT_EQ(hand.CanKnock(10), canKnock) << leftovers;
        EXPECT_EQ(hand.CanKnock(0), canGin) << leftovers;
    }
}

TEST(Meld, TellsItsTypeByTheNaturalCards)
{
    // Different natural ranks make a run, equal ones a set. A single natural card with two jokers
    // counts as a set.
    for (const auto& [cards, type] :
         {std::pair("5H*J7H", Meld::RUN), {"5H*J5S", Meld::SET}, {"5H*J$J", Meld::SET}})
        EXPECT_EQ(Meld::GetMeldType(CardsList(cards)), type) << cards;
}

TEST(CardComparers, PlaceTheAce)
{
    const auto sorted = [](auto comparer) {
        CardsList cards("KHAHADAC2H*JKC2C");
        std::sort(cards.begin(), cards.end(), comparer);
        return cards.ToString();
    };
    // The set order goes by rank and then by suit. The two run orders go by suit first and differ
    // in whether the Ace comes before the two or after the King. The joker is last in all three.
    EXPECT_EQ(sorted(CardSetComparer()), "ACADAH2C2HKCKH*J");
    EXPECT_EQ(sorted(AceLowCardRunComparer()), "AC2CKCADAH2HKH*J");
    EXPECT_EQ(sorted(AceHighCardRunComparer()), "2CKCACAD2HKHAH*J");
}
