/*
 * Sells the first package of a zone and reports the outcome to the derived class. Buy raises
 * m_isBuying and starts the purchase; the cashier's events lower it and lead to PurchaseCompleted
 * or PurchaseCanceled. While it is raised, a second purchase and the back key are ignored, and
 * OnDestroyed leaves the goods to the cashier. m_quitIsShown likewise allows one question about
 * leaving at a time and has it removed together with the popup.
 */
#include "cardGames/marketing/offers/PrizeDrawPopup.h"

#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/PurchaseController.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/OfferParser.h"
#include "common/models/ModelParser.h"
#include "engine/scene/World.h"

namespace cardGames {

REGISTER_COMPONENT(PrizeDrawPopup)

void PrizeDrawPopup::InstantiatePrefab()
{
    // Must run first, since it places the m_prefabInstance that the animator is taken from.
    IMSPopup::InstantiatePrefab();
    m_anim = m_prefabInstance->Get<motion::Animator>();
    const auto& entries = m_iZone->dynamicContent.content;
    m_dynamicContentPO =
        OfferParser::ParsePODynamicContent(entries.empty() ? Json::Object() : entries.front());

    const auto cashier = CashierController::Instance();
    // The event also reports purchases of other packages, hence the comparison. The flag is
    // cleared before the derived class is told, so that it may call Buy again from there.
    // Completion without goods counts as a cancellation.
    cashier->PurchaseCompleted.Add(this, [this](const StorePackage& package, const GoodsPointer& goods) {
        if (!package.IsSameAs(Package()))
            return;
        if (!std::exchange(m_isBuying, false))
            HideWhenInFront(); // An attempt had seemed to fail, and its prize has a receipt.
        else if (goods)
            PurchaseCompleted(std::make_shared<IMSGoodsList>(*goods)); // without its flags: no wheel follows
        else
            PurchaseCanceled(package.id);
    });
    // Ignored unless a purchase is under way, so an attempt that has already ended is not reported
    // twice.
    cashier->PurchaseCanceled.Add(this, [this](const std::string& packageId) {
        if (packageId == Package().id && std::exchange(m_isBuying, false))
            PurchaseCanceled(packageId);
    });
}

void PrizeDrawPopup::OnDestroyed()
{
    IMSPopup::OnDestroyed();
    if (engine::World::Current().IsQuitting())
        return;
    // The question belongs to the popup manager and would otherwise outlast this popup.
    if (m_quitIsShown)
        PopupManager::Instance()->HideQuestionOverPopups();
    if (m_isBuying) // The offer has expired meanwhile, or another popup has replaced it.
        CashierController::Instance()->ShowGoodsOfPendingPurchase();
}

// --- buying

StorePackage PrizeDrawPopup::Package() const
{
    return IMSGoodsViewPopup::PackageOf(*m_iZone, 0);
}

std::string PrizeDrawPopup::Price() const
{
    // The cost comes from the parsed offer, so this is meaningful only after InstantiatePrefab.
    return PurchaseController::Instance()->GetLocalizedPrice(m_dynamicContentPO.cost, Package());
}

void PrizeDrawPopup::Buy()
{
    // The flag is raised before the call, so that an outcome arriving during it is recognised as
    // this purchase's.
    if (!std::exchange(m_isBuying, true))
        IMSController::Instance()->ExecuteDirectBuyAction(m_iZone, 0, false);
}

// --- leaving

void PrizeDrawPopup::AskBeforeLeaving(const std::string& question, const GoodsPointer& topPrize,
                                      Callback<> leave)
{
    // A repeated request is dropped together with its callback; the first question stays.
    if (std::exchange(m_quitIsShown, true))
        return;
    ChangeCloseAlpha(0);
    // The question is removed first, because leave may end this popup.
    const auto leaveNow = [this, leave] {
        HideQuestion();
        leave();
    };
    PopupManager::Instance()->ShowQuestionWithGoodsOverPopups(
        "Leave already?", question, "Stay", "Leave", {this, &PrizeDrawPopup::HideQuestion}, {this, leaveNow},
        topPrize, PopupManager::questionOrder);
}

void PrizeDrawPopup::HideQuestion()
{
    m_quitIsShown = false;
    ChangeCloseAlpha(1);
    PopupManager::Instance()->HideQuestionOverPopups();
}

void PrizeDrawPopup::ChangeCloseAlpha(float alpha)
{
    if (!m_closeButton)
        return;
    const auto group = m_closeButton->Get<ui::CanvasGroup>();
    (group ? group : m_closeButton->Object()->Add<ui::CanvasGroup>())->SetAlpha(alpha);
    // Any value other than exactly 1 disables the button: 0.5 would leave it half visible but
    // dead.
    m_closeButton->SetInteractable(alpha == 1);
}

void PrizeDrawPopup::OnBack()
{
    if (!m_isBuying)
        IMSPopup::OnBack();
}

// --- animations

bool PrizeDrawPopup::HasTrigger(const std::string& name) const
{
    return motion::Has(m_anim, name, motion::ParameterKind::Trigger);
}

bool PrizeDrawPopup::Fire(const std::string& trigger)
{
    if (!HasTrigger(trigger))
        return false;
    m_anim->SetTrigger(trigger);
    return true;
}

// The triggers are independent: content that lacks one still gets the other.
void PrizeDrawPopup::PlayAppearance()
{
    Fire("animTriggerAppearance");
    Fire("animTriggerBGMusic");
}

}
