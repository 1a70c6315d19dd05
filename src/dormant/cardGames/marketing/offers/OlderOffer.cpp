/*
 * Wraps the material in a zone and adds its entries in order, each with "fQy" repeated as "gds":
 * 500 gives 500.
 */
#include "dormant/cardGames/marketing/offers/OlderOffer.h"

namespace cardGames {

IMSInteractionZoneMESWrapper ZoneOfOlderOffer(const MESMaterial& material)
{
    IMSInteractionZoneMESWrapper zone(material, material.location);
    for (Json entry : material.dynamicContent) {
        entry.Set("gds", entry["fQy"].Long());
        zone.dynamicContent.content.push_back(std::move(entry));
    }
    return zone;
}

}
