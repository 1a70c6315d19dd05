/*
 * Keeps the gin variants in one constant table and finds rows in it by enumerator or by letter.
 * The results point into that table, so they stay valid for the whole run and nobody has to free
 * them. IsPlayable builds on the same lookup, so a new row also makes its variant playable.
 */
#include "rummy/rules/GinVariant.h"

namespace rummy {

namespace {

// A field that a row leaves out takes its default from GinVariant: Oklahoma has 10 cards, a stock
// of 31 and a limit of 10. The fields must be named in the order of their declaration.
constexpr GinVariant variants[] = {
    {.variant = Variant::Oklahoma,
     .letter = 'O',
     .title = "Oklahoma",
     .emblem = {"7D", "AS", "8D"},
     .cloth = "oklahoma",
     .difference = "The first open card sets the limit for knocking, and after an ace only gin wins."},
    {.variant = Variant::GinOnly,
     .letter = 'G',
     .title = "Gin Only",
     .emblem = {"AH", "AC", "AS"},
     .cloth = "ginOnly",
     .maxDeadwood = 0,
     .difference = "Nobody knocks."},
    {.variant = Variant::Faceless,
     .letter = 'F',
     .title = "Faceless",
     .emblem = {"4C", "5C", "6C"},
     .cloth = "faceless",
     .stock = 19,
     .maxDeadwood = 8,
     .difference = "There are no court cards, only ace to ten."},
    {.variant = Variant::Go7,
     .letter = 'S',
     .title = "7 Go",
     .emblem = {"7S", "7H", "7C"},
     .cloth = "7go",
     .handSize = 7,
     .stock = 37,
     .maxDeadwood = 7,
     .difference = "Each player gets seven cards."},
    {.variant = Variant::Jokers,
     .letter = 'J',
     .title = "Jokers",
     .emblem = {"JH", "$J", "KH"},
     .cloth = "jokers",
     .stock = 33,
     .difference = "Two jokers stand for any card, and count 15 as deadwood."},
    {.variant = Variant::JokersGinOnly,
     .letter = 'Y',
     .title = "Jokers Gin Only",
     .emblem = {"AD", "*J", "AS"},
     .cloth = "jokers_ginOnly",
     .stock = 33,
     .maxDeadwood = 0,
     .difference = "Two jokers stand for any card, and count 15 as deadwood. Nobody knocks."},
};

}

std::span<const GinVariant> GinVariant::All()
{
    return variants;
}

const GinVariant* GinVariant::Find(Variant variant)
{
    const auto found = std::ranges::find(variants, variant, &GinVariant::variant);
    return found == std::end(variants) ? nullptr : found;
}

const GinVariant* GinVariant::Find(std::string_view letter)
{
    // The length is tested before the first character is read, so an empty string matches nothing,
    // and neither does a longer one. The first match wins, so letters must be unique.
    const auto found = std::ranges::find_if(variants, [&](const GinVariant& each) {
        return letter.size() == 1 && letter.front() == each.letter;
    });
    return found == std::end(variants) ? nullptr : found;
}

std::string KnockingRule(int limit)
{
    return limit == 0 ? "Only gin wins" : Format("Knock with {0} or less", limit);
}

bool IsPlayable(Variant variant)
{
    return variant == Variant::Regular || variant == Variant::Kalooki51 || GinVariant::Find(variant);
}

}
