#include "rummy/table/hand/HandHints.h"

#include "rummy/match/GameController.h"
#include "rummy/models/RummyTable.h"
#include "rummy/rules/IRummyRules.h"
#include "rummy/rules/RummyHandTools.h"

namespace rummy {

// A player who keeps the melds together finds a card that completes one beside its partners. Any other card
// stands at the right end, where it is seen at once.
int HandHints::PlaceForDrawnCard(const CardsList& hand, Card card)
{
    const int end = int(hand.size());
    const auto deadwoodOf = [](const CardsList& order) {
        return RummyHandTools::GetOptimalMeldsInGinHand(order, false).deadwood;
    };
    if (GameController::Instance()->currentGameType != GameType::Gin ||
        deadwoodOf(hand) > RummyHandTools::ArrangeOptimalHand(hand, false, CurrentMeldMode()).deadwood)
        return end;
    const auto deadwoodAt = [&](int place) {
        CardsList order = hand;
        order.insert(order.begin() + place, card);
        return deadwoodOf(order);
    };
    int best = end;
    int least = deadwoodAt(end);
    for (int place = end - 1; place >= 0; --place)
        if (const int deadwood = deadwoodAt(place); deadwood < least) {
            best = place;
            least = deadwood;
        }
    return best;
}

bool HandHints::WouldSortingAllowKnock(const CardsList& hand)
{
    const auto game = GameController::Instance();
    return int(hand.size()) == game->rummyRules->HandSize() + 1 &&
           RummyHandTools::ArrangeOptimalHand(hand, true, CurrentMeldMode()).deadwood <=
               game->currentTable->maximumDeadwood;
}

}
