#pragma once

#include "rummy/rules/CurrentGame.h"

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
    X_Rounds,
    GoBig,
    Kalooki51,
    Kalooki40,
    phase10,
    MISSING, // an unknown letter
};
ENUM_NAMES(Variant, Regular, Oklahoma, GinOnly, Faceless, Go7, Jokers, JokersGinOnly, X_Rounds, GoBig,
           Kalooki51, Kalooki40, phase10, MISSING)

// The C4P kinds pay coins for points.
enum class SubVariant : std::int32_t { Regular, C4P, C4P_2, C4P_3, GinOnly, Turbo, C4PQ };
ENUM_NAMES(SubVariant, Regular, C4P, C4P_2, C4P_3, GinOnly, Turbo, C4PQ)

constexpr bool IsCoinsForPoints(SubVariant kind)
{
    return kind == SubVariant::C4P || kind == SubVariant::C4P_2 || kind == SubVariant::C4P_3 ||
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
