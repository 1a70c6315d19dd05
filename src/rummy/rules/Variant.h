#pragma once

#include "rummy/rules/GameType.h"

#include "engine/core/Enum.h"

#include <set>
#include <span>
#include <string>

// The games and variants of a table, and the letters that stand for them in the server's data.
namespace rummy {

enum class Variant : std::int32_t {
    Regular,
    Oklahoma,
    GinOnly,
    Faceless,
    Go7,
    Jokers,
    JokersGinOnly,
    XRounds,
    GoBig,
    Kalooki51,
    Kalooki40,
    Phase10,
    Missing, // an unknown letter
};
ENUM_NAMES(Variant, Regular, Oklahoma, GinOnly, Faceless, Go7, Jokers, JokersGinOnly, XRounds, GoBig,
           Kalooki51, Kalooki40, Phase10, Missing)

// The C4P kinds pay coins for points.
enum class SubVariant : std::int32_t { Regular, C4P, C4P2, C4P3, GinOnly, Turbo, C4PQ };
ENUM_NAMES(SubVariant, Regular, C4P, C4P2, C4P3, GinOnly, Turbo, C4PQ)

constexpr bool IsCoinsForPoints(SubVariant kind)
{
    return kind == SubVariant::C4P || kind == SubVariant::C4P2 || kind == SubVariant::C4P3 ||
           kind == SubVariant::C4PQ;
}

enum class WinType : std::int32_t { Points, Rounds, Both };

Variant GetVariant(std::string_view letter);
SubVariant GetSubVariant(std::string_view letter);
// Parses the letter that filters and contests use. The lobby's tables use other letters.
GameType GetGameType(std::string_view letter);

std::set<Variant> ParseVariantsFromString(std::span<const std::string> letters);
std::set<SubVariant> ParseSubVariantsFromString(std::span<const std::string> letters);

}
