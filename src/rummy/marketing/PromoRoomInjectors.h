// The banners that fill a promotional room of the lobby. The room's card hands drags on to the carousel, so a
// swipe that starts on a button moves the lobby and clicks nothing.
#pragma once

#include "cardGames/marketing/banners/IMSBannerInjector.h"

namespace rummy {

// A room whose nodes "banner_R11", "banner_R12" and so on hold the banners of those locations.
class RummyIMSPromoRoomInjector : public IMSBannerInjector {
public:
    void Inject(IMSBannerViewV2& bannerView, const Ref<SceneObject>& loadedAsset,
                const ZonePointer& iZone) override;

protected:
    void BannerInject() override {}
    void OnHandle() override {} // The room as a whole has no action.

private:
    void HandleNestedBanners();
};

// A room with one table to join for each entry of the zone's content.
class RummyIMSOTPromoRoomInjector final : public RummyIMSPromoRoomInjector {
    void BannerInject() override;
};

}
