/*
 * Checks how a hand is split into melds, left-overs and a discard, and how aces and sorting are
 * treated.
 */
#include "dormant/rummy/rules/HandTools.h"

#include "engine/core/Error.h"

#include <gtest/gtest.h>

namespace rummy {
namespace {

TEST(HandToolsTest, LeftOversAreTheCardsOutsideTheMelds)
{
    const CardsList hand("2S3S4S9HKD5C");
    const std::vector<Meld> melds(1, Meld(CardsList("2S3S4S"), Meld::RUN));
    // The last argument is the hand size without a discard: with 6 cards in hand, 6 leaves no
    // discard, 5 makes the king the discard, and 4 would leave two over, which throws.
    const auto full = HandTools::GetLeftOvers(hand, melds, 6);
    EXPECT_EQ(full.cards, CardsList("9HKD5C"));
    EXPECT_TRUE(full.discard.IsNone());
    const auto discarding = HandTools::GetLeftOvers(hand, melds, 5);
    EXPECT_EQ(discarding.cards, CardsList("9H5C"));
    EXPECT_EQ(discarding.discard, CardsList("KD")[0]);
    EXPECT_THROW(HandTools::GetLeftOvers(hand, melds, 4), ArgumentError);
}

TEST(HandToolsTest, AnAceIsHighInASetAndAboveAKing)
{
    EXPECT_TRUE(HandTools::IsAceHigh(Meld(CardsList("ASAHAD"), Meld::SET), 0));
    EXPECT_TRUE(HandTools::IsAceHigh(Meld(CardsList("QSKSAS"), Meld::RUN), 2));
    EXPECT_FALSE(HandTools::IsAceHigh(Meld(CardsList("AS2S3S"), Meld::RUN), 0));
}

TEST(HandToolsTest, CardsAreSortedForAKindOfMeld)
{
    CardsList cards("KHAS2H");
    // For a set the rank decides, with the ace lowest here, so 2H comes between AS and KH.
    HandTools::Sort(cards, Meld::SET, false);
    EXPECT_EQ(cards, CardsList("AS2HKH"));
    EXPECT_EQ(HandTools::IndexOfJoker(cards), -1);
}

}
}
