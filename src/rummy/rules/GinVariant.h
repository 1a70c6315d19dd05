#pragma once

#include "rummy/rules/Variant.h"

#include <array>

namespace rummy {

// A variant of gin other than the regular one. Each is one row of GinVariant.cpp, and its rules, its tile in
// the lobby, its cloth and its explanation follow from that.
struct GinVariant {
    Variant variant{};
    char letter = 0; // in the server's data
    std::string_view title{};
    std::array<std::string_view, 3> emblem{}; // the cards on its tile
    std::string_view cloth{};                 // the key of the table's picture
    int32_t handSize = 10;
    int32_t stock = 31;            // the cards that are left after the deal
    int32_t maxDeadwood = 10;      // with which a player may knock
    std::string_view difference{}; // from plain gin, as a sentence

    static std::span<const GinVariant> All();
    // Returns null for the regular game, and for what is no variant of gin.
    static const GinVariant* Find(Variant variant);
    static const GinVariant* Find(std::string_view letter);
};

// Returns "Knock with 8 or less", or for 0 "Only gin wins".
std::string KnockingRule(int limit);

// Whether tables of the variant can be played, those of Rummy 51 included.
bool IsPlayable(Variant variant);

}
