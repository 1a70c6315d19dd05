#include "rummy/lobby/rooms/PromoRoomItemView.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "rummy/lobby/rooms/StepSwipe.h"

namespace rummy {

REGISTER_COMPONENT(PromoRoomItemView, m_bgPanel, m_imsPromoRoomBanner)

void PromoRoomItemView::SetWorld(const World& world)
{
    m_iZone = world.promoIZone;
    m_imsPromoRoomBanner->location = m_iZone->location;
}

void PromoRoomItemView::OnTouched(const ui::PointerEventPointer&)
{
    StepSwipe::Instance()->StartSwipe();
}

void PromoRoomItemView::OnDrag(const ui::PointerEventPointer&)
{
    StepSwipe::Instance()->OnFingerDrag();
}

}
