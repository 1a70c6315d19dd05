/*
 * Chooses the words and emblem cards that describe a table. GameTitle and EmblemCards both test
 * for Rummy 51 first, then look the variant up in GinVariant, and only then fall back to plain
 * gin, so title and emblem agree on the kind of game.
 */
#include "rummy/lobby/rooms/TableTexts.h"

#include "rummy/rules/GinVariant.h"

namespace rummy {

namespace {

using ThreeCards = std::array<std::string_view, 3>;

constexpr ThreeCards rummy51Emblem{"QC", "$J", "KC"};

constexpr ThreeCards ginMelds[] = {
    {"9S", "0S", "JS"},
    {"KH", "KD", "KC"},
    {"0H", "JH", "QH"},
    {"QS", "QD", "QC"},
};

bool IsRummy51(const RummySitAndGoMatch& offer)
{
    return offer.GameType == GameType::Contract || offer.Variant == Variant::Kalooki51;
}

}

// The order of the tests decides. A title from GinVariant wins over any sub-variant, and a stars
// match is plain "Gin" even if its sub-variant plays coins for points.
std::string GameTitle(const RummySitAndGoMatch& offer)
{
    if (IsRummy51(offer))
        return "Rummy 51";
    if (const GinVariant* variant = GinVariant::Find(offer.Variant))
        return std::string(variant->title);
    if (offer.SubVariant == SubVariant::GinOnly)
        return "Gin Only";
    if (!IsCoinsForPoints(offer.SubVariant) || offer.IsStarsMatch())
        return "Gin";
    return offer.SubVariant == SubVariant::C4P_2   ? "Go Wilder"
           : offer.SubVariant == SubVariant::C4P_3 ? "Go Wildest"
                                                   : "Go Wild";
}

// Three rounds give "3 Rd"; every other win type shows the target, such as "100 Pt".
std::string GoalText(const RummySitAndGoMatch& offer)
{
    return offer.WinType == WinType::Rounds ? Format("{0} Rd", offer.NumOfRounds)
                                            : Format("{0} Pt", offer.Target);
}

// A multiplier of 1 or less leaves the goal unchanged.
std::string WithStars(const std::string& goal, float multiplier)
{
    return multiplier > 1 ? Format("{0}    <sprite=star> <color=gold>{1}x", goal, multiplier) : goal;
}

ThreeCards EmblemCards(const RummySitAndGoMatch& offer, int number)
{
    if (IsRummy51(offer))
        return rummy51Emblem;
    // A variant without an entry takes a meld by its number, wrapping after four: number 5 gives
    // index 1, the three kings.
    const GinVariant* variant = GinVariant::Find(offer.Variant);
    return variant ? variant->emblem : ginMelds[size_t(number) % std::size(ginMelds)];
}

}
