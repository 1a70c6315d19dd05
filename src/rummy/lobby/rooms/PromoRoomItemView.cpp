#include "rummy/lobby/rooms/PromoRoomItemView.h"

namespace rummy {

REGISTER_COMPONENT(PromoRoomItemView)

void PromoRoomItemView::Describe(Members<PromoRoomItemView>& members)
{
    members.Field("m_bgPanel", &PromoRoomItemView::m_bgPanel);
}

void PromoRoomItemView::SetWorld(const World& world)
{
    m_iZone = world.m_promo_iZone;
}

}
