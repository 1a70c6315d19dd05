/*
 * Fills banners that show coins, prices or goods. The simple ones write into labels of the bundle,
 * from the zone's content or, for the best offer, from the store's packages. A row of offers
 * matches numbered item nodes to content entries by position and wires each offer's button with
 * that position. The position later selects the value with which the zone's action runs.
 */
#include "cardGames/marketing/banners/OfferInjectors.h"

#include "cardGames/marketing/banners/BannerParts.h"
#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/goods/IMSGoodsListUtils.h"
#include "common/marketing/OfferParser.h"
#include "common/models/ModelParser.h"
#include "foundation/Wording.h"

namespace cardGames {

void IMSDirectBuyInjector::BannerInject()
{
    FillDirectOffer(m_loadedAsset, *m_iZone);
}

void IMSBonusBannerInjector::BannerInject()
{
    // Empty content, or an entry whose "gds" can't be read as a number, leaves the label as the
    // bundle has it.
    if (const auto coins = Content().empty() ? std::nullopt : Content().front()["gds"].As<int64_t>())
        SetDeepText(m_loadedAsset, {"CoinsAmount"}, wording::ShortCoins(*coins));
}

// --- the store's best offer

void IMSBestCashierOfferInjector::SetZone(const ZonePointer& iZone)
{
    // The labels depend on the store and not on the zone, so they can be filled before the base
    // class takes the new zone.
    BannerInject();
    IMSBannerInjector::SetZone(iZone);
}

void IMSBestCashierOfferInjector::BannerInject()
{
    const auto& store = ModelManager::Instance()->cashier;
    if (!store)
        return LogWarning("The server has sent no store, so its banner stays empty");
    if (store->cashierPackages.empty())
        return;
    // The list must not be empty here, as the end iterator would then be dereferenced. Among
    // packages with an equal bonus the first one wins.
    const CashierItem& best = **std::ranges::max_element(store->cashierPackages, {}, &CashierItem::bonus);
    FillCoinsAndPrice(m_loadedAsset, best.goodsList ? best.goodsList->CoinsValue() : 0, best.price,
                      best.Package());
    SetDeepText(m_loadedAsset, {"CoinsMoreText"}, wording::Percent(best.bonus));
    // Rounds up to the next multiple of 50: a bonus of 120 gives ceil(2.4) * 50 = 150, while 100
    // stays 100. The divisor 50.0 keeps the fraction that ceil needs.
    SetDeepText(m_loadedAsset, {"CoinsMoreRoundedText"}, wording::Percent(std::ceil(best.bonus / 50.0) * 50));
}

void IMSBestCashierOfferInjector::OnClick(int)
{
    IMSCashierPopup::Open(PopupManager::AddMode::ShowAndKeep);
}

// --- rows of offers

void OfferRowInjector::FillOffers()
{
    const auto holder = FindDeepChild(m_loadedAsset, "ItemsHolder");
    // Nodes count from 1 and content from 0, so "Item_1" shows entry 0. With three items and two
    // offers, "Item_3" is hidden.
    for (int index = 0; holder && index < holder->ChildCount(); ++index) {
        const auto item = FindDeepChild(holder, "Item_" + std::to_string(index + 1));
        if (!item)
            continue;
        if (size_t(index) >= Content().size()) {
            item->SetActive(false);
            continue;
        }
        const IMSPODynamicContent offer = OfferParser::ParsePODynamicContent(Content()[size_t(index)]);
        const auto panel = ShowPanel(*offer.imsGoodsList, item);
        if (!panel)
            continue;
        // An offer without a price label ends the filling before its texts are set or its button
        // is wired.
        if (!FindAnyDeepChild(panel, {"CostText", "PriceText"}))
            return LogError("The banner of a table's offer has no label for the price");
        IMSGoodsViewPopup::FillOffer(offer, IMSGoodsViewPopup::PackageOf(*m_iZone, size_t(index)), panel);
        WireAction(FindDeepChild(panel, "Button"), index);
    }
}

Ref<SceneObject> OfferRowInjector::ShowPanel(const IMSGoodsList& goods, const Ref<SceneObject>& item) const
{
    const PanelType type = IMSPopup::GetPurchasedItemType(goods, FitsSmallPanel(goods, item));
    const auto panel = IMSGoodsListUtils::GetCorrectTransformPanel(type, item);
    if (panel)
        panel->SetActive(true);
    return panel;
}

// A click on the ground between the offers must not buy the first of them.
void OfferRowInjector::OnHandle()
{
    // Without an "ActionButton" the base class would wire the whole bundle with index 0, so it is
    // called only if that node exists.
    if (FindDeepChild(m_loadedAsset, "ActionButton"))
        IMSBannerInjector::OnHandle();
}

bool IMSBannerInBuyPageInjector::FitsSmallPanel(const IMSGoodsList& goods, const Ref<SceneObject>& item) const
{
    // An exact fit counts: a grid for 4 takes 4 goods, but not 5.
    return IMSPopup::GetSmallItemsGridSize(item) >= goods.CountOfGoods();
}

void IMSBannerInBuyPageInjector::OnClick(int index)
{
    Log(Format("Offer {0} of a banner in the store was clicked", index));
    OfferRowInjector::OnClick(index);
}

}
