/*
 * Judges and rearranges a gin hand by comparing the deadwood of its present order with that of the
 * best arrangement. DeadwoodOf measures the cards as they stand, BestArrangement supplies the
 * goal, and the public methods build on these two and return new lists, leaving the given hand
 * untouched.
 */
#include "rummy/table/hand/HandHints.h"

#include "rummy/match/GameController.h"
#include "rummy/models/RummyTable.h"
#include "rummy/rules/GinMelds.h"
#include "rummy/rules/IRummyRules.h"

namespace rummy {

namespace {

bool IsDiscarding(const CardsList& hand)
{
    return int(hand.size()) > GameController::Instance()->rummyRules->HandSize();
}

// What counts for a knock, and then what the fan shows before the discard.
std::pair<int, int> DeadwoodOf(const CardsList& hand)
{
    const auto deadwood = [&](bool isDiscarding) {
        return GinMelds::GetMeldsInOrderedHand(hand, isDiscarding).deadwood;
    };
    return {deadwood(IsDiscarding(hand)), deadwood(false)};
}

GinHand BestArrangement(const CardsList& hand)
{
    return GinMelds::ArrangeOptimalHand(hand, IsDiscarding(hand));
}

CardsList MoveCard(CardsList hand, int from, int to)
{
    // The target index counts in the hand without the card: moving index 0 to 2 turns A B C D into
    // B C A D.
    const Card card = hand[size_t(from)];
    hand.erase(hand.begin() + from);
    hand.insert(hand.begin() + to, card);
    return hand;
}

}

bool HandHints::IsWellOrdered(const CardsList& hand)
{
    return DeadwoodOf(hand).first <= BestArrangement(hand).deadwood;
}

CardsList HandHints::PlaceDrawnCard(const CardsList& hand, int drawnCard)
{
    CardsList best = hand;
    auto least = DeadwoodOf(hand);
    // Pairs compare by the first number, then by the second. A place has to be strictly better to
    // be taken, so the card stays where it is if nothing improves, and the rightmost of equally
    // good places wins.
    for (int place = int(hand.size()) - 1; place >= 0; --place) {
        CardsList moved = MoveCard(hand, drawnCard, place);
        if (const auto deadwood = DeadwoodOf(moved); deadwood < least) {
            least = deadwood;
            best = std::move(moved);
        }
    }
    return best;
}

// Each meld of the best arrangement takes the place of its first card.
CardsList HandHints::GatherMelds(const CardsList& hand)
{
    if (IsWellOrdered(hand))
        return hand;
    const GinHand best = BestArrangement(hand);
    CardsList gathered;
    // A meld goes in whole at its first card, and its later cards are skipped: with three fives as
    // a meld, 5 K 5 5 becomes 5 5 5 K.
    for (const Card card : hand) {
        const auto meld =
            std::ranges::find_if(best.melds, [card](const Meld& each) { return each.Contains(card); });
        if (meld == best.melds.end())
            gathered.push_back(card);
        else if (!gathered.Contains(card))
            gathered += *meld;
    }
    return gathered;
}

bool HandHints::WouldSortingAllowKnock(const CardsList& hand)
{
    return BestArrangement(hand).CanKnock(GameController::Instance()->currentTable->maximumDeadwood);
}

}
