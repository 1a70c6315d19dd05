#include "cardGames/marketing/banners/IMSInjectorFactory.h"

#include "cardGames/lobby/Openers.h"
#include "cardGames/marketing/banners/RVBannerInjector.h"
#include "cardGames/marketing/banners/TableInjectors.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/Log.h"
#include "common/marketing/MESBase.h"

namespace cardGames {

REGISTER_COMPONENT(IMSInjectorFactory)

using InjectorPointer = IMSInjectorFactory::InjectorPointer;

InjectorPointer IMSInjectorFactory::CreateForBundle(const IMSInteractionZone& zone) const
{
    if (const auto* create = Openers::InjectorsByAction.Find(zone.action.id))
        return (*create)();
    const bool isOfFeature = zone.action.id == MESBase::ACTION_OPEN_GIFTCALENDAR ||
                             zone.templateId == IMS_QUEST_BANNER_TEMPLATE ||
                             zone.templateId == IMS_HIGH_PRIZE_CONTEST_TEMPLATE;
    if (isOfFeature && !Openers::InjectorsByTemplate.Find(zone.templateId))
        LogWarning("Nothing is registered to fill the banner " + zone.id, Module::IMS);
    return CreateByTemplate(zone.templateId);
}

InjectorPointer IMSInjectorFactory::CreateForGraphic(const IMSInteractionZone& zone) const
{
    if (zone.action.id == MESBase::ACTION_CLAIM_REWARDED_VIDEO)
        return std::make_shared<RVBannerInjector>();
    return CreateByLocation(zone.location);
}

InjectorPointer IMSInjectorFactory::CreateByTemplate(const std::string& templateName) const
{
    if (const auto* create = Openers::InjectorsByTemplate.Find(templateName))
        return (*create)();
    if (templateName == IMS_DIRECT_BUY_IN_TEMPLATE)
        return std::make_shared<IMSDirectBuyInjector>();
    if (templateName == IMS_BONUS_BANNER_TEMPLATE)
        return std::make_shared<IMSBonusBannerInjector>();
    if (templateName == IMS_BEST_CASHIER_OFFER_TEMPLATE)
        return std::make_shared<IMSBestCashierOfferInjector>(ModelManager::Instance()->m_cashier);
    if (templateName == IMS_BUY_PAGE_PO_TEMPLATE)
        return std::make_shared<IMSBannerInBuyPageInjector>();
    if (templateName == IMS_TABLE_PO_TEMPLATE)
        return std::make_shared<IMSTablePOInjector>();
    if (templateName == IMS_TABLE_BONUS_TEMPLATE)
        return std::make_shared<IMSTableBonusInjector>();
    if (templateName == IMS_TABLE_NONE_TEMPLATE)
        return std::make_shared<IMSNoneBannerInjector>();
    return std::make_shared<IMSEmptyBannerInjector>();
}

InjectorPointer IMSInjectorFactory::CreateByLocation(const std::string&) const
{
    return std::make_shared<IMSEmptyBannerInjector>();
}

}
