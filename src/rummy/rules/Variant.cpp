/*
 * Turns the server's letters into variants, kinds and game types, one letter at a time or as a
 * list gathered into a set. The functions treat an unknown letter differently: GetVariant reports
 * Missing, GetSubVariant logs a warning and falls back to Regular, and GetGameType takes it for
 * Gin.
 */
#include "rummy/rules/Variant.h"

#include "common/base/Log.h"
#include "rummy/rules/GinVariant.h"

namespace rummy {

namespace {

template <class Value>
std::optional<Value> ByLetter(std::string_view letter, std::initializer_list<std::pair<char, Value>> table)
{
    // The comparison is with a view of exactly one character, so an empty or longer text such as
    // "RW" matches no entry.
    for (const auto& [known, value] : table) {
        if (letter == std::string_view(&known, 1))
            return value;
    }
    return std::nullopt;
}

}

Variant GetVariant(std::string_view letter)
{
    // An empty letter counts as Regular here and never becomes Missing.
    if (letter.empty() || letter == "K" || letter == "R")
        return Variant::Regular;
    const GinVariant* variant = GinVariant::Find(letter);
    return variant ? variant->variant : Variant::Missing;
}

SubVariant GetSubVariant(std::string_view letter)
{
    if (const auto known = ByLetter<SubVariant>(letter, {{'R', SubVariant::Regular},
                                                         {'W', SubVariant::C4P},
                                                         {'S', SubVariant::C4P2},
                                                         {'P', SubVariant::C4P3},
                                                         {'G', SubVariant::GinOnly},
                                                         {'T', SubVariant::Turbo},
                                                         {'Q', SubVariant::C4PQ}}))
        return *known;
    // An empty letter gets here too, but with a message of its own.
    LogWarning(letter.empty() ? "A table lacks its kind, so it is a regular one"
                              : Format("A table is of the unknown kind {0}, so it is a regular one", letter));
    return SubVariant::Regular;
}

GameType GetGameType(std::string_view letter)
{
    return letter == "5" ? GameType::Contract : GameType::Gin;
}

std::set<Variant> ParseVariantsFromString(std::span<const std::string> letters)
{
    // Letters with one meaning merge: "K", "R" and "" give a set holding just Regular. An unknown
    // letter adds Missing.
    std::set<Variant> variants;
    for (const auto& letter : letters)
        variants.insert(GetVariant(letter));
    return variants;
}

std::set<SubVariant> ParseSubVariantsFromString(std::span<const std::string> letters)
{
    std::set<SubVariant> subVariants;
    for (const auto& letter : letters)
        subVariants.insert(GetSubVariant(letter));
    return subVariants;
}

}
