#include "rummy/table/hand/HandView.h"

#include "rummy/match/GameController.h"
#include "rummy/rules/IRummyRules.h"

namespace rummy {

REGISTER_COMPONENT(HandView)

void HandView::SetDefaultHandSize()
{
    CurrNumOfCardsInHand = BaseHandSize = GameController::Instance()->RummyRules->DefaultHandSize();
    SetDefaultPositionsAndRotations(BaseHandSize);
    SetDefaultPositionsAndRotations(BaseHandSize + 1);
}

}
