#pragma once

#include "cardGames/marketing/banners/IMSBannerInjector.h"

namespace cardGames {

// Chooses the injector for a banner. A feature adds those of its own banners to Openers.
class IMSInjectorFactory : public Component,
                           public SingleInstance<IMSInjectorFactory, engine::InstancePolicy::FirstStays> {
    COMPONENT(IMSInjectorFactory)

public:
    using InjectorPointer = std::shared_ptr<IMSBannerInjector>;

    static constexpr auto IMS_DIRECT_BUY_IN_TEMPLATE = "S1";
    static constexpr auto IMS_BONUS_BANNER_TEMPLATE = "BBO";
    static constexpr auto IMS_BEST_CASHIER_OFFER_TEMPLATE = "BBP";
    static constexpr auto IMS_BUY_PAGE_PO_TEMPLATE = "PO";
    static constexpr auto IMS_TABLE_PO_TEMPLATE = "TPO";
    static constexpr auto IMS_TABLE_BONUS_TEMPLATE = "TBO";
    static constexpr auto IMS_TABLE_NONE_TEMPLATE = "TNO";
    static constexpr auto IMS_QUEST_BANNER_TEMPLATE = "BQU";
    static constexpr auto IMS_HIGH_PRIZE_CONTEST_TEMPLATE = "BCO";

    // None of these returns null: what is unknown gets an IMSEmptyBannerInjector.
    InjectorPointer CreateForBundle(const IMSInteractionZone& zone) const;
    InjectorPointer CreateForGraphic(const IMSInteractionZone& zone) const;
    virtual InjectorPointer CreateByTemplate(const std::string& templateName) const;
    virtual InjectorPointer CreateByLocation(const std::string& locationName) const;
};

}
