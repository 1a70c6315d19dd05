/*
 * Registers the popup as a component, with OnClickHandler as its one listed member.
 */
#include "dormant/cardGames/account/RummyCensorshipPopupView.h"

namespace cardGames {

REGISTER_COMPONENT(RummyCensorshipPopupView, OnClickHandler)

}
