/*
 * Builds one arrangement of a gin hand and turns it back into a flat list or a text for logs.
 */
#include "rummy/rules/GinHand.h"

#include "rummy/rules/CardValue.h"

namespace rummy {

// The discard is among the leftovers, so its value is taken off their sum: King, 5 and 2 without
// the King give 17 - 10 = 7. The sum reads the member because the parameter has been moved from.
GinHand::GinHand(std::vector<Meld> melds, std::vector<int> meldsIdx, CardsList leftovers, Card discardCard)
    : melds(std::move(melds)),
      meldsIdx(std::move(meldsIdx)),
      leftovers(std::move(leftovers)),
      discardCard(discardCard),
      deadwood(CalcDeadwood(this->leftovers, GameType::Gin) - GetCardValue(discardCard, GameType::Gin))
{
}

CardsList GinHand::ToCardsList() const
{
    CardsList cards;
    for (const auto& meld : melds)
        cards += meld;
    return cards += leftovers;
}

std::string GinHand::FullInfo() const
{
    std::string info;
    if (!melds.empty())
        info += "melds: ";
    for (const auto& meld : melds)
        info += "<" + meld.ToString() + ">";
    if (!leftovers.empty()) {
        // Removes the discard from a copy, as it is listed separately below.
        CardsList kept = leftovers;
        kept.Remove(discardCard);
        info += "leftovers: " + kept.ToString() + " ";
    }
    if (CanDiscard())
        info += "discard: " + discardCard.ToString() + " ";
    return info + "DW: " + std::to_string(deadwood);
}

}
