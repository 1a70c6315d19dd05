#include "rummy/models/TableTexts.h"

#include "common/base/FormatUtils.h"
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
    if (const GinVariant* variant = GinVariant::Find(offer.variant))
        return std::string(variant->title);
    if (offer.subVariant == SubVariant::GinOnly)
        return "Gin Only";
    if (!IsCoinsForPoints(offer.subVariant) || offer.IsStarsMatch())
        return "Gin";
    return offer.subVariant == SubVariant::C4P2   ? "Go Wilder"
           : offer.subVariant == SubVariant::C4P3 ? "Go Wildest"
                                                  : "Go Wild";
}

std::string RuleText(const RummySitAndGoMatch& offer)
{
    if (IsRummy51(offer))
        return "Lay your cards on the table. The first melds must be worth 51.";
    const GinVariant* variant = GinVariant::Find(offer.variant);
    std::string text(variant ? variant->difference : "");
    const auto add = [&](const std::string& sentence) { text += (text.empty() ? "" : " ") + sentence; };
    if (IsByPointsOrRounds(offer))
        add(Format("The match ends at {0} points or after {1} rounds.", offer.target, offer.numOfRounds));
    if (offer.subVariant == SubVariant::GinOnly)
        add("Nobody knocks: only gin wins.");
    if (offer.subVariant == SubVariant::Turbo)
        add("You have 15 seconds for each turn.");
    if (offer.IsStarsMatch())
        add("The more points between you, the more the winner gets.");
    else if (IsCoinsForPoints(offer.subVariant))
        add(Format("The loser pays {0} coins more for each point.",
                   FormatUtils::FormatBuyIn(offer.coins4PointsFactor)));
    return text;
}

std::string BuyInCaption(const RummySitAndGoMatch& offer)
{
    const auto most = offer.IsStarsMatch() ? int64_t(double(offer.buyIn) * offer.MaxMultiplier())
                      : IsCoinsForPoints(offer.subVariant) ? offer.buyIn + offer.coins4PointsCap
                                                           : offer.buyIn;
    return most > offer.buyIn ? Format("Buy-in (you can lose {0})", FormatUtils::FormatBuyIn(most))
                              : "Buy-in";
}

std::string GoalText(const RummySitAndGoMatch& offer)
{
    if (IsByPointsOrRounds(offer))
        return Format("{0} Pt or {1} Rd", offer.target, offer.numOfRounds);
    return offer.winType == WinType::Rounds ? Format("{0} Rd", offer.numOfRounds)
                                            : Format("{0} Pt", offer.target);
}

std::string WithStars(const std::string& goal, float multiplier)
{
    return multiplier > 1 ? Format("{0}    <sprite=star> <color=gold>{1}x", goal, multiplier) : goal;
}

ThreeCards EmblemCards(const RummySitAndGoMatch& offer, int number)
{
    if (IsRummy51(offer))
        return rummy51Emblem;
    const GinVariant* variant = GinVariant::Find(offer.variant);
    return variant ? variant->emblem : ginMelds[size_t(number) % std::size(ginMelds)];
}

}
