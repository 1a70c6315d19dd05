/*
 * Takes the default hand size from the current rules and prepares the fan for that count and for
 * one card more.
 */
#include "rummy/table/hand/HandView.h"

#include "rummy/match/GameController.h"
#include "rummy/rules/IRummyRules.h"

namespace rummy {

REGISTER_COMPONENT(HandView)

void HandView::SetDefaultHandSize()
{
    currNumOfCardsInHand = baseHandSize = GameController::Instance()->rummyRules->DefaultHandSize();
    SetDefaultPositionsAndRotations(baseHandSize);
    SetDefaultPositionsAndRotations(baseHandSize + 1);
}

}
