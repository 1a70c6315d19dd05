#include "rummy/lobby/rooms/PromoRoomItemView.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"

namespace rummy {

REGISTER_COMPONENT(PromoRoomItemView, m_bgPanel, m_imsPromoRoomBanner, m_missing)

void PromoRoomItemView::OnCreated()
{
    m_imsPromoRoomBanner->OnNoBanner.Add(this, [this] { m_missing->SetActive(true); });
    m_imsPromoRoomBanner->OnBannerLoaded.Add(this, [this] { m_missing->SetActive(false); });
}

void PromoRoomItemView::SetWorld(const World& world)
{
    m_iZone = world.promoIZone;
    m_imsPromoRoomBanner->location = m_iZone->location;
}

}
