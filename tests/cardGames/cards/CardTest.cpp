/*
 * Checks the two-letter codes of cards in both directions, for all 75 pairs of rank and suit, and
 * then the errors for bad codes and the texts for values outside the range.
 */
#include "cardGames/cards/Card.h"
#include "support/ErrorText.h"

using cardGames::Card;

TEST(Card, EveryCodeReadsBackAsItself)
{
    // The positions give the values: ranks count from 2, so 0 is the ten, A is 14 and $ is 16.
    // Suits count from 0.
    const std::string ranks = "234567890JQKA*$", suits = "CDHSJ";
    for (std::size_t rank = 0; rank < ranks.size(); ++rank) {
        for (std::size_t suit = 0; suit < suits.size(); ++suit) {
            const std::string code{ranks[rank], suits[suit]};
            const Card card(code);
            EXPECT_EQ(card, Card(Card::SuitType(suit), Card::RankType(rank + 2))) << code;
            EXPECT_EQ(card.ToString(), code);
            // QH has rank 12 and suit 2, which makes 212.
            EXPECT_EQ(card.GetHashCode(), int(rank + 2 + 100 * suit)) << code;
        }
    }
}

TEST(Card, RefusesWhatIsNoCode)
{
    // A ten is written 0, so "10H" is too long and "10" fails at its 1.
    const std::pair<const char*, const char*> cases[] = {
        {"", "A card's code has two letters"}, {"10H", "A card's code has two letters"},
        {"XH", "No card has the rank X"},      {"as", "No card has the rank a"},
        {"TD", "No card has the rank T"},      {"10", "No card has the rank 1"},
        {"Ah", "No suit found for h"},
    };
    for (const auto& [code, message] : cases)
        EXPECT_EQ(ErrorText([&, text = code] { Card card(text); }), message) << code;
}

TEST(Card, NoCardIsNone)
{
    EXPECT_TRUE(Card().IsNone());
    EXPECT_EQ(Card().ToString(), "NA");
    EXPECT_EQ(SingleChar(Card::RankType(1)), "");
    EXPECT_EQ(SingleChar(Card::RankType(17)), "");
    EXPECT_EQ(SingleChar(Card::SuitType(5)), "");
}
