#pragma once

#include "cardGames/rewards/BonusPopup.h"
#include "cardGames/rewards/RedeemCodePopup.h"

namespace common {
class GoodsListPanelsView;
}

namespace rummy {

// The popup for promotion codes as rummy shows it: errors are red, and typing clears them.
class RummyRedeemCodePopup final : public RedeemCodePopup {
    COMPONENT(RummyRedeemCodePopup)

public:
    void OnTextChanged(std::string value) override;

private:
    void ErrorStatusText(const std::string& errorText) override;
    void ShowRedeemButtonText(bool) override {}
    PrizeOpener OpenerOfPrize() const override;
};

// Shows what a code has brought, and collects it by itself.
class RummyRedeemCodeBonusPopup final : public BonusPopup {
    COMPONENT(RummyRedeemCodeBonusPopup)

public:
    void Init(const Award& awarded);
    void Show(PopupManager* manager) override;

private:
    Routine Collect();
    Routine CloseAfter(double seconds);
    void OnCoinsLanded() override { CloseAfter(0.5); }
    void OnCollectedWithoutCoins() override { CloseAfter(2); }

    Ref<GoodsListPanelsView> m_goods;
    Award m_bonusAwarded;
    bool m_isCollected = false;
};

}
