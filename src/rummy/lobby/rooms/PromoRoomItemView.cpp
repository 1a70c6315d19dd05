#include "rummy/lobby/rooms/PromoRoomItemView.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"

namespace rummy {

REGISTER_COMPONENT(PromoRoomItemView, m_bgPanel, m_imsPromoRoomBanner)

void PromoRoomItemView::SetWorld(const World& world)
{
    m_iZone = world.promoIZone;
    m_imsPromoRoomBanner->location = m_iZone->location;
}

}
