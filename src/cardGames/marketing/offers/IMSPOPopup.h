#pragma once

#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"

namespace cardGames {

// Offers one or more entries for money or for gems. A player who can't pay even the cheapest one, or presses
// one that costs too much, sees a gem store in their place, if the content has a view for it.
class IMSPOPopup final : public IMSGoodsViewPopup {
    COMPONENT(IMSPOPopup)

public:
    // A feature whose screen is on top writes the index of its own gem store here. Otherwise it stays -1.
    static inline Event<int&> GemStoreIndexWanted;

    void OnClose() override;
    void OnExitAnimDone() override;

private:
    struct GemPackage {
        ZonePointer store;
        int index;
    };

    void InstantiatePrefab() override;
    void OnClick(int index) override;
    void OnGoodsClick(const ZonePointer& gemStoreIZone, int index);

    void Version1();
    void FillOldItem(const Ref<SceneObject>& item, int index);
    void Version3();
    void HandleExchange();
    void ShowExchangeView(const Ref<SceneObject>& exchangeView);
    // Returns false if the popup has no gem store, or marketing has nothing to sell in it.
    bool OfferGemsFor(const IMSPODynamicContent& wanted);
    void ShowGemStore(const Ref<SceneObject>& view, const ZonePointer& store,
                      const IMSPODynamicContent& wanted);

    double m_wake = 0;                      // the real time at which the content was placed
    std::optional<GemPackage> m_gemPackage; // is bought once the popup has closed
    bool m_isOfFeature = false;
};

}
