/*
 * Picks the injector of a banner by its template or its location, and leaves whatever it does not
 * know to the base factory.
 */
#include "rummy/marketing/RummyIMSInjectorFactory.h"

#include "rummy/marketing/PromoRoomInjectors.h"

namespace rummy {

REGISTER_COMPONENT(RummyIMSInjectorFactory, dictLogos, gameLogosOnVariantTables)

IMSInjectorFactory::InjectorPointer
RummyIMSInjectorFactory::CreateByTemplate(const std::string& templateName) const
{
    if (templateName == "POT")
        return std::make_shared<RummyIMSOTPromoRoomInjector>();
    if (templateName == "PBN")
        return std::make_shared<RummyIMSPromoRoomInjector>();
    return IMSInjectorFactory::CreateByTemplate(templateName);
}

IMSInjectorFactory::InjectorPointer
RummyIMSInjectorFactory::CreateByLocation(const std::string& locationName) const
{
    constexpr std::string_view inPromoRooms[] = {"R11", "R12", "R13", "R14", "R21", "R22", "R23", "R24"};
    // The whole name must match, so "R14" gets a room injector, while "R15" or "R111" goes on to
    // the base class.
    if (std::ranges::count(inPromoRooms, locationName) > 0)
        return std::make_shared<RummyIMSPromoRoomInjector>();
    return IMSInjectorFactory::CreateByLocation(locationName);
}

}
