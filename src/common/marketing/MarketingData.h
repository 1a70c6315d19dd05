#pragma once

#include "common/marketing/IMSInteractionZone.h"

#include <unordered_map>

namespace common {

// The events, zones and banners that the server has sent so far. Any reply may add more.
class MarketingData {
public:
    using ZonePointer = std::shared_ptr<IMSInteractionZone>;

    // Replaces a zone with the same id.
    void AddIZone(ZonePointer zone);
    void RemoveIZone(std::string id);
    ZonePointer FindIZoneById(const std::string& id) const;
    ZonePointer FindIZoneByTemplateId(std::string_view templateId) const; // the first
    const std::vector<ZonePointer>& InteractionZones() const { return m_interactionZones; }

    // Most locations hold only one banner, the newest.
    void AddBannerByLocation(const ZonePointer& zone);
    // Removes the banner from all locations, and erases a location that becomes empty. Returns false if there
    // was no such banner.
    bool RemoveBanner(std::string_view id);

    void ClearEvents(); // with their zones and banners

    std::map<marketing::Event, std::shared_ptr<IMSEvent>> events;
    std::map<std::string, marketing::Event> eventsOfZones; // also of those that are used up or withdrawn
    std::map<std::string, std::string> packageIds;         // store product ids, by package id
    std::map<std::string, std::vector<ZonePointer>> bannersByLocations;

private:
    std::vector<ZonePointer> m_interactionZones; // in the order in which their ids first came
    std::unordered_map<std::string, size_t> m_places;
};

}
