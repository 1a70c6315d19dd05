/*
 * Checks how lists of cards are read from codes, sorted, compared, joined and taken apart, mostly
 * by printing the list afterwards.
 */
#include "cardGames/cards/CardsList.h"
#include "support/ErrorText.h"

using namespace cardGames;

TEST(CardsList, ReadsAndPrintsCodes)
{
    EXPECT_EQ(CardsList("2C0DAS*J$J").ToString(), "2C0DAS*J$J");
    // Suits may be in lower case here. A rank in lower case is taken from a vector of codes, but
    // refused within one long text.
    EXPECT_EQ(CardsList("2cJh").ToString(), "2CJH");
    EXPECT_EQ(CardsList("").ToString(), "");
    EXPECT_EQ((CardsList{Card("AS"), Card(), Card("KH")}).ToString(), "ASNAKH");

    CardsList cards;
    cards.SetCards(std::vector<std::string>{"jH", "2C"});
    EXPECT_EQ(cards.ToString(), "JH2C");
}

TEST(CardsList, KeepsWhatItReadBeforeAnError)
{
    CardsList cards("5H");
    // The odd length is noticed before the list is touched, so the old card stays.
    EXPECT_EQ(ErrorText([&] { cards.SetCards("2C0"); }), "The cards' codes do not come in pairs of letters");
    EXPECT_EQ(cards.ToString(), "5H");

    // Here the old card is gone, and the cards before the bad code remain.
    EXPECT_EQ(ErrorText([&] { cards.SetCards("2C3DjH4S"); }), "No card has the rank j");
    EXPECT_EQ(cards.ToString(), "2C3D");

    const std::vector<std::string> texts{"9S", "10S"};
    EXPECT_EQ(ErrorText([&] { cards.SetCards(texts); }), "A card's code has two letters");
    EXPECT_EQ(cards.ToString(), "9S");
}

TEST(CardsList, SortsBySuitAndThenByRank)
{
    CardsList cards("2SAS$J3CKC*J");
    cards.SortHighToLowSuitFirst();
    // Suits go from jokers down to clubs, and $ ranks above *.
    EXPECT_EQ(cards.ToString(), "$J*JAS2SKC3C");
}

TEST(CardsList, IsEqualInOrderOnly)
{
    EXPECT_EQ(CardsList("5H6H"), CardsList("5H6H"));
    EXPECT_NE(CardsList("5H6H"), CardsList("6H5H"));
}

TEST(CardsList, CombinesAndRemovesByEqualCards)
{
    CardsList cards("5H5H");
    cards += CardsList("7S5H");
    EXPECT_EQ(cards.ToString(), "5H5H7S5H");
    // Each 5H removes one equal card, the foremost first. The 9C is not in the list and is passed
    // over.
    cards.RemoveSomeCards(CardsList("5H9C5H"));
    EXPECT_EQ(cards.ToString(), "7S5H");
}

TEST(CardsList, MovesAndTakesCards)
{
    CardsList cards("4C2C3C2C");
    cards.MoveCardToEnd(Card("3C"));
    EXPECT_EQ(cards.ToString(), "4C2C2C3C");

    EXPECT_EQ(cards.RemoveCardsFromBeginning(2).ToString(), "4C2C");
    // Only two cards are left, so asking for three gives both, the last one first.
    EXPECT_EQ(cards.RemoveCardsFromEnd(3).ToString(), "3C2C");
    EXPECT_TRUE(cards.empty());
}

TEST(CardsList, TellsSuitsApart)
{
    const CardsList cards("9DKS3CKC$J3H");
    EXPECT_EQ(cards.CardsBySuit(Card::Clubs).ToString(), "3CKC");
    EXPECT_FALSE(cards.HasSingleSuit(Card::Clubs));
    // An empty list has no card of another suit.
    EXPECT_TRUE(CardsList().HasSingleSuit(Card::Clubs));
}
