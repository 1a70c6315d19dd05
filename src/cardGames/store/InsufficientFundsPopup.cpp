/*
 * Picks a package for the missing coins, shows its price and bonus, and starts its purchase
 * through the cashier controller. Init has to come first, because it sets the package and the
 * metadata that the texts and the purchase read. If it finds no package, the popup hides and a
 * short message takes its place.
 */
#include "cardGames/store/InsufficientFundsPopup.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Log.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(InsufficientFundsPopup, m_missingAmountText, m_coinAmountText, m_moneyAmountText,
                   m_bonusAmountText, m_bonusContainer, OnCashierClick)
REGISTER_COMPONENT(AltInsufficientFundsPopup)

void InsufficientFundsPopup::Init(int64_t delta, Callback<> cancelled)
{
    const auto cashier = ModelManager::Instance()->cashier;
    m_cashierItem = cashier ? ChoosePackage(*cashier, delta) : nullptr;
    if (!m_cashierItem) {
        LogError("The store has no package for the missing coins, so only a message tells of them");
        HideWhenInFront();
        return PopupManager::Instance()->ShowAutoMessagePopup("You have too few coins for this table.", 3.5,
                                                              PopupManager::AddMode::DontShowIfPopupShown);
    }
    CashierController::Instance()->CloseWhenRecovered(*this, {m_cashierItem->Package()});
    m_cancelSelected = std::move(cancelled);
    m_imsMetadata = cashier->imsMetadata;
    FillTexts(delta);
}

std::shared_ptr<CashierItem> InsufficientFundsPopup::ChoosePackage(const Cashier& cashier, int64_t delta)
{
    const auto& packages = cashier.cashierPackages;
    const auto coinsOf = [](const auto& package) { return package->goodsList->CoinsValue(); };
    // A negative group turns into a huge number here and fails the bound below, like one past the
    // end. Group 0 counts as no recommendation.
    const size_t optimum = size_t(cashier.optimumGroup);
    if (optimum > 0 && optimum < packages.size() && coinsOf(packages[optimum]) >= delta)
        return packages[optimum];
    // With 500 coins missing and packages of 200, 500 and 900, a recommended package of 500 is
    // taken above, but this search skips it and returns 900. The first match in the store's order
    // wins, not the smallest.
    const auto enough =
        std::ranges::find_if(packages, [&](const auto& package) { return coinsOf(package) > delta; });
    if (enough != packages.end())
        return *enough;
    const auto most = std::ranges::max_element(packages, {}, coinsOf);
    return most != packages.end() && coinsOf(*most) > 0 ? *most : nullptr;
}

void InsufficientFundsPopup::FillTexts(int64_t delta)
{
    m_missingAmountText->SetText(Format(m_missingAmountText->Pattern(), wording::Amount(delta)));
    m_coinAmountText->SetText(
        Format(m_coinAmountText->Pattern(), wording::Amount(m_cashierItem->goodsList->CoinsValue())));
    m_moneyAmountText->SetText(
        PurchaseController::Instance()->GetLocalizedPrice(m_cashierItem->price, m_cashierItem->Package()));
    m_bonusContainer->SetActive(m_cashierItem->bonus != 0);
    m_bonusAmountText->SetText(Format(m_bonusAmountText->Pattern(), m_cashierItem->bonus));
}

void InsufficientFundsPopup::OnCashierClick()
{
    if (!m_cashierItem)
        return;
    const PurchaseTrackingData tracking{.imsMetaData = m_imsMetadata,
                                        .imsActionValue = m_cashierItem->imsActionValue,
                                        .clientMetaData = "102"};
    CashierController::Instance()->BuyPackage(m_cashierItem->Package(), tracking, true,
                                              PopupManager::AddMode::ShowAndRemove);
}

void InsufficientFundsPopup::OnClose()
{
    // A close that comes while this popup isn't in front, or is closing already, has no effect, so
    // the callback doesn't run for it.
    if (!IsInFront() || IsClosing())
        return;
    m_cancelSelected();
    HideThis();
}

void AltInsufficientFundsPopup::FillTexts(int64_t delta)
{
    // The base fills in the texts first, and the price is then replaced by the plain amount in the
    // label's own pattern.
    InsufficientFundsPopup::FillTexts(delta);
    m_moneyAmountText->SetText(Format(m_moneyAmountText->Pattern(), m_cashierItem->price));
}

}
