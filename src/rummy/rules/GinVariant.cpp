#include "rummy/rules/GinVariant.h"

namespace rummy {

namespace {

constexpr GinVariant variants[] = {
    {.variant = Variant::Oklahoma,
     .letter = 'O',
     .title = "Oklahoma",
     .emblem = {"7D", "AS", "8D"},
     .cloth = "oklahoma",
     .difference = "The first open card sets the deadwood with which you may knock.",
     .rule = "MAX DEADWOOD TO KNOCK ", // which the opening card decides
     .explanation = "Opening card=Max Deadwood to knock\nAce=Gin only"},
    {.variant = Variant::GinOnly,
     .letter = 'G',
     .title = "Gin Only",
     .emblem = {"AH", "AC", "AS"},
     .cloth = "ginOnly",
     .maxDeadwood = 0,
     .difference = "Nobody knocks: only gin wins.",
     .rule = "YOU MUST HAVE A GIN TO WIN",
     .explanation = "Only a hand with 0 Deadwood can win"},
    {.variant = Variant::Faceless,
     .letter = 'F',
     .title = "Faceless",
     .emblem = {"4C", "5C", "6C"},
     .cloth = "faceless",
     .stock = 19,
     .maxDeadwood = 8,
     .difference = "No court cards, from ace to ten only. Knock with 8 or less.",
     .rule = "NO FACE CARDS - ACE TO 10 ONLY",
     .explanation = "Max Deadwood to knock : 8"},
    {.variant = Variant::Go7,
     .letter = 'S',
     .title = "7 Go",
     .emblem = {"7S", "7H", "7C"},
     .cloth = "7go",
     .handSize = 7,
     .stock = 37,
     .maxDeadwood = 7,
     .difference = "Seven cards in each hand. Knock with 7 or less.",
     .rule = "EACH PLAYER IS DEALT 7 CARDS",
     .explanation = "Max Deadwood to knock : 7"},
    {.variant = Variant::Jokers,
     .letter = 'J',
     .title = "Jokers",
     .emblem = {"JH", "$J", "KH"},
     .cloth = "jokers",
     .stock = 33,
     .difference = "Two jokers stand for any card.",
     .rule = "2 JOKERS ARE NOW IN THE GAME",
     .explanation = "A joker can be used to complete a set or a run.\nWhen not connected to a meld, joker = "
                    "15 pts"},
    {.variant = Variant::JokersGinOnly,
     .letter = 'Y',
     .title = "Jokers Gin Only",
     .emblem = {"AD", "*J", "AS"},
     .cloth = "jokers_ginOnly",
     .stock = 33,
     .maxDeadwood = 0,
     .difference = "Two jokers stand for any card, and only gin wins.",
     .rule = "2 JOKERS ARE NOW IN THE GAME",
     .explanation = "Only a hand with 0 Deadwood can win.\nA joker can be used to complete a set or a run.\n"
                    "When not connected to a meld, joker = 15 pts"},
};

}

const GinVariant* GinVariant::Find(Variant variant)
{
    const auto found = std::ranges::find(variants, variant, &GinVariant::variant);
    return found == std::end(variants) ? nullptr : found;
}

const GinVariant* GinVariant::Find(std::string_view letter)
{
    const auto found = std::ranges::find_if(variants, [&](const GinVariant& each) {
        return letter.size() == 1 && letter.front() == each.letter;
    });
    return found == std::end(variants) ? nullptr : found;
}

bool IsPlayable(Variant variant)
{
    return variant == Variant::Regular || variant == Variant::Kalooki51 || GinVariant::Find(variant);
}

}
