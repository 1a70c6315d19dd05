// The injectors of banners that offer coins or goods outside a match.
#pragma once

#include "cardGames/marketing/banners/IMSBannerInjector.h"
#include "common/goods/IMSGoodsList.h"

namespace cardGames {

// One package: its coins, its price and its percentage more.
class IMSDirectBuyInjector final : public IMSBannerInjector {
    void BannerInject() override;
};

// Coins that can be claimed.
class IMSBonusBannerInjector final : public IMSBannerInjector {
    void BannerInject() override;
};

// The store's package with the highest bonus. A click opens the store, whatever the zone's action is.
class IMSBestCashierOfferInjector final : public IMSBannerInjector {
public:
    // The store may have changed since the graphic was placed.
    void SetZone(const ZonePointer& iZone) override;

private:
    void BannerInject() override;
    void OnClick(int index) override;
};

// The base of banners with a row of offers: "Item_1", "Item_2" and so on below "ItemsHolder".
class OfferRowInjector : public IMSBannerInjector {
protected:
    void FillOffers();
    // Says whether the goods go into the item's small grid.
    virtual bool FitsSmallPanel(const IMSGoodsList& goods, const Ref<SceneObject>& item) const = 0;
    // Returns the item's panel that suits the goods, shown, or null.
    Ref<SceneObject> ShowPanel(const IMSGoodsList& goods, const Ref<SceneObject>& item) const;
    void OnHandle() override;
};

// A row of offers inside the store.
class IMSBannerInBuyPageInjector final : public OfferRowInjector {
    void BannerInject() override { FillOffers(); }
    bool FitsSmallPanel(const IMSGoodsList& goods, const Ref<SceneObject>& item) const override;
    void OnClick(int index) override;
};

}
