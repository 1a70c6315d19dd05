/*
 * Registers the component and binds the operation name "onClickHandler" to the method that handles
 * it.
 */
#include "cardGames/account/RummyCensorshipPopupView.h"

namespace cardGames {

REGISTER_COMPONENT(RummyCensorshipPopupView)

void RummyCensorshipPopupView::Describe(Members<RummyCensorshipPopupView>& members)
{
    members.Operation("onClickHandler", &RummyCensorshipPopupView::onClickHandler);
}

}
