/*
 * Shows a promotional room's banner, or one of two substitutes when it cannot be shown.
 */
#include "rummy/lobby/rooms/PromoRoomItemView.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"

namespace rummy {

REGISTER_COMPONENT(PromoRoomItemView, m_bgPanel, m_imsPromoRoomBanner, m_missing, m_closed)

void PromoRoomItemView::OnCreated()
{
    const auto show = [this](bool isMissing) {
        // Without a model the room counts as closed; with one, only the graphic is missing. A
        // loaded banner hides both substitutes.
        const bool isOver = !m_imsPromoRoomBanner->Model();
        m_missing->SetActive(isMissing && !isOver);
        m_closed->SetActive(isMissing && isOver);
    };
    m_imsPromoRoomBanner->OnNoBanner.Add(this, [show] { show(true); });
    m_imsPromoRoomBanner->OnBannerLoaded.Add(this, [show] { show(false); });
}

void PromoRoomItemView::SetWorld(const World& world)
{
    // The world must carry a zone, which is dereferenced next.
    m_iZone = world.promoIZone;
    m_imsPromoRoomBanner->location = m_iZone->location;
}

}
