#include "cardGames/cards/CardsListBuilder.h"
#include "support/ErrorText.h"

using namespace cardGames;

namespace {

std::string After(const char* codes, void (CardsList::*change)())
{
    CardsList cards(codes);
    (cards.*change)();
    return cards.ToString();
}

}

TEST(CardsList, ReadsAndPrintsCodes)
{
    EXPECT_EQ(CardsList("2C0DAS*J$J").ToString(), "2C0DAS*J$J");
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
    EXPECT_EQ(ErrorText([&] { cards.SetCards("2C0"); }),
              "cardStrs string does not consists of pairs of chars");
    EXPECT_EQ(cards.ToString(), "5H");

    EXPECT_EQ(ErrorText([&] { cards.SetCards("2C3DjH4S"); }), "No valid rank found for 0");
    EXPECT_EQ(cards.ToString(), "2C3D");

    const std::vector<std::string> texts{"9S", "10S"};
    EXPECT_EQ(ErrorText([&] { cards.SetCards(texts); }), "cardStrs params string is not 2");
    EXPECT_EQ(cards.ToString(), "9S");
}

TEST(CardsList, Sorts)
{
    EXPECT_EQ(After("2SAS$J3CKC*J", &CardsList::SortHighToLowSuitFirst), "$J*JAS2SKC3C");
    EXPECT_EQ(After("KCKSAD*J", &CardsList::SortHighToLowRankFirst), "*JADKSKC");
    EXPECT_EQ(After("AS3C2SKC5H", &CardsList::SortLowToHighSuitFirst), "2SAS5H3CKC");
    EXPECT_EQ(After("2SADKSKC", &CardsList::SortHighToLowRankFirstSpadesFirst), "KS2SADKC");
}

TEST(CardsList, ShufflingKeepsEveryCard)
{
    const CardsList deck = CardsListBuilder::FullDeckNoJokers();
    CardsList shuffled = deck;
    shuffled.Shuffle();
    EXPECT_NE(shuffled, deck);
    EXPECT_EQ(shuffled.GetHashCode(), deck.GetHashCode());
    EXPECT_TRUE(std::is_permutation(shuffled.begin(), shuffled.end(), deck.begin(), deck.end()));
}

TEST(CardsList, IsEqualInOrderOnly)
{
    EXPECT_EQ(CardsList("5H6H"), CardsList("5H6H"));
    EXPECT_NE(CardsList("5H6H"), CardsList("6H5H"));
    EXPECT_EQ(CardsList("5H6H").GetHashCode(), 205 * 206);
    EXPECT_EQ(CardsList().GetHashCode(), 0);
}

TEST(CardsList, CombinesAndRemovesByEqualCards)
{
    CardsList cards("5H5H6C");
    cards.Intersect(CardsList("5H"));
    EXPECT_EQ(cards.ToString(), "5H5H");

    cards += CardsList("7S5H");
    EXPECT_EQ(cards.ToString(), "5H5H7S5H");
    cards.RemoveSomeCards(CardsList("5H9C5H"));
    EXPECT_EQ(cards.ToString(), "7S5H");
}

TEST(CardsList, MovesAndTakesCards)
{
    CardsList cards("2C3C4C2C");
    cards.MoveCardToEnd(Card("3C"));
    cards.MoveCardToBeginning(Card("4C"));
    cards.MoveCardToBeginning(Card("KS"));
    EXPECT_EQ(cards.ToString(), "4C2C2C3C");

    EXPECT_EQ(cards.RemoveCardsFromBeginning(2).ToString(), "4C2C");
    EXPECT_EQ(cards.RemoveCardsFromEnd(3).ToString(), "3C2C");
    EXPECT_TRUE(cards.empty());
}

TEST(CardsList, AnswersQueries)
{
    const CardsList cards("9DKS3CKC$J3H");
    const Card::SuitType blacks[] = {Card::Clubs, Card::Spades};
    EXPECT_EQ(cards.CardsBySuit(Card::Clubs).ToString(), "3CKC");
    EXPECT_EQ(cards.CardsBySuits(blacks).ToString(), "KSKC3C");
    EXPECT_TRUE(cards.HasRank(Card::Nine));
    EXPECT_FALSE(cards.HasRank(Card::Two));
    EXPECT_EQ(cards.GetCard(Card::King, Card::Clubs), Card("KC"));
    EXPECT_TRUE(cards.GetCard(Card::King, Card::Hearts).IsNone());
    EXPECT_EQ(cards.HonorsCount(), 3);
    EXPECT_EQ(cards.CountLowerThan(Card::Nine), 2);
    EXPECT_FALSE(cards.HasSingleSuit(Card::Clubs));
    EXPECT_TRUE(CardsList().HasSingleSuit(Card::Clubs));
}

TEST(CardsList, FindsWeakAndStrongCards)
{
    const CardsList cards("9DKS3CKC$J3HAH");
    const std::pair<Card, const char*> cases[] = {
        {cards.GetWeakest(), "3C"},
        {cards.GetSecondWeakestCard(), "3H"},
        {CardsList("7C").GetSecondWeakestCard(), "7C"},
        {CardsList().GetSecondWeakestCard(), "NA"},
        {cards.GetWeakestAboveRank(Card::Nine), "KC"},
        {cards.GetStrongestBelowRank(Card::Ace), "KS"},
        {cards.GetStrongestBelowOrEqualRank(Card::Ace), "AH"},
        {cards.GetStrongestBelowRank(Card::Three), "NA"},
        {cards.GetStrongestBelowRankBelowSecondHighest(Card::JokerBig, false), "9D"},
        {cards.GetStrongestBelowRankBelowSecondHighest(Card::JokerBig, true), "AH"},
        {CardsList("7C9D").GetMediumCard(), "7C"},
        {CardsList().GetMediumCard(), "NA"},
    };
    for (const auto& [card, code] : cases)
        EXPECT_EQ(card.ToString(), code) << "case " << &card - &cases[0].first;

    EXPECT_EQ(cards.GetAllCardsAboveRank(Card::Queen)->ToString(), "$JAHKSKC");
    EXPECT_EQ(CardsList("AS").GetAllCardsAboveRank(Card::Ace), std::nullopt);
}

TEST(CardsListBuilder, BuildsThePacks)
{
    EXPECT_EQ(CardsListBuilder::SingleSuit(Card::Joker).ToString(), "2J3J4J5J6J7J8J9J0JJJQJKJAJ");
    EXPECT_EQ(CardsListBuilder::ShortDeck7ToAce().ToString(),
              "7C8C9C0CJCQCKCAC7D8D9D0DJDQDKDAD7H8H9H0HJHQHKHAH7S8S9S0SJSQSKSAS");
    EXPECT_EQ(CardsListBuilder::FullDeckNoJokers().size(), 52u);
    EXPECT_EQ(CardsListBuilder::FullDeckWithJokers().ToString(),
              "2C3C4C5C6C7C8C9C0CJCQCKCAC3D4D5D6D7D8D9D0DJDQDKDAD3H4H5H6H7H8H9H0HJHQHKHAH"
              "2S3S4S5S6S7S8S9S0SJSQSKSAS*S$S");
}
