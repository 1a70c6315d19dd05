#include "rummy/lobby/rooms/TableTexts.h"

#include "common/base/FormatUtils.h"

namespace rummy {

namespace {

using ThreeCards = std::array<std::string_view, 3>;

struct Emblem {
    Variant variant;
    std::string_view title;
    ThreeCards cards;
    std::string_view rule; // what is different from plain gin
};

constexpr Emblem emblems[] = {
    {Variant::Oklahoma,
     "Oklahoma",
     {"7D", "AS", "8D"},
     "The first open card sets the deadwood with which you may knock."},
    {Variant::GinOnly, "Gin Only", {"AH", "AC", "AS"}, "Nobody knocks: only gin wins."},
    {Variant::Faceless,
     "Faceless",
     {"4C", "5C", "6C"},
     "No court cards, from ace to ten only. Knock with 8 or less."},
    {Variant::Go7, "7 Go", {"7S", "7H", "7C"}, "Seven cards in each hand. Knock with 7 or less."},
    {Variant::Jokers, "Jokers", {"JH", "$J", "KH"}, "Two jokers stand for any card."},
    {Variant::JokersGinOnly,
     "Jokers Gin Only",
     {"AD", "*J", "AS"},
     "Two jokers stand for any card, and only gin wins."},
    {Variant::Kalooki51,
     "Rummy 51",
     {"QC", "$J", "KC"},
     "Lay your cards on the table. The first melds must be worth 51."},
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

std::string RuleText(const RummySitAndGoMatch& offer)
{
    const Emblem* emblem = EmblemOf(offer);
    std::string text(emblem ? emblem->rule : "");
    const auto add = [&](const std::string& sentence) { text += (text.empty() ? "" : " ") + sentence; };
    if (offer.SubVariant == SubVariant::GinOnly)
        add("Nobody knocks: only gin wins.");
    if (offer.SubVariant == SubVariant::Turbo)
        add("You have 15 seconds for each turn.");
    if (offer.IsStarsMatch())
        add("The more points between you, the more the winner gets.");
    else if (IsCoinsForPoints(offer.SubVariant))
        add(Format("The loser pays {0} coins more for each point.", offer.Coins4PointsFactor));
    return text;
}

std::string BuyInCaption(const RummySitAndGoMatch& offer)
{
    const auto most = offer.IsStarsMatch() ? int64_t(double(offer.m_buy_in) * offer.MaxMultiplier())
                      : IsCoinsForPoints(offer.SubVariant) ? offer.m_buy_in + offer.Coins4PointsCap
                                                           : offer.m_buy_in;
    return most > offer.m_buy_in ? Format("Buy-in (you can lose {0})", FormatUtils::FormatBuyIn(most))
                                 : "Buy-in";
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
