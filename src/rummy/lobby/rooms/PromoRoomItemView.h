#pragma once

#include "cardGames/models/World.h"

namespace cardGames {
class IMSBannerViewV2;
}

namespace rummy {

// The card of a promotional room, which the marketing banner of the room's zone fills.
class PromoRoomItemView final : public Component {
    COMPONENT(PromoRoomItemView)

public:
    void SetWorld(const World& world);

    const std::shared_ptr<IMSInteractionZone>& Zone() const { return m_iZone; }
    Ref<SceneObject> BgPanel() const { return m_bgPanel; }

protected:
    void OnCreated() override;

private:
    Ref<IMSBannerViewV2> m_imsPromoRoomBanner;
    Ref<SceneObject> m_bgPanel;
    Ref<SceneObject> m_missing; // stands in for a banner without its graphic
    Ref<SceneObject> m_closed;  // the same when marketing has ended or withdrawn the room
    std::shared_ptr<IMSInteractionZone> m_iZone;
};

}
