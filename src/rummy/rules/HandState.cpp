/*
 * Holds one arranged hand, works out its deadwood once on construction, and turns it back into a
 * card list or a log line. Later changes to the public members do not update the deadwood.
 */
#include "rummy/rules/HandState.h"

#include "rummy/rules/RummyHandTools.h"

namespace rummy {

// The parameters have been moved from by the time deadwood is computed, hence this->. It also
// relies on deadwood being declared after the other members.
HandState::HandState(std::vector<Meld> melds, std::vector<int> meldsIdx, CardsList leftovers,
                     Card discardCard)
    : melds(std::move(melds)),
      meldsIdx(std::move(meldsIdx)),
      leftovers(std::move(leftovers)),
      discardCard(discardCard),
      deadwood(RummyHandTools::CalcDeadwoodValue(this->leftovers) -
               RummyHandTools::GetCardValue(this->discardCard))
{
}

CardsList HandState::ToCardsList() const
{
    CardsList cards;
    for (const auto& meld : melds)
        cards += meld;
    return cards += leftovers;
}

std::string HandState::FullInfo() const
{
    std::string info;
    if (!melds.empty())
        info += "melds: ";
    for (const auto& meld : melds)
        info += "<" + meld.ToString() + ">";
    if (!leftovers.empty()) {
        // The discard card is among the leftovers but is printed separately below.
        CardsList kept = leftovers;
        kept.Remove(discardCard);
        info += "leftovers: " + kept.ToString() + " ";
    }
    if (CanDiscard())
        info += "discard: " + discardCard.ToString() + " ";
    return info + "DW: " + std::to_string(deadwood);
}

}
