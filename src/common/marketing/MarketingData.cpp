/*
 * Keeps the zones in a list, with an index from id to position, and the banners by location. Each
 * change to the list must keep m_places in step, or lookups by id would return the wrong zone.
 */
#include "common/marketing/MarketingData.h"

namespace common {

void MarketingData::AddIZone(ZonePointer zone)
{
    // The size before the insertion is the position that a new zone gets. A known id keeps its old
    // position.
    const auto [place, isNew] = m_places.try_emplace(zone->id, m_interactionZones.size());
    if (isNew)
        m_interactionZones.push_back(std::move(zone));
    else
        m_interactionZones[place->second] = std::move(zone);
}

void MarketingData::RemoveIZone(std::string id)
{
    // Later zones move down, so the index is built anew. Banner lists are left alone.
    std::erase_if(m_interactionZones, [&](const ZonePointer& zone) { return zone->id == id; });
    m_places.clear();
    for (size_t i = 0; i < m_interactionZones.size(); ++i)
        m_places[m_interactionZones[i]->id] = i;
}

MarketingData::ZonePointer MarketingData::FindIZoneById(const std::string& id) const
{
    const auto found = m_places.find(id);
    return found == m_places.end() ? nullptr : m_interactionZones[found->second];
}

MarketingData::ZonePointer MarketingData::FindIZoneByTemplateId(std::string_view templateId) const
{
    const auto found = std::ranges::find(m_interactionZones, templateId, &IMSInteractionZone::templateId);
    return found == m_interactionZones.end() ? nullptr : *found;
}

void MarketingData::AddBannerByLocation(const ZonePointer& zone)
{
    auto& banners = bannersByLocations[zone->location];
    const bool holdsSeveral = zone->location == "L1" || zone->location == "M1";
    // Where several fit, only an older version of the same banner goes. With orders 5 and 3
    // present, a new 3 lands after both, as equal orders keep their arrival order.
    std::erase_if(banners, [&](const auto& banner) { return !holdsSeveral || banner->id == zone->id; });
    banners.insert(std::ranges::upper_bound(banners, zone->order, std::greater(), &IMSInteractionZone::order),
                   zone);
}

bool MarketingData::RemoveBanner(std::string_view id)
{
    bool isRemoved = false;
    for (auto place = bannersByLocations.begin(); place != bannersByLocations.end();) {
        const bool isHere =
            std::erase_if(place->second, [&](const auto& banner) { return banner->id == id; });
        isRemoved |= isHere;
        place = isHere && place->second.empty() ? bannersByLocations.erase(place) : std::next(place);
    }
    return isRemoved;
}

void MarketingData::ClearEvents()
{
    // The package ids stay.
    events.clear();
    eventsOfZones.clear();
    m_interactionZones.clear();
    m_places.clear();
    bannersByLocations.clear();
}

}
