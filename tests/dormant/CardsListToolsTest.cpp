/*
 * Checks sorting, comparing and searching in card lists, and the builders that make whole packs.
 * Lists are written as text with two characters for a card, rank and then suit, so a result can be
 * compared with a string that also shows its order. A search that finds no card gives the empty
 * card, written NA.
 */
#include "dormant/cardGames/cards/CardsListTools.h"
#include "dormant/cardGames/cards/CardsListBuilder.h"

using namespace cardGames;
using Tools = CardsListTools;

TEST(CardsListTools, ChangesTheOrder)
{
    const auto after = [](const char* codes, void (*change)(CardsList&)) {
        CardsList cards(codes);
        change(cards);
        return cards.ToString();
    };
    // The joker ranks above the ace, and of equal ranks spades come before clubs.
    EXPECT_EQ(after("KCKSAD*J", &Tools::SortHighToLowRankFirst), "*JADKSKC");
    // Suits are grouped with spades first, then hearts, then clubs, and each group rises from 2 to
    // the ace.
    EXPECT_EQ(after("AS3C2SKC5H", &Tools::SortLowToHighSuitFirst), "2SAS5H3CKC");
    EXPECT_EQ(after("2SADKSKC", &Tools::SortHighToLowRankFirstSpadesFirst), "KS2SADKC");

    CardsList cards("2C4C2C3C");
    Tools::MoveCardToBeginning(cards, Card("4C"));
    // A card that is not in the list changes nothing; it is not added.
    Tools::MoveCardToBeginning(cards, Card("KS"));
    EXPECT_EQ(cards.ToString(), "4C2C2C3C");
}

TEST(CardsListTools, ShufflingKeepsEveryCard)
{
    const CardsList deck = CardsListBuilder::FullDeckNoJokers();
    CardsList shuffled = deck;
    Tools::Shuffle(shuffled);
    // The comparison of lists takes order into account, so the cards themselves are compared as a
    // permutation.
    EXPECT_NE(shuffled, deck);
    EXPECT_TRUE(std::is_permutation(shuffled.begin(), shuffled.end(), deck.begin(), deck.end()));
}

TEST(CardsListTools, ComparesLists)
{
    CardsList cards("5H5H6C");
    Tools::Intersect(cards, CardsList("5H"));
    // Both fives stay although the other list has just one: what counts is whether a card occurs
    // there, not how often.
    EXPECT_EQ(cards.ToString(), "5H5H");

    EXPECT_EQ(Tools::GetHashCode(CardsList("5H6H")), 205 * 206);
    // The code is a product, so the order of the cards does not matter. An empty list gives 0
    // rather than the empty product 1.
    EXPECT_EQ(Tools::GetHashCode(CardsList("6H5H")), 205 * 206);
    EXPECT_EQ(Tools::GetHashCode(CardsList()), 0);
}

TEST(CardsListTools, AnswersQueries)
{
    const CardsList cards("9DKS3CKC$J3H");
    const Card::SuitType blacks[] = {Card::Clubs, Card::Spades};
    // The result is sorted from high to low and does not keep the order of the list, where 3C
    // stands before KC.
    EXPECT_EQ(Tools::CardsBySuits(cards, blacks).ToString(), "KSKC3C");
    EXPECT_TRUE(Tools::HasRank(cards, Card::Nine));
    EXPECT_FALSE(Tools::HasRank(cards, Card::Two));
    EXPECT_EQ(Tools::GetCard(cards, Card::King, Card::Clubs), Card("KC"));
    EXPECT_TRUE(Tools::GetCard(cards, Card::King, Card::Hearts).IsNone());
    // The two kings and the joker count as honours; the nine does not.
    EXPECT_EQ(Tools::HonorsCount(cards), 3);
    EXPECT_EQ(Tools::CountLowerThan(cards, Card::Nine), 2);
}

TEST(CardsListTools, FindsWeakAndStrongCards)
{
    const CardsList cards("9DKS3CKC$J3HAH");
    // Equal ranks are decided by suit: 3C is weaker than 3H, and KC weaker than KS. A single card
    // is its own second weakest. Above and below exclude the given rank, so nothing is below
    // three, while the OrEqual variant accepts the ace itself. Of two cards the lower one is the
    // medium card.
    const std::pair<Card, const char*> cases[] = {
        {Tools::GetWeakest(cards), "3C"},
        {Tools::GetSecondWeakestCard(cards), "3H"},
        {Tools::GetSecondWeakestCard(CardsList("7C")), "7C"},
        {Tools::GetSecondWeakestCard(CardsList()), "NA"},
        {Tools::GetWeakestAboveRank(cards, Card::Nine), "KC"},
        {Tools::GetStrongestBelowRank(cards, Card::Ace), "KS"},
        {Tools::GetStrongestBelowOrEqualRank(cards, Card::Ace), "AH"},
        {Tools::GetStrongestBelowRank(cards, Card::Three), "NA"},
        {Tools::GetStrongestBelowRankBelowSecondHighest(cards, Card::JokerBig, false), "9D"},
        {Tools::GetStrongestBelowRankBelowSecondHighest(cards, Card::JokerBig, true), "AH"},
        {Tools::GetMediumCard(CardsList("7C9D")), "7C"},
        {Tools::GetMediumCard(CardsList()), "NA"},
    };
    for (const auto& [card, code] : cases)
        EXPECT_EQ(card.ToString(), code) << "case " << &card - &cases[0].first;

    EXPECT_EQ(Tools::GetAllCardsAboveRank(cards, Card::Queen)->ToString(), "$JAHKSKC");
    // No match gives nullopt, not an empty list.
    EXPECT_EQ(Tools::GetAllCardsAboveRank(CardsList("AS"), Card::Ace), std::nullopt);
}

TEST(CardsListBuilder, BuildsThePacks)
{
    EXPECT_EQ(CardsListBuilder::SingleSuit(Card::Joker).ToString(), "2J3J4J5J6J7J8J9J0JJJQJKJAJ");
    EXPECT_EQ(CardsListBuilder::ShortDeck7ToAce().ToString(),
              "7C8C9C0CJCQCKCAC7D8D9D0DJDQDKDAD7H8H9H0HJHQHKHAH7S8S9S0SJSQSKSAS");
    EXPECT_EQ(CardsListBuilder::FullDeckNoJokers().size(), 52u);
    // The two of diamonds and the two of hearts are left out and two jokers are added, so this
    // pack also has 52 cards: 13 + 12 + 12 + 13 + 2.
    EXPECT_EQ(CardsListBuilder::FullDeckWithJokers().ToString(),
              "2C3C4C5C6C7C8C9C0CJCQCKCAC3D4D5D6D7D8D9D0DJDQDKDAD3H4H5H6H7H8H9H0HJHQHKHAH"
              "2S3S4S5S6S7S8S9S0SJSQSKSAS*S$S");
}
