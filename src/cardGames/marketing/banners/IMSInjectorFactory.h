#pragma once

#include "cardGames/marketing/banners/IMSBannerInjector.h"

namespace cardGames {

// Chooses the injector for a banner. A feature adds those of its own banners to Openers.
class IMSInjectorFactory : public Component,
                           public SingleInstance<IMSInjectorFactory, engine::InstancePolicy::FirstStays> {
    COMPONENT(IMSInjectorFactory)

public:
    using InjectorPointer = std::shared_ptr<IMSBannerInjector>;

    static constexpr auto imsDirectBuyInTemplate = "S1";
    static constexpr auto imsBonusBannerTemplate = "BBO";
    static constexpr auto imsBestCashierOfferTemplate = "BBP";
    static constexpr auto imsBuyPagePoTemplate = "PO";
    static constexpr auto imsTablePoTemplate = "TPO";
    static constexpr auto imsTableBonusTemplate = "TBO";
    static constexpr auto imsTableNoneTemplate = "TNO";
    static constexpr auto imsQuestBannerTemplate = "BQU";
    static constexpr auto imsHighPrizeContestTemplate = "BCO";

    // None of these returns null: what is unknown gets an IMSEmptyBannerInjector.
    InjectorPointer CreateForBundle(const IMSInteractionZone& zone) const;
    InjectorPointer CreateForGraphic(const IMSInteractionZone& zone) const;
    virtual InjectorPointer CreateByTemplate(const std::string& templateName) const;
    virtual InjectorPointer CreateByLocation(const std::string& locationName) const;
};

}
