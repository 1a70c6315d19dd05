#include "rummy/lobby/rooms/TableTexts.h"

namespace rummy {

namespace {

using ThreeCards = std::array<std::string_view, 3>;

struct Emblem {
    Variant variant;
    std::string_view title;
    ThreeCards cards;
};

constexpr Emblem emblems[] = {
    {Variant::Oklahoma, "Oklahoma", {"7D", "AS", "8D"}},
    {Variant::GinOnly, "Gin Only", {"AH", "AC", "AS"}},
    {Variant::Faceless, "Faceless", {"4C", "5C", "6C"}},
    {Variant::Go7, "7 Go", {"7S", "7H", "7C"}},
    {Variant::Jokers, "Jokers", {"JH", "$J", "KH"}},
    {Variant::JokersGinOnly, "Jokers Gin Only", {"AD", "*J", "AS"}},
    {Variant::Kalooki51, "Rummy 51", {"QC", "$J", "KC"}},
};

constexpr ThreeCards ginMelds[] = {
    {"9S", "0S", "JS"},
    {"KH", "KD", "KC"},
    {"0H", "JH", "QH"},
    {"QS", "QD", "QC"},
};

const Emblem* EmblemOf(const RummySitAndGoMatch& offer)
{
    const Variant variant = offer.GameType == GameType::Contract ? Variant::Kalooki51 : offer.Variant;
    const auto found = std::ranges::find(emblems, variant, &Emblem::variant);
    return found == std::end(emblems) ? nullptr : found;
}

}

std::string GameTitle(const RummySitAndGoMatch& offer)
{
    if (const Emblem* emblem = EmblemOf(offer))
        return std::string(emblem->title);
    if (offer.SubVariant == SubVariant::GinOnly)
        return "Gin Only";
    if (!IsCoinsForPoints(offer.SubVariant) || offer.IsStarsMatch())
        return "Gin";
    return offer.SubVariant == SubVariant::C4P_2   ? "Go Wilder"
           : offer.SubVariant == SubVariant::C4P_3 ? "Go Wildest"
                                                   : "Go Wild";
}

std::string GoalText(const RummySitAndGoMatch& offer)
{
    return offer.WinType == WinType::Rounds ? Format("{0} Rd", offer.NumOfRounds)
                                            : Format("{0} Pt", offer.Target);
}

std::string WithStars(const std::string& goal, float multiplier)
{
    return multiplier > 1 ? Format("{0}    <sprite=star> <color=gold>{1}x", goal, multiplier) : goal;
}

ThreeCards EmblemCards(const RummySitAndGoMatch& offer, int number)
{
    const Emblem* emblem = EmblemOf(offer);
    return emblem ? emblem->cards : ginMelds[size_t(number) % std::size(ginMelds)];
}

}
