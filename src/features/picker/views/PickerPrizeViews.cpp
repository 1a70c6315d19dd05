/*
 * Shows the prize of the tier beside the boxes and runs the screens on which the prizes of tier
 * and plan are collected. The model's state opens a screen through Show, which fills it once. The
 * collect button only asks the controller; the goods are delivered and the screen is closed in
 * CollectAndClose, which CollectionRoutine starts. The plan's prize also has a small display that
 * is refilled on each new plan.
 */
#include "features/picker/views/PickerPrizeViews.h"

#include "features/framework/goods/GoodKinds.h"

namespace features::picker {

REGISTER_COMPONENT(PickerTierPrizeView, m_anim, m_goodsContainer)
REGISTER_COMPONENT(PickerCollectionView, m_container, m_goodsContainer, m_collectBtn, m_anim)
REGISTER_COMPONENT(PickerTierCollectionView)
REGISTER_COMPONENT(PickerPlanPrizeView, m_glass, m_treasure)

namespace {

constexpr double entranceDelay = 0.4; // after the curtain has opened

}

// --- the tier's prize beside the boxes

void PickerTierPrizeView::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &PickerTierPrizeView::UpdateView);
    m_controller->OnLoungeReady.Add(this, &PickerTierPrizeView::EnterWithDelay);
    m_controller->OnJackpotItemFound.Add(this, [this] { m_anim->Play("turnOff"); });
    UpdateView();
}

void PickerTierPrizeView::UpdateView()
{
    FillRow(m_goodsContainer, m_model->tierJackpotGoods);
}

Task<> PickerTierPrizeView::EnterWithDelay()
{
    co_await Seconds(entranceDelay);
    // The state is checked after the delay because the tier can be completed during it. A board
    // that is already in place does not enter twice.
    if (!m_model->IsTierComplete() && !m_model->IsPlanComplete() && m_anim->CurrentState() != "idleOn")
        m_anim->Play("turnOn");
}

// --- collections

bool PickerCollectionView::Show(const TollgroveGoodsList& goods, GoodsPrize location)
{
    // Two events can ask for the same screen. The second must not fill it again or restart its
    // opening, and the result tells the caller to leave out its sound or animations.
    if (m_container->IsActive())
        return false;
    m_container->SetActive(true);
    m_controller->BaseFeature()->PopulateGoods(m_goodsContainer, goods, location);
    m_anim->Play("open", 0);
    return true;
}

Task<> PickerCollectionView::CollectAndClose(PickerPrize prize)
{
    // The container stays active until the closing has played, and so long Show refuses to open it
    // again.
    co_await m_controller->DeliverGoods(m_goodsContainer, prize);
    co_await Play(m_anim, "close");
    m_container->SetActive(false);
}

void PickerTierCollectionView::OnModelSet()
{
    m_collectBtn->OnClick.Add(this, [this] { m_controller->CollectPrize(PrizeType::Tier); });
    m_controller->OnJackpotItemFound.Add(this, &PickerTierCollectionView::UpdateView);
    m_model->OnPlanChanged.Add(this, &PickerTierCollectionView::UpdateView);
    UpdateView();
}

void PickerTierCollectionView::UpdateView()
{
    if (!m_model->IsTierComplete())
        m_container->SetActive(false);
    else if (Show(m_model->tierJackpotGoods, GoodsPrize::TierCollection))
        PlaySound("tier prize collection screen");
}

void PickerPlanPrizeView::OnModelSet()
{
    m_collectBtn->OnClick.Add(this, [this] { m_controller->CollectPrize(PrizeType::Plan); });
    // This event opens the screen without asking the model, while UpdateView opens it only if the
    // model says that the plan is complete.
    m_controller->OnPlanCompleted.Add(this, &PickerPlanPrizeView::ShowCollectionScreen);
    m_model->OnPlanChanged.Add(this, &PickerPlanPrizeView::UpdateView);
    UpdateView();
}

void PickerPlanPrizeView::UpdateView()
{
    // The glass is filled before the choice below, so it shows the model's prize in either case.
    ShowUnderGlass();
    if (m_model->IsPlanComplete())
        return ShowCollectionScreen();
    m_container->SetActive(false);
    m_glass->Play(m_model->planState == PickerProgressModel::loop ? "collectedIdle" : "idle");
}

void PickerPlanPrizeView::ShowUnderGlass()
{
    // The goods are copied because the clearing would otherwise take the coins out of the model.
    // The row shows the rest, and the plate gets the full list.
    TollgroveGoodsList others = m_model->planJackpotGoods;
    others.ClearGoodsOfType(GoodCoins::goodsCode);
    FillRow(m_glass->Need("Goods"), others);
    m_controller->BaseFeature()->PopulateGoods(m_glass->Need("Plate/Coins"), m_model->planJackpotGoods,
                                               GoodsPrize::Plan);
}

void PickerPlanPrizeView::ShowCollectionScreen()
{
    // If the screen is open already, the glass and the treasure must not start again.
    if (!Show(m_model->planJackpotGoods, GoodsPrize::PlanCollection))
        return;
    m_glass->Play("transitionCollection");
    m_treasure->Play("closed", 0);
}

}
