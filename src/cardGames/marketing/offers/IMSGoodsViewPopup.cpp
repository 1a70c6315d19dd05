/*
 * Draws parsed offers into prefab nodes that are found by name. The old layout selects one child
 * panel by the mix of goods and fills it from m_dynamicContentPO. The new one gives each entry of
 * the zone a numbered item and sends it through FillOffer, which sets prices, goods, bonus and
 * indicators. FillOffer and its steps are static and take all they need as arguments, so banners
 * can use them without a popup.
 */
#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"

#include "cardGames/store/CashierController.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/goods/IMSGoodsListUtils.h"
#include "common/marketing/OfferParser.h"
#include "common/models/ModelParser.h"
#include "common/store/VoucherController.h"
#include "common/store/VoucherView.h"
#include "engine/data/Collections.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(IMSGoodsViewPopup, m_version)

namespace {

// Pairs the name of a placeholder node with the view that LoadCorrectMgapIndicator puts into it. A
// placeholder that is not listed here keeps its sample.
constexpr std::pair<std::string_view, std::string_view> miniGameIndicators[] = {
    {"MGWheelPlaceholder", "store/indicators/Roulette"},
    {"MGLotteryPlaceholder", "store/indicators/Lottery"},
    {"MGMultiVaultPlaceholder", "store/indicators/MultiVault"},
    {"MGMultiVaultNoTextPlaceholder", "store/indicators/MultiVaultNoText"},
    {"MGLuckyWheelPlaceholder", "store/indicators/LuckyWheel"},
    {"MGLuckyWheel2Placeholder", "store/indicators/LuckyWheel2"},
    {"MGLuckyBoostPlaceholder", "store/indicators/LuckyBoost"},
};

void HandleCrossedCoins(const IMSGoodsList& goods, const Ref<SceneObject>& panel)
{
    const int64_t coins = goods.CrossedCoinsValue();
    // The label is looked up only if there is a former amount, so a panel without one is an error
    // only then.
    if (coins > 0 && !SetDeepText(panel, {"CrossCoinsText"}, IMSPopup::CoinsText(coins)))
        LogError("The offer's view has no label for the former coins", Module::IMS);
}

// Only a single entry of gems is a price that can be shown.
std::string ExchangePrice(const IMSGoodsList& cost)
{
    const auto kinds = cost.GetGoodsTypeList();
    // Kinds with a count of zero are passed over. If none is left, there is no price and the
    // result is empty.
    const auto first = std::ranges::find_if(kinds, [](const auto& kind) { return kind.second > 0; });
    if (first == kinds.end())
        return {};
    std::string names;
    for (const auto& [type, count] : kinds)
        names += (names.empty() ? "" : ",") + engine::NameOf(type);

    // One entry of 50 gems gives the sprite of the gems, a space and 50. In the two cases that are
    // logged the amount stays 0.
    int64_t amount = 0;
    if (first->second > 1)
        LogError("An exchange has several kinds of goods as its price: " + names, Module::IMS);
    else if (first->first != GoodsListType::MiniGameGems)
        LogError("An exchange has a price that is not in gems: " + names, Module::IMS);
    else
        amount = cost.gems.front().amount;
    const auto sprite = IMSGoodsListUtils::GetMatchingSpriteString(first->first);
    return sprite ? Format("{0} {1}", *sprite, amount) : "";
}

}

// --- the old layout

Ref<SceneObject> IMSGoodsViewPopup::ShowPanelByMix(const IMSGoodsList& goods, const Ref<SceneObject>& parent)
{
    if (!parent)
        return nullptr;
    // All children are hidden first, so if no panel matches, none is left showing.
    for (const auto& child : parent->Children())
        child->SetActive(false);

    // The order of these checks is part of the node names: coins with an item look for
    // "Coins_Item", not "Item_Coins". A single kind may also have the suffix, as in "CoinsPanel".
    // Goods of other kinds don't affect the choice.
    std::vector<std::string> kinds;
    if (!goods.coins.empty())
        kinds.push_back("Coins");
    if (!goods.vouchers.empty())
        kinds.push_back("Voucher");
    if (!goods.inventoryItems.empty())
        kinds.push_back("Item");
    if (kinds.empty())
        return nullptr;
    const std::string name = engine::data::Join(kinds, "_");
    const auto panel =
        kinds.size() == 1 ? FindAnyDeepChild(parent, {name + "Panel", name}) : FindDeepChild(parent, name);
    if (panel)
        panel->SetActive(true);
    return panel;
}

void IMSGoodsViewPopup::HandlePanels(const Ref<SceneObject>& parent)
{
    m_selectedPanel = ShowPanelByMix(*m_dynamicContentPO.imsGoodsList, parent);
    if (!m_selectedPanel)
        return;
    // Both calls run for every mix, since each returns by itself when its goods are absent.
    HandleCoins(m_selectedPanel);
    HandleVouchers(m_selectedPanel);
}

void IMSGoodsViewPopup::HandleCoins(const Ref<SceneObject>& panel)
{
    const IMSGoodsList& goods = *m_dynamicContentPO.imsGoodsList;
    if (goods.coins.empty())
        return;
    SetDeepText(panel, {"CoinsAmount"}, wording::Coins(goods.CoinsValue()));
    HandleCrossedCoins(goods, panel);
}

void IMSGoodsViewPopup::HandleVouchers(const Ref<SceneObject>& panel)
{
    // Only the first group of vouchers is drawn.
    if (const auto& vouchers = m_dynamicContentPO.imsGoodsList->vouchers; !vouchers.empty())
        PlaceVoucher(vouchers.front(), panel);
}

void IMSGoodsViewPopup::PlaceVoucher(const VouchersGroup& vouchers, const Ref<SceneObject>& panel)
{
    SetDeepActive(panel, "DummyVoucher", false);
    const auto views = VoucherController::Instance();
    // The small placeholder wins if a panel has both. The larger view is scaled to 0.9 and moved
    // by 30 to fit its place.
    if (const auto small = FindDeepChild(panel, "VoucherPlaceholderSmall")) {
        views->voucherNoTimerMiniViewPrefab->Make<VoucherView>(small)->SetData(vouchers);
    } else if (const auto placeholder = FindDeepChild(panel, "VoucherPlaceholder")) {
        const auto view = views->voucherNoTimerViewPrefab->Make<VoucherView>(placeholder);
        view->Object()->SetLocalScale({0.9F, 0.9F, 1});
        view->Object()->SetLocalPosition({0, 30});
        view->SetData(vouchers);
    }
}

// --- the new layout

void IMSGoodsViewPopup::Init(ZonePointer iZone, OpenType openType, bool isInVariantRoom)
{
    IMSPopup::Init(std::move(iZone), openType, isInVariantRoom);
    // Reads the member because iZone has been moved from; the base has to store the zone first.
    CashierController::Instance()->CloseWhenRecovered(*this, PackagesOf(*m_iZone));
}

std::vector<StorePackage> IMSGoodsViewPopup::PackagesOf(const IMSInteractionZone& iZone)
{
    std::vector<StorePackage> packages;
    for (const auto& value : iZone.action.values)
        packages.push_back(value->Package());
    return packages;
}

StorePackage IMSGoodsViewPopup::PackageOf(const IMSInteractionZone& iZone, size_t index)
{
    // Actions and content entries are matched by index. With two action values, index 2 gives an
    // empty package instead of reading past the end.
    return index < iZone.action.values.size() ? iZone.action.values[index]->Package() : StorePackage();
}

void IMSGoodsViewPopup::HandleGoodsView(const Ref<SceneObject>& itemHolder, const IMSInteractionZone& iZone,
                                        std::function<void(int index)> buttonClicked)
{
    const auto& entries = iZone.dynamicContent.content;
    for (int index = 0; index < itemHolder->ChildCount(); ++index) {
        const auto item = FindDeepChild(itemHolder, "Item_" + std::to_string(index + 1));
        // The first missing number ends the loop, so items have to be numbered without gaps.
        if (!item)
            return;
        // Items beyond the last entry are hidden, so that no sample from the prefab shows.
        if (size_t(index) >= entries.size()) {
            item->SetActive(false);
            continue;
        }
        const IMSPODynamicContent offer = OfferParser::ParsePODynamicContent(entries[size_t(index)]);
        const IMSGoodsList& goods = *offer.imsGoodsList;
        const auto panel = ShowPanelFor(goods, item);
        if (!panel)
            continue;
        FillOffer(offer, PackageOf(iZone, size_t(index)), panel);
        // The handler outlives this call and therefore copies the callback and the index; the
        // parsed offer is local and gone by then.
        WireButton(FindDeepChild(panel, "Button"), [buttonClicked, index] { buttonClicked(index); });
    }
}

void IMSGoodsViewPopup::FillOffer(const IMSPODynamicContent& offer, const StorePackage& package,
                                  const Ref<SceneObject>& panel)
{
    const IMSGoodsList& goods = *offer.imsGoodsList;
    HandlePrices(offer, package, panel);
    HandleGoods(goods, panel);
    // Panels without coins have no label for the former amount, and looking for it there would log
    // an error.
    if (HasCoins(IMSGoodsListUtils::LayoutOf(*panel)))
        HandleCrossedCoins(goods, panel);
    ShowBonus(offer.percentageMore, panel);
    HandleIndicators(goods, panel);
}

void IMSGoodsViewPopup::ShowBonus(float percentageMore, const Ref<SceneObject>& panel)
{
    // Zero means no bonus: the text is emptied and both ribbon nodes are hidden, whatever state
    // the prefab has them in.
    const bool isShown = percentageMore != 0;
    SetDeepText(panel, {"BonusText"}, isShown ? wording::Percent(percentageMore) + " more" : "");
    for (const char* ribbon : {"BonusContainer", "BonusBG"})
        SetDeepActive(panel, ribbon, isShown);
}

void IMSGoodsViewPopup::HandlePrices(const IMSPODynamicContent& offer, const StorePackage& package,
                                     const Ref<SceneObject>& panel)
{
    const auto purchases = PurchaseController::Instance();
    std::string price = offer.goodsCostList ? ExchangePrice(*offer.goodsCostList) : "";
    // An offer may cost goods and money together; the two are then joined by a space. With
    // neither, the label is emptied.
    if (offer.cost > 0)
        price += (price.empty() ? "" : " ") + purchases->GetLocalizedPrice(offer.cost, package);
    SetDeepText(panel, {"CostText", "PriceText"}, price);

    // Without a former price the discount is left out as well, as its label is set only further
    // down.
    if (offer.crossedCost <= 0)
        return;
    if (!SetDeepText(panel, {"CrossCostText"}, purchases->GetFormerPrice(offer.crossedCost, package)))
        LogError("The offer's view has no label for the former price", Module::IMS);
    if (offer.percentOff > 0 && !SetDeepText(panel, {"PercentOffText"}, wording::Percent(offer.percentOff))) {
        LogWarning("The offer's view has no label for the discount", Module::IMS);
    }
}

void IMSGoodsViewPopup::HandleGoods(const IMSGoodsList& goods, const Ref<SceneObject>& panel)
{
    // The layout comes from the panel, not from the goods, so only labels that this kind of panel
    // has are written.
    const PanelType layout = IMSGoodsListUtils::LayoutOf(*panel);
    if (HasCoins(layout))
        SetDeepText(panel, {"CoinsAmount", "CoinsText"}, CoinsText(goods.CoinsValue()));
    HandleGridAndAlignment(goods, layout, panel);
}

void IMSGoodsViewPopup::HandleGridAndAlignment(const IMSGoodsList& goods, PanelType type,
                                               const Ref<SceneObject>& correctPanel)
{
    // A panel for coins alone has no place for other goods.
    if (type != PanelType::Coins)
        IMSGoodsListUtils::PlaceGoodsView(goods, correctPanel);
}

void IMSGoodsViewPopup::HandleIndicators(const IMSGoodsList& goods, const Ref<SceneObject>& panel)
{
    if (const auto indicator = FindDeepChild(panel, "MGAPIndicator")) {
        LoadCorrectMgapIndicator(indicator);
        indicator->SetActive(goods.mgap);
    }
    SetUpBC(FindDeepChildren(panel, "BCIndicator"), goods.purchaseMission);
    SetDeepActive(panel, "BC_Not_Indicator", !goods.purchaseMission);
}

void IMSGoodsViewPopup::LoadCorrectMgapIndicator(const Ref<SceneObject>& mgapIndicator)
{
    constexpr auto placedName = "MiniGameIndicator";
    for (const auto& [name, view] : miniGameIndicators) {
        const auto placeholder = FindDeepChild(mgapIndicator, name);
        // The name given below marks a filled placeholder, so a second call for the same panel
        // adds no second view. Inactive placeholders are left alone.
        if (!placeholder || !placeholder->IsActive() || placeholder->Find(placedName))
            continue;
        if (const auto sample = placeholder->Child(0))
            sample->SetActive(false);
        Template::Make(view, placeholder)->SetName(placedName);
    }
}

}
