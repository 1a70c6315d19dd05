#pragma once

#include "common/marketing/IMSInteractionZone.h"

#include <unordered_map>

namespace common {

// Events, zones and banners as the server has configured them so far. Any reply may bring more.
class MarketingData {
public:
    using ZonePointer = std::shared_ptr<IMSInteractionZone>;

    // Takes the place of a zone with the same id.
    void AddIZone(ZonePointer zone);
    void RemoveIZone(std::string id);
    ZonePointer FindIZoneById(const std::string& id) const;
    ZonePointer FindIZoneByTemplateId(std::string_view templateId) const; // the first
    const std::vector<ZonePointer>& InteractionZones() const { return interactionZones; }

    // Most places have room for one banner, the newest.
    void AddBannerByLocation(const ZonePointer& zone);
    // From all places. A place that loses its last banner is gone. False if there was no such banner.
    bool RemoveBanner(std::string_view id);

    void ClearEvents(); // with their zones and banners

    std::map<std::string, std::shared_ptr<IMSEvent>> events;
    std::map<std::string, std::string> packageIds; // the platform store's, by our package
    std::map<std::string, std::vector<ZonePointer>> bannersByLocations;

private:
    std::vector<ZonePointer> interactionZones; // in the order in which their ids first came
    std::unordered_map<std::string, size_t> m_places;
};

}
