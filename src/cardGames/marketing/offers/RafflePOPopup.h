#pragma once

#include "cardGames/marketing/offers/PrizeDrawPopup.h"

namespace cardGames {

// Sells a raffle ticket that wins one of the prizes shown, and plays the animation that lands on the prize
// that the server has drawn. Layouts 0 and 1 have one buy button. The others have several, which differ only
// in their animations, and layouts 3 and 4 also show goods other than coins.
class RafflePOPopup final : public PrizeDrawPopup {
    COMPONENT(RafflePOPopup)

public:
    // The animation has reached the moment for the won coins to fly from CometTriggerStartPoint.
    Event<BalanceHold> OnPrizeAwarded;

    const Ref<SceneObject>& CometTriggerStartPoint() const { return m_cometTrigger; }
    void OnClose() override;

private:
    friend class CometTrigger;

    void InstantiatePrefab() override;
    void WireBuyButtons(const Ref<SceneObject>& infoPanel);
    std::vector<int64_t> SlotCoins() const;
    std::optional<int> SlotOf(const IMSGoodsList& won) const; // counted from 1
    void FillSlot(size_t slot, int64_t coins);
    void SetFormat(const Ref<SceneObject>& node, int64_t value, bool withCoinsSprite) const;
    Ref<SceneObject> ShowInfoPanel();
    void HandleGoodsViewItem(const IMSGoodsList& goodsList, const Ref<SceneObject>& item);
    bool HasOneButton() const { return m_version < 2; }
    bool HasGoodsPanels() const { return m_version == 3 || m_version == 4; }

    void OnBuy(int number);
    void ShowCloseButton(bool show);
    void PurchaseCanceled(const std::string& packageId) override;
    void PurchaseCompleted(const GoodsPointer& goodsList) override;
    std::string ChooseAnimation(int slotNumber) const;
    void ShowWin(const IMSGoodsList& goodsList);

    std::vector<std::shared_ptr<IMSGoodsList>> m_goods; // of each slot; the last is the top prize
    float m_version = 0;
    std::string m_format;
    Ref<SceneObject> m_cometTrigger;
    bool m_buyWasHit = false;
    int m_btnIndex = -1;
    int64_t m_rewardAmount = 0;
    GoodsPointer m_unseen;  // the prize, until the animation has shown it
    BalanceHold m_credited; // until it flies
};

// Tells the raffle when the animation shows the node that carries it.
class CometTrigger final : public Component {
    COMPONENT(CometTrigger)

public:
    void Init(Ref<RafflePOPopup> parent) { m_parent = std::move(parent); }

private:
    void OnEnabled() override;

    Ref<RafflePOPopup> m_parent;
};

}
