/*
 * Builds packs by adding an unbroken run of ranks for one suit after another. Nothing is shuffled,
 * so the same call gives the same order.
 */
#include "cardGames/cards/CardsListBuilder.h"

namespace cardGames {

namespace {

void AddRanks(CardsList& cards, Card::SuitType suit, Card::RankType lowest, Card::RankType highest)
{
    // Both ends are included: Seven to Ace gives 8 cards, and so 32 for the short deck's four
    // suits.
    for (int rank = lowest; rank <= highest; ++rank)
        cards.emplace_back(suit, Card::RankType(rank));
}

CardsList FourSuits(Card::RankType lowest)
{
    CardsList cards;
    for (const auto suit : {Card::Clubs, Card::Diamonds, Card::Hearts, Card::Spades})
        AddRanks(cards, suit, lowest, Card::Ace);
    return cards;
}

}

CardsList CardsListBuilder::FullDeckNoJokers()
{
    return FourSuits(Card::Two);
}

CardsList CardsListBuilder::FullDeckWithJokers()
{
    CardsList cards;
    // The suits add 13, 12, 12 and 15 cards. The jokers follow the Ace of Spades and are told by
    // their rank.
    AddRanks(cards, Card::Clubs, Card::Two, Card::Ace);
    AddRanks(cards, Card::Diamonds, Card::Three, Card::Ace);
    AddRanks(cards, Card::Hearts, Card::Three, Card::Ace);
    AddRanks(cards, Card::Spades, Card::Two, Card::JokerBig);
    return cards;
}

CardsList CardsListBuilder::SingleSuit(Card::SuitType suit)
{
    CardsList cards;
    AddRanks(cards, suit, Card::Two, Card::Ace);
    return cards;
}

CardsList CardsListBuilder::ShortDeck7ToAce()
{
    return FourSuits(Card::Seven);
}

}
