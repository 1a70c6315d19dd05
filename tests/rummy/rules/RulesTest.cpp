#include "rummy/rules/GinRulesController.h"
#include "rummy/rules/GinVariant.h"
#include "rummy/rules/Rummy51RulesController.h"

#include <fstream>

using namespace rummy;
using rummy::Variant;

TEST(GinRules, GoByTheVariant)
{
    EXPECT_EQ(GinRulesController().HandSize(), 10) << "before a variant is set";

    struct Case {
        Variant variant;
        int handSize, deckSize, maxDeadwood;
    };
    const Case cases[] = {{Variant::Regular, 10, 31, 10},      {Variant::GinOnly, 10, 31, 0},
                          {Variant::Faceless, 10, 19, 8},      {Variant::Go7, 7, 37, 7},
                          {Variant::Jokers, 10, 33, 10},       {Variant::Oklahoma, 10, 31, 10},
                          {Variant::JokersGinOnly, 10, 33, 0}, {Variant::Missing, 10, 31, 10}};
    for (const auto& [variant, handSize, deckSize, maxDeadwood] : cases) {
        GinRulesController rules;
        rules.SetVariant(variant);
        EXPECT_EQ(rules.HandSize(), handSize) << engine::NameOf(variant);
        EXPECT_EQ(rules.InitialDeckSize(), deckSize) << engine::NameOf(variant);
        EXPECT_EQ(rules.MaxDeadwood(), maxDeadwood) << engine::NameOf(variant);
    }
}

TEST(Rummy51Rules, OpenWithTheContract)
{
    for (const auto& [variant, points] :
         {std::pair(Variant::Kalooki51, 51), {Variant::Kalooki40, 40}, {Variant::Regular, 0}}) {
        Rummy51RulesController rules;
        rules.SetVariant(variant);
        EXPECT_EQ(rules.ContractValue(), points) << engine::NameOf(variant);
    }
}

TEST(Rules, OnlyGinPasses)
{
    EXPECT_TRUE(GinRulesController().CanPass());
    EXPECT_FALSE(Rummy51RulesController().CanPass());
}

TEST(GinVariant, TheDocumentationQuotesTheRulesThatPlayersRead)
{
    std::ifstream file(std::string(assetsFolder) + "/../docs/rules.md");
    const std::string page(std::istreambuf_iterator<char>(file), {});
    for (const char* letter : {"O", "G", "F", "S", "J", "Y"})
        EXPECT_NE(page.find("| " + GinVariant::Find(letter)->Rules() + " |"), page.npos) << letter;
}
