/*
 * Checks the fixed numbers of the rules: what a card is worth, how large hands and decks are, and
 * what it takes to knock or to open. The values depend on the game and, in the rules controllers,
 * on the variant. The last test compares the variants' texts with the documentation page.
 */
#include "rummy/rules/CardValue.h"
#include "rummy/rules/GinRulesController.h"
#include "rummy/rules/GinVariant.h"
#include "rummy/rules/Rummy51Melds.h"
#include "rummy/rules/Rummy51RulesController.h"

#include <fstream>

using namespace rummy;
using rummy::Variant;

TEST(CardValue, GoesByTheGame)
{
    const CardsList cards("2S9H0HJHQHKH*J$J");
    for (const auto& [game, ace] : {std::pair(GameType::Gin, 1), {GameType::Contract, 11}}) {
        EXPECT_EQ(GetCardValue(Card("AS"), game), ace);
        EXPECT_EQ(GetCardValue(Card(), game), 0);
        // 40 is for the ten, Jack, Queen and King at ten each, and 30 for two jokers at 15 each.
        // The sum has no Ace, so it is the same in both games.
        EXPECT_EQ(CalcDeadwood(cards, game), 2 + 9 + 40 + 30);
    }
    EXPECT_EQ(Rummy51Melds::GetPenalty(Card("AS")), 11);
    EXPECT_EQ(Rummy51Melds::GetPenalty(Card("*J")), 25) << "a joker that the loser holds";
}

TEST(GinRules, GoByTheVariant)
{
    struct Case {
        Variant variant;
        int handSize, deckSize, maxDeadwood;
    };
    // The deck is what remains after two hands and one more card: 52 - 2 * 10 - 1 = 31, with
    // seven-card hands 52 - 14 - 1 = 37, and with two jokers 54 - 21 = 33. The Missing variant
    // gets the numbers of Regular.
    const Case cases[] = {{Variant::Regular, 10, 31, 10},      {Variant::GinOnly, 10, 31, 0},
                          {Variant::Faceless, 10, 19, 8},      {Variant::Go7, 7, 37, 7},
                          {Variant::Jokers, 10, 33, 10},       {Variant::Oklahoma, 10, 31, 10},
                          {Variant::JokersGinOnly, 10, 33, 0}, {Variant::Missing, 10, 31, 10}};
    for (const auto& [variant, handSize, deckSize, maxDeadwood] : cases) {
        const GinRulesController rules(variant);
        EXPECT_EQ(rules.HandSize(), handSize) << engine::NameOf(variant);
        EXPECT_EQ(rules.InitialDeckSize(), deckSize) << engine::NameOf(variant);
        EXPECT_EQ(rules.MaxDeadwood(), maxDeadwood) << engine::NameOf(variant);
    }
}

TEST(Rummy51Rules, OpenWithTheContract)
{
    for (const auto& [variant, points] :
         {std::pair(Variant::Kalooki51, 51), {Variant::Kalooki40, 40}, {Variant::Regular, 0}})
        EXPECT_EQ(Rummy51RulesController(variant).ContractValue(), points) << engine::NameOf(variant);
}

TEST(Rules, OnlyGinPasses)
{
    EXPECT_TRUE(GinRulesController(Variant::Regular).CanPass());
    EXPECT_FALSE(Rummy51RulesController(Variant::Kalooki51).CanPass());
}

TEST(GinVariant, TheDocumentationQuotesTheRulesThatPlayersRead)
{
    // If the page can't be opened, the text stays empty and the check fails for each variant
    // instead of passing unnoticed.
    std::ifstream file(std::string(assetsFolder) + "/../docs/rules.md");
    const std::string page(std::istreambuf_iterator<char>(file), {});
    for (const GinVariant& variant : GinVariant::All())
        EXPECT_NE(page.find("| " + std::string(variant.difference)), page.npos) << variant.title;
}
