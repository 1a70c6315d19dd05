#pragma once

#include "cardGames/models/World.h"
#include "engine/ui/Receivers.h"

namespace cardGames {
class IMSBannerViewV2;
}

namespace rummy {

// The card of a promotional room, which the marketing banner of the room's zone fills. It hands the
// drags that begin on the banner's buttons on to the carousel.
class PromoRoomItemView final : public Component, public ui::DragReceiver {
    COMPONENT(PromoRoomItemView)

public:
    void SetWorld(const World& world);

    const std::shared_ptr<IMSInteractionZone>& Zone() const { return m_iZone; }
    Ref<SceneObject> BgPanel() const { return m_bgPanel; }

    void OnTouched(const ui::PointerEventPointer&) override;
    void OnDrag(const ui::PointerEventPointer&) override;

private:
    Ref<IMSBannerViewV2> m_imsPromoRoomBanner;
    Ref<SceneObject> m_bgPanel;
    std::shared_ptr<IMSInteractionZone> m_iZone;
};

}
