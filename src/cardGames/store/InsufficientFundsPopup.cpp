#include "cardGames/store/InsufficientFundsPopup.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Log.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(InsufficientFundsPopup, m_missing_amount_text, m_coin_amount_text, m_money_amount_text,
                   m_bonus_amount_text, m_bonus_container, CashierClicked)
REGISTER_COMPONENT(AltInsufficientFundsPopup)

void InsufficientFundsPopup::Init(int64_t delta, Callback<> cancelled)
{
    const auto cashier = ModelManager::Instance()->m_cashier;
    if (!cashier || cashier->m_cashier_packages.empty()) {
        LogError("no cashier loaded! can't create Insufficient Funds Popup, showing auto message instead.");
        HideWhenInFront();
        return PopupManager::Instance()->ShowAutoMessagePopup("You have too few coins for this table.", 3.5,
                                                              PopupManager::AddMode::DontShowIfPopupShown);
    }
    m_cancel_selected = std::move(cancelled);
    m_imsMetadata = cashier->imsMetadata;
    m_cashier_item = ChoosePackage(*cashier, delta);
    FillTexts(delta);
}

std::shared_ptr<CashierItem> InsufficientFundsPopup::ChoosePackage(const Cashier& cashier, int64_t delta)
{
    const auto& packages = cashier.m_cashier_packages;
    const auto coinsOf = [](const auto& package) { return package->m_goodsList->CoinsValue(); };
    const size_t optimum = size_t(cashier.m_optimum_group);
    if (optimum > 0 && optimum < packages.size() && coinsOf(packages[optimum]) >= delta)
        return packages[optimum];
    const auto enough =
        std::ranges::find_if(packages, [&](const auto& package) { return coinsOf(package) > delta; });
    return enough == packages.end() ? packages.back() : *enough;
}

void InsufficientFundsPopup::FillTexts(int64_t delta)
{
    m_missing_amount_text->SetText(Format(m_missing_amount_text->Pattern(), wording::Amount(delta)));
    m_coin_amount_text->SetText(
        Format(m_coin_amount_text->Pattern(), wording::Amount(m_cashier_item->m_goodsList->CoinsValue())));
    m_money_amount_text->SetText(
        PurchaseController::Instance()->GetLocalizedPrice(m_cashier_item->m_price, m_cashier_item->m_id));
    m_bonus_container->SetActive(m_cashier_item->m_bonus != 0);
    m_bonus_amount_text->SetText(Format(m_bonus_amount_text->Pattern(), m_cashier_item->m_bonus));
}

void InsufficientFundsPopup::CashierClicked()
{
    if (!m_cashier_item)
        return;
    const PurchaseTrackingData tracking{.imsMetaData = m_imsMetadata,
                                        .imsActionValue = m_cashier_item->m_imsActionValue,
                                        .clientMetaData = "102"};
    CashierController::Instance()->BuyPackage(m_cashier_item->m_id, tracking, true,
                                              PopupManager::AddMode::ShowAndRemove);
}

void InsufficientFundsPopup::CloseButtonClicked()
{
    if (!IsInFront() || IsClosing())
        return;
    m_cancel_selected();
    HideThis();
}

void AltInsufficientFundsPopup::FillTexts(int64_t delta)
{
    InsufficientFundsPopup::FillTexts(delta);
    m_money_amount_text->SetText(Format(m_money_amount_text->Pattern(), m_cashier_item->m_price));
}

}
