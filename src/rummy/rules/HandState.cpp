#include "rummy/rules/HandState.h"

#include "rummy/rules/RummyHandTools.h"

namespace rummy {

HandState::HandState(std::vector<Meld> melds, std::vector<int> meldsIdx, CardsList leftovers,
                     Card discardCard)
    : Melds(std::move(melds)),
      MeldsIdx(std::move(meldsIdx)),
      Leftovers(std::move(leftovers)),
      DiscardCard(discardCard),
      Deadwood(RummyHandTools::CalcDeadwoodValue(Leftovers) - RummyHandTools::GetCardValue(DiscardCard))
{
}

CardsList HandState::ToCardsList() const
{
    CardsList cards;
    for (const auto& meld : Melds)
        cards += meld;
    return cards += Leftovers;
}

std::string HandState::FullInfo() const
{
    std::string info;
    if (!Melds.empty())
        info += "melds: ";
    for (const auto& meld : Melds)
        info += "<" + meld.ToString() + ">";
    if (!Leftovers.empty()) {
        CardsList kept = Leftovers;
        kept.Remove(DiscardCard);
        info += "leftovers: " + kept.ToString() + " ";
    }
    if (CanDiscard())
        info += "discard: " + DiscardCard.ToString() + " ";
    return info + "DW: " + std::to_string(Deadwood);
}

}
