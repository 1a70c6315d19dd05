/*
 * Turns the fields of a table offer into the words and cards that describe it, without keeping any
 * state. Title and emblem are chosen in the same order: Rummy 51 first, then the entry that
 * GinVariant has for the played variant, then plain gin. The two must agree, or a tile would show
 * the cards of another game.
 */
#include "rummy/models/TableTexts.h"

#include "foundation/Wording.h"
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

bool IsByPointsOrRounds(const RummySitAndGoMatch& offer)
{
    // With Both and a single round this is false, and GoalText names the points alone.
    return offer.winType == WinType::Both && offer.numOfRounds > 1;
}

bool IsRummy51(const RummySitAndGoMatch& offer)
{
    return offer.gameType == GameType::Contract || offer.variant == Variant::Kalooki51;
}

}

std::string GameTitle(const RummySitAndGoMatch& offer)
{
    if (IsRummy51(offer))
        return "Rummy 51";
    // A variant with its own entry keeps its title even if points cost coins; the "Go" names are
    // for the rest.
    if (const GinVariant* variant = GinVariant::Find(offer.PlayedVariant()))
        return std::string(variant->title);
    if (!offer.PaysForPoints())
        return "Gin";
    return offer.subVariant == SubVariant::C4P2   ? "Go Wilder"
           : offer.subVariant == SubVariant::C4P3 ? "Go Wildest"
                                                  : "Go Wild";
}

std::string RiskText(const RummySitAndGoMatch& offer)
{
    // Without a cap there is no highest loss to name, so the price of a point is given instead.
    if (offer.PaysForPoints() && offer.coins4PointsCap <= 0 && offer.coins4PointsFactor > 0)
        return Format("Each point costs {0}", wording::ShortCoins(offer.coins4PointsFactor));
    // A stars table with a buy-in of 1,000 and a highest multiplier of 2.5 gives 2,500. Paying for
    // points with a cap of 2,000 gives 3,000, as the cap comes on top of the buy-in.
    const int64_t most = offer.IsStarsMatch()    ? int64_t(double(offer.buyIn) * offer.MaxMultiplier())
                         : offer.PaysForPoints() ? offer.buyIn + offer.coins4PointsCap
                                                 : offer.buyIn;
    return most > offer.buyIn ? Format("You can lose {0}", wording::ShortCoins(most)) : "";
}

std::string GoalText(const RummySitAndGoMatch& offer)
{
    const std::string points = wording::Count(offer.target, "point");
    const std::string rounds = wording::Count(offer.numOfRounds, "round");
    if (IsByPointsOrRounds(offer))
        return points + " or " + rounds;
    return offer.winType == WinType::Rounds ? rounds : points;
}

std::string WithStars(const std::string& goal, float multiplier)
{
    return multiplier > 1 ? Format("{0}   <sprite=star> <color=gold>{1}", goal, wording::Times(multiplier))
                          : goal;
}

ThreeCards EmblemCards(const RummySitAndGoMatch& offer, int number)
{
    if (IsRummy51(offer))
        return rummy51Emblem;
    const GinVariant* variant = GinVariant::Find(offer.PlayedVariant());
    // The remainder keeps the index within the four melds: number 6 picks index 2, the run from 0H
    // to QH.
    return variant ? variant->emblem : ginMelds[size_t(number) % std::size(ginMelds)];
}

}
