#pragma once

#include "cardGames/marketing/offers/IMSPopup.h"

namespace cardGames {

// The base of marketing popups that draw offers into goods panels: what each gives, its price and its marks.
class IMSGoodsViewPopup : public IMSPopup {
    COMPONENT(IMSGoodsViewPopup)

public:
    void Init(ZonePointer iZone, OpenType openType = OpenType::Other, bool isInVariantRoom = false);

    // Writes an offer's prices, goods and marks into its panel. Banners use it too.
    static void FillOffer(const IMSPODynamicContent& offer, const StorePackage& package,
                          const Ref<SceneObject>& panel);
    // Returns the package that the zone's entry sells, or an empty one.
    static StorePackage PackageOf(const IMSInteractionZone& iZone, size_t index);
    static std::vector<StorePackage> PackagesOf(const IMSInteractionZone& iZone);

protected:
    virtual void OnClick(int /*index*/) {}
    void ReadVersion() { m_version = LayoutVersion().value_or(m_version); }

    // --- The old layout has a panel for each mix of coins, vouchers and items.
    // Selects one of the parent's children for m_dynamicContentPO and fills it.
    void HandlePanels(const Ref<SceneObject>& parent);
    // Hides the parent's children, and shows and returns the panel for this mix, or null.
    static Ref<SceneObject> ShowPanelByMix(const IMSGoodsList& goods, const Ref<SceneObject>& parent);
    void HandleCoins(const Ref<SceneObject>& panel);
    void HandleVouchers(const Ref<SceneObject>& panel);
    static void PlaceVoucher(const VouchersGroup& vouchers, const Ref<SceneObject>& panel);

    // --- The new layout has the panels of PanelType.
    // Fills "Item_1", "Item_2" and so on with the entries of the zone.
    void HandleGoodsView(const Ref<SceneObject>& itemHolder, const IMSInteractionZone& iZone,
                         std::function<void(int index)> buttonClicked);
    static void HandlePrices(const IMSPODynamicContent& offer, const StorePackage& package,
                             const Ref<SceneObject>& panel);
    // Says how much more than usual the offer gives, or hides the ribbon.
    static void ShowBonus(float percentageMore, const Ref<SceneObject>& panel);
    // Draws the coins and the other goods, as far as the panel's layout has them.
    static void HandleGoods(const IMSGoodsList& goods, const Ref<SceneObject>& panel);
    static void HandleGridAndAlignment(const IMSGoodsList& goods, PanelType type,
                                       const Ref<SceneObject>& correctPanel);
    // Sets the marks for the mini game after the purchase and for the purchase mission.
    static void HandleIndicators(const IMSGoodsList& goods, const Ref<SceneObject>& panel);
    static void LoadCorrectMgapIndicator(const Ref<SceneObject>& mgapIndicator);

    std::vector<IMSPODynamicContent> m_dynamicContentPOs;
    float m_version = 1;
};

}
