/*
 * Picks the object that fills a banner. For a bundle, an entry registered for the zone's action
 * wins, then one for its template, then the built-in choice by template name. For a single image
 * the template plays no part: a rewarded video has its own injector, and other images are chosen
 * by location. Whatever matches nothing gets the empty injector, so callers can use the result
 * without a null test.
 */
#include "cardGames/marketing/banners/IMSInjectorFactory.h"

#include "cardGames/lobby/Openers.h"
#include "cardGames/marketing/banners/RVBannerInjector.h"
#include "cardGames/marketing/banners/TableInjectors.h"
#include "common/base/Log.h"

namespace cardGames {

REGISTER_COMPONENT(IMSInjectorFactory)

using InjectorPointer = IMSInjectorFactory::InjectorPointer;

InjectorPointer IMSInjectorFactory::CreateForBundle(const IMSInteractionZone& zone) const
{
    // The action is asked first, so an entry for it overrides whatever the template would give.
    if (const auto* create = Openers::injectorsByAction.Find(zone.action.id))
        return (*create)();
    // These banners depend on a feature's registration. The warning does not stop the choice: a
    // gift calendar zone with template "S1" and no entry is logged and still gets an
    // IMSDirectBuyInjector, while "BQU" without an entry ends with the empty one.
    const bool isOfFeature = zone.action.id == marketing::Action::OpenGiftCalendar ||
                             zone.templateId == imsQuestBannerTemplate ||
                             zone.templateId == imsHighPrizeContestTemplate;
    if (isOfFeature && !Openers::injectorsByTemplate.Find(zone.templateId))
        LogWarning("Nothing is registered to fill the banner " + zone.id, Module::IMS);
    return CreateByTemplate(zone.templateId);
}

InjectorPointer IMSInjectorFactory::CreateForGraphic(const IMSInteractionZone& zone) const
{
    if (zone.action.id == marketing::Action::ClaimRewardedVideo)
        return std::make_shared<RVBannerInjector>();
    return CreateByLocation(zone.location);
}

InjectorPointer IMSInjectorFactory::CreateByTemplate(const std::string& templateName) const
{
    // Registered entries come before the built-in names below, so a feature can replace a built-in
    // injector by registering the same template.
    if (const auto* create = Openers::injectorsByTemplate.Find(templateName))
        return (*create)();
    if (templateName == imsDirectBuyInTemplate)
        return std::make_shared<IMSDirectBuyInjector>();
    if (templateName == imsBonusBannerTemplate)
        return std::make_shared<IMSBonusBannerInjector>();
    if (templateName == imsBestCashierOfferTemplate)
        return std::make_shared<IMSBestCashierOfferInjector>();
    if (templateName == imsBuyPagePoTemplate)
        return std::make_shared<IMSBannerInBuyPageInjector>();
    if (templateName == imsTablePoTemplate)
        return std::make_shared<IMSTablePOInjector>();
    if (templateName == imsTableBonusTemplate)
        return std::make_shared<IMSTableBonusInjector>();
    if (templateName == imsTableNoneTemplate)
        return std::make_shared<IMSNoneBannerInjector>();
    return std::make_shared<IMSEmptyBannerInjector>();
}

// The location makes no difference here, but a subclass can override this method to tell locations
// apart.
InjectorPointer IMSInjectorFactory::CreateByLocation(const std::string&) const
{
    return std::make_shared<IMSEmptyBannerInjector>();
}

}
