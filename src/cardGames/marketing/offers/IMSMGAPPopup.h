#pragma once

#include "cardGames/marketing/offers/PrizeDrawPopup.h"
#include "cardGames/store/MiniGameOffer.h"

namespace cardGames {

// The mini game after a purchase: it offers a paid spin that wins a multiple of the coins just bought. It
// takes the place of that purchase's popup of received goods, and opens one for all goods when the player
// leaves.
class IMSMGAPPopup final : public PrizeDrawPopup {
    COMPONENT(IMSMGAPPopup)

public:
    static constexpr double showMessageTime = 4;

    // The purchase is null if the player has opened the wheel without one.
    void Init(ZonePointer iZone, GoodsPointer purchase);
    void Show(PopupManager* manager) override;
    void PlayOpenAnimation() override;
    void Close() override;
    void HideAllParticles() override {} // the content keeps running while a message covers it
    void OnClose() override;

    // The offer's top coins, and the other goods of one level.
    static IMSGoodsList GetGoodsPrize(const IMSGoodsList& offer);

protected:
    void OnDestroyed() override;

private:
    void InstantiatePrefab() override;
    Ref<SceneObject> ShowOfferPanel();
    Routine Appear(Ref<SceneObject> buyButton);
    int64_t MostCoins() const; // of both purchases together

    void OnBuy();
    void PurchaseCanceled(const std::string& packageId) override;
    void PurchaseCompleted(const GoodsPointer& goodsList) override;
    bool HandleAnimations(float factor);
    Ref<SceneObject> ShowSummaryPanel();
    void Leave();

    std::optional<MiniGameOffer> m_shown;
    float m_version = 1;
    int m_baseSortingOrder = 0; // is added to the orders of the content's canvases
    bool m_firstShow = true;
    motion::Tween m_fade;
    GoodsPointer m_previous; // the purchase that opened the popup; empty without one
    GoodsPointer m_won;      // null until the spin is paid
    BalanceHold m_credited;  // both, until they are shown
};

}
