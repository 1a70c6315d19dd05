/*
 * Translates cards to and from their two-character codes. Each code's position in a table gives
 * the enum's value, so parsing and printing share the same tables. Parsing throws on bad input,
 * while printing gives an empty text.
 */
#include "cardGames/cards/Card.h"

#include "engine/core/Error.h"

namespace cardGames {

namespace {

constexpr std::string_view suitCodes = "CDHSJ";
// The order must match RankType, which starts at 2: 'Q' stands at index 10 and becomes 12, the
// Queen.
constexpr std::string_view rankCodes = "234567890JQKA*$";

Card::RankType ParseRankChar(char code)
{
    const auto index = rankCodes.find(code);
    if (index == rankCodes.npos)
        throw Error(std::string("No card has the rank ") + code);
    return Card::RankType(Card::Two + index);
}

std::string CodeAt(std::string_view codes, int index)
{
    // A rank of 0 arrives here as -2, hence the test for negative numbers.
    return index >= 0 && index < int(codes.size()) ? std::string(1, codes[index]) : std::string();
}

}

Card::Card(std::string_view code)
{
    if (code.size() != 2)
        throw Error("A card's code has two letters");
    rank = ParseRankChar(code[0]);
    suit = ParseSuitChar(code[1]);
}

Card::SuitType Card::ParseSuitChar(char code)
{
    const auto index = suitCodes.find(code);
    if (index == suitCodes.npos)
        throw Error(std::string("No suit found for ") + code);
    return SuitType(index);
}

std::string Card::ToString() const
{
    return IsNone() ? "NA" : SingleChar(rank) + SingleChar(suit);
}

std::string SingleChar(Card::RankType rank)
{
    return CodeAt(rankCodes, rank - Card::Two);
}

std::string SingleChar(Card::SuitType suit)
{
    return CodeAt(suitCodes, suit);
}

}
