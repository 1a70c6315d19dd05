#include "rummy/marketing/PromoRoomInjectors.h"

#include "cardGames/marketing/banners/BannerParts.h"
#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "common/base/FindDeepChild.h"
#include "common/base/OrLeaveOut.h"
#include "rummy/marketing/OfferedTable.h"
#include "rummy/marketing/OfferedTableMarks.h"
#include "rummy/models/RummyModelParser.h"

namespace rummy {

namespace {

constexpr std::string_view nestedBannerPrefix = "banner_";

// From this version on, each table's nodes lie below its "Item_n". Before, they are counted over the whole
// room.
constexpr float firstRoomWithPanels = 2;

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
    const bool hasPanels = ReadLayoutVersion(m_loadedAsset).value_or(1) >= firstRoomWithPanels;
    const auto& entries = Content();
    OfferedTables tables;
    for (size_t entry = 0; entry < entries.size(); ++entry) {
        OrLeaveOut("table offer", [&] {
            tables.push_back(RummyModelParser::ParseRummyMatch(entries[entry]));
            const std::string number = std::to_string(tables.size());
            const auto panel = FindDeepChild(m_loadedAsset, "Item_" + number);
            if (hasPanels)
                FillTablePanel(panel, *tables.back());
            else
                FillCoinsForPoints(panel, *tables.back());
            WireAction(FindDeepChild(m_loadedAsset, "Button_" + number), int(entry));
        });
    }
    for (size_t number = tables.size() + 1; SetDeepActive(m_loadedAsset, Format("Item_{0}", number), false);)
        ++number;
    if (!hasPanels)
        FillFlatTables(m_loadedAsset, tables);
    FillTableLogos(m_loadedAsset, tables);
    OfferedVouchers::Attach(m_loadedAsset, tables);
    OfferedTableMarks::Attach(m_loadedAsset, tables, m_iZone->templateId);
}

}
