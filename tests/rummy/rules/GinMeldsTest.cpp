/*
 * Checks GinMelds with tables of hands written as strings, two characters a card, with 0 for the
 * ten and *J and $J for the jokers. ArrangeOptimalHand may reorder a hand to reach the least
 * deadwood, while GetMeldsInOrderedHand takes melds from cards that already lie side by side. Both
 * name the card to discard if they are told that one is due. The last test uses random hands to
 * see that laying a hand out for a knock keeps its cards.
 */
#include "rummy/rules/GinMelds.h"

#include "dormant/cardGames/cards/CardsListBuilder.h"
#include "rummy/rules/MeldCodes.h"
#include "rummy/rules/NeighbourMelds.h"
#include "support/ErrorText.h"

#include <random>

using namespace rummy;

namespace {

GinHand Arrange(const char* hand, bool isDiscarding = true)
{
    return GinMelds::ArrangeOptimalHand(CardsList(hand), isDiscarding);
}

GinHand ArrangeAsOrdered(const char* hand, bool isDiscarding = true)
{
    return GinMelds::GetMeldsInOrderedHand(CardsList(hand), isDiscarding);
}

}

TEST(GinMelds, ListsEveryMeldOfAHand)
{
    // Shorter melds inside a longer one are listed too: the set of four fives also gives its four
    // sets of three. Nothing lies above the King, so the joker with QHKH goes in front as the
    // Jack. One natural card with two jokers is a meld as well.
    const std::pair<const char*, const char*> cases[] = {
        {"8H6H5H7H", "5H6H7H8H 5H6H7H 6H7H8H"},
        {"5S5H5D5C", "5C5D5H5S 5D5H5S 5C5H5S 5C5D5S 5C5D5H"},
        {"QHKHAH2H", ""},
        {"AH2H3H", "AH2H3H"},
        {"5H7H$J", "5H$J7H"},
        {"QHKH*J", "*JQHKH"},
        {"5H9C*J$J", "5H*J$J 9C*J$J"},
    };
    for (const auto& [hand, melds] : cases)
        EXPECT_EQ(Codes(GinMelds::GetAllMeldsInHand(CardsList(hand))), melds) << hand;
}

TEST(GinMelds, ArrangesTheBestHand)
{
    struct Case {
        const char* hand;
        const char* melds;
        const char* discard;
        // Counted after the discard: in the fifth hand AS and 4S are left over, 4S goes, and 1
        // remains.
        int deadwood;
        bool canKnock;
    };
    // In the third hand the set of sevens leaves 38, or 28 once the ten is thrown. The run 5H6H7H
    // would leave 41, or 31.
    const Case cases[] = {
        {"2D6HJS7C3HQS7D4HKS7S5H", "3H4H5H6H JSQSKS 7C7D7S", "2D", 0, true},
        // All in melds: the last long one gives up a card.
        {"JDQDKD9C9D9H9S3H4H5H6H", "3H4H5H6H 9C9D9H JDQDKD", "9S", 0, true},
        // The 7H serves the run or the set, and the set leaves less.
        {"5H6H7H7C7D2S4CAC8S0D2D", "7C7D7H", "0D", 28, false},
        // Of two cards worth ten, the later one goes.
        {"KC2D4H6S8C0DQH3S5C7D9H", "", "KC", 64, false},
        // Each joker in a meld of its own.
        {"2D0D7D*J$J0S4D6DAS4S5D", "2D*J4D5D6D7D 0D0S$J", "4S", 1, true},
        // The joker stands for a card of the hand: for a ten, for one of two threes, and for a jack.
        {"9H$J0D0SQH4D0H9SJSJH0C", "9H0HJHQH 9S0SJS 0C0D$J", "4D", 0, true},
        {"*J3D9D3H3CAD2DAC2CQC3S", "AC2C3C AD2D3D 3H3S*J", "QC", 9, true},
        {"JSJHJCJD*J8S6C4D7HAC", "JDJHJS*J", "NA", 36, false},
        // Nothing goes above a joker that stands for the King.
        {"ACJD2S4CQD7H8S*JJC$JKS", "*JJDQD$J", "KS", 32, false},
    };
    for (const auto& [hand, melds, discard, deadwood, canKnock] : cases) {
        // A hand of ten has no card to throw, so the hand with four Jacks counts its leftovers in
        // full: 10+8+6+4+7+1 = 36. Its joker replaces JC in the set, because a set holds four
        // cards and a loose joker costs 15 where the Jack costs 10.
        const GinHand best = Arrange(hand, CardsList(hand).size() > 10);
        EXPECT_EQ(Codes(best.melds), melds) << hand;
        EXPECT_EQ(best.discardCard.ToString(), discard) << hand;
        EXPECT_EQ(best.deadwood, deadwood) << hand;
        EXPECT_EQ(best.CanKnock(10), canKnock) << hand;
    }
}

TEST(GinMelds, KeepsATenCardHandWhole)
{
    const GinHand best = Arrange("3H4H5H6H7C7D7SJSQSKS", false);
    EXPECT_EQ(best.deadwood, 0);
    EXPECT_TRUE(best.discardCard.IsNone());
    // No deadwood and still no knock, because CanKnock also needs a card to throw.
    EXPECT_FALSE(best.CanKnock(10));
    // Where each meld starts: the run of four fills 0 to 3, the spades 4 to 6, and the sevens
    // begin at 7.
    EXPECT_EQ(Arrange("2D6HJS7C3HQS7D4HKS7S5H").meldsIdx, (std::vector{0, 4, 7})) << "in the arranged hand";
}

TEST(GinMelds, PutsNearMeldsTogetherAmongTheLeftovers)
{
    const std::pair<const char*, const char*> cases[] = {
        {"ADAH5D", "AHAD5D"},         {"4D5D5S8D", "4D5D5S8D"},     {"4D4SKCKD", "4S4DKDKC"},
        {"ADAH5D5H8D", "ADAH5H5D8D"}, {"ADAH3D3HJD", "AHAD3D3HJD"}, {"5D5H0D0HKH", "5H5D0D0HKH"},
        {"6H6S9H9SQS", "6H6S9S9HQS"}, {"2S3C3S", "2S3S3C"},         {"8H0D0H", "8H0H0D"},
        {"7S0H0SJS", "7S0H0SJS"},
    };
    std::vector<Meld> none;
    for (const auto& [hand, order] : cases) {
        const CardsList cards(hand);
        // No melds are passed, so the whole hand is left over. With true as the last argument,
        // cards that nearly form a meld move together, as 2S3C3S becomes 2S3S3C; with false the
        // given order stays.
        EXPECT_EQ(GinMelds::GetLeftOvers(cards, none, cards.size(), true).cards.ToString(), order);
        EXPECT_EQ(GinMelds::GetLeftOvers(cards, none, cards.size(), false).cards.ToString(), hand);
    }
}

TEST(GinMelds, RefusesHandsOfAnotherSize)
{
    std::vector<Meld> melds{{CardsList("5H6H7H"), Meld::RUN}};
    const auto leftOvers = [&](std::size_t handSize) {
        return ErrorText([&] { GinMelds::GetLeftOvers(CardsList("5H6H7H"), melds, handSize, false); });
    };
    // The three cards must number handSize or one more. With 2, one of them has to be thrown, but
    // a meld of three can't give up a card; with 1 or 4 the count itself is wrong.
    EXPECT_EQ(leftOvers(3), "");
    EXPECT_EQ(leftOvers(2), "a hand of melds with three cards each has no card to discard");
    EXPECT_EQ(leftOvers(1), "Hand has illegal hand size of 3");
    EXPECT_EQ(leftOvers(4), "Hand has illegal hand size of 3");
}

TEST(GinMelds, FindsMeldsOfNeighboursOnly)
{
    struct Case {
        const char* hand;
        const char* melds;
        const char* discard;
        const char* knock;
    };
    // If several leftovers share the highest value, the one furthest back is discarded: QH and not
    // KH. A run may also lie from high to low, and then a joker in front of it is the higher card,
    // as $J is the nine in $J8H7H.
    const Case cases[] = {
        {"5H6H7H2C8H", "5H6H7H", "8H", "5H6H7H2C8H"},
        {"2C9S8S7SKD", "9S8S7S", "KD", "7S8S9S2CKD"},
        {"KCKD4HKS", "", "KS", "KCKD4HKS"},
        {"KCKDKS4H", "KCKDKS", "4H", "KCKDKS4H"},
        {"KH2C3C4CQH5S5D5H", "2C3C4C 5S5D5H", "QH", "2C3C4C5S5D5HKHQH"},
        // Jokers fill gaps, and lengthen a run both ways.
        {"5H*J7H$J2C", "5H*J7H$J", "2C", "5H*J7H$J2C"},
        {"$J8H7H3C3D", "$J8H7H", "3D", "7H8H$J3C3D"},
        {"9D9S0S$JQSKH", "9S0S$JQS", "KH", "9S0S$JQS9DKH"},
        // A joker that has no rank beyond the King or the Ace goes to the other end.
        {"2C0HJHQH*J$J", "$J0HJHQH*J", "2C", "$J0HJHQH*J2C"},
        {"KC4H3H2H*J$J", "$J4H3H2H*J", "KC", "*J2H3H4H$JKC"},
    };
    for (const auto& [hand, melds, discard, knock] : cases) {
        const GinHand ordered = ArrangeAsOrdered(hand);
        EXPECT_EQ(Codes(ordered.melds), melds) << hand;
        EXPECT_EQ(ordered.discardCard.ToString(), discard) << hand;

        CardsList cards(hand);
        // Sorts in place, hence the copy. Melds move to the front with their runs rising, and the
        // other cards follow in the order they had: 2C9S8S7SKD becomes 7S8S9S2CKD.
        GinMelds::SortHandForKnock(cards);
        EXPECT_EQ(cards.ToString(), knock) << hand;
    }
    // Positions in the hand as it was given: KH lies at 0, so the clubs start at 1, and QH at 4
    // puts the fives at 5.
    EXPECT_EQ(ArrangeAsOrdered("KH2C3C4CQH5S5D5H").meldsIdx, (std::vector{1, 5}));
    // Four neighbours give the whole set and its two unbroken stretches of three. 5C5D5S would
    // have to skip a card.
    EXPECT_EQ(Codes(GetNeighbourMelds(CardsList("5C5D5H5S"))), "5C5D5H5S 5C5D5H 5D5H5S");
}

TEST(GinMelds, KeepsEveryCardOfAHandInAnyOrder)
{
    CardsList deck = cardGames::CardsListBuilder::SingleSuit(Card::Hearts);
    deck += CardsList("2C3C4CQCKCACAS*J$J");
    // The fixed seed makes a failing hand come up again in the next run.
    std::mt19937 random(11);
    for (int i = 0; i < 3000; ++i) {
        std::shuffle(deck.begin(), deck.end(), random);
        const CardsList hand(deck.begin(), deck.begin() + 11);
        CardsList laidOut = hand;
        GinMelds::SortHandForKnock(laidOut);
        // Compares how often each card occurs, so a card that is lost, doubled or replaced by the
        // one a joker stands for would fail.
        ASSERT_TRUE(std::is_permutation(hand.begin(), hand.end(), laidOut.begin(), laidOut.end()))
            << hand.ToString() << " became " << laidOut.ToString();
    }
}
