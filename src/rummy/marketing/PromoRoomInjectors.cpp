/*
 * Fills a promotional room with the banners nested in it and, in the derived class, with the
 * tables of its zone as well. Inject lets the base class do its part, then goes through the nodes
 * whose names contain the prefix and gives each a banner, unless one of the same location is found
 * on the way up to the root.
 */
#include "rummy/marketing/PromoRoomInjectors.h"

#include "cardGames/marketing/banners/BannerParts.h"
#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "common/base/FindDeepChild.h"
#include "rummy/marketing/OfferedTable.h"

namespace rummy {

namespace {

constexpr std::string_view nestedBannerPrefix = "banner_";

// A room must not hold itself, directly or through another banner.
bool IsShownAbove(Ref<SceneObject> node, const std::string& location)
{
    for (; node; node = node->Parent())
        if (const auto banner = node->Get<IMSBannerViewV2>(); banner && banner->location == location)
            return true;
    return false;
}

}

void RummyIMSPromoRoomInjector::Inject(IMSBannerViewV2& bannerView, const Ref<SceneObject>& loadedAsset,
                                       const ZonePointer& iZone)
{
    // Must come first, because HandleNestedBanners reads m_loadedAsset, which this class does not
    // set itself.
    IMSBannerInjector::Inject(bannerView, loadedAsset, iZone);
    HandleNestedBanners();
    SetDeepActive(loadedAsset, "Header", true);
}

void RummyIMSPromoRoomInjector::HandleNestedBanners()
{
    std::vector<Ref<SceneObject>> places;
    FindDeepChildrenContains(m_loadedAsset, nestedBannerPrefix, places);
    for (const auto& place : places) {
        std::string location = place->Name();
        // "banner_R11" becomes "R11". The search above matched the prefix, so find succeeds here.
        location.erase(location.find(nestedBannerPrefix), nestedBannerPrefix.size());
        place->SetLocalScale({m_scaleFactorValue, m_scaleFactorValue, 1});
        if (const auto sample = place->Get<ui::Image>())
            sample->SetEnabled(false);
        if (!IsShownAbove(place, location))
            IMSBannerViewV2::Make(place, location);
    }
}

void RummyIMSOTPromoRoomInjector::BannerInject()
{
    FillOfferedTables(m_loadedAsset, *m_iZone, ReadLayoutVersion(m_loadedAsset).value_or(1), false,
                      [this](const Ref<SceneObject>& button, int entry) { WireAction(button, entry); });
}

}
