#pragma once

#include "common/popups/PopupBase.h"
#include "common/store/Cashier.h"

namespace cardGames {

// Tells the player how many coins are missing for a table, and offers a package that covers them.
class InsufficientFundsPopup : public PopupBase {
    COMPONENT(InsufficientFundsPopup)

public:
    // `cancelled` runs if the player closes the popup.
    void Init(int64_t delta, Callback<> cancelled = {});
    void OnCashierClick();
    void OnClose() override;

    // Returns the store's recommended package if that is enough, else the first with more than `delta` coins,
    // else the one with the most. Returns null if no package has coins.
    static std::shared_ptr<CashierItem> ChoosePackage(const Cashier& cashier, int64_t delta);

protected:
    virtual void FillTexts(int64_t delta);

    Ref<ui::LabelBase> m_missingAmountText;
    Ref<ui::LabelBase> m_coinAmountText;
    Ref<ui::LabelBase> m_moneyAmountText;
    std::shared_ptr<CashierItem> m_cashierItem;

private:
    Ref<ui::LabelBase> m_bonusAmountText;
    Ref<SceneObject> m_bonusContainer;
    std::string m_imsMetadata;
    Callback<> m_cancelSelected;
};

// The same popup with other texts.
class AltInsufficientFundsPopup final : public InsufficientFundsPopup {
    COMPONENT(AltInsufficientFundsPopup)

private:
    void FillTexts(int64_t delta) override;
};

}
