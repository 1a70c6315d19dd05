/*
 * Runs two overlays, one for a player who is out of pickers and one for a visit that was ended.
 * The first waits after a controller event and only then looks at the model, so what changed
 * during the wait counts. The second keeps the prize from Show until the button is pressed,
 * delivers it and leaves the feature.
 */
#include "features/picker/views/PickerOverlays.h"

#include "features/framework/goods/GoodKinds.h"

namespace features::picker {

REGISTER_COMPONENT(PickerInsufficientPicksView, m_container, m_exitButton, m_buyButton)
REGISTER_COMPONENT(PickerDisqualifiedView, m_container, m_goodsContainer, m_noGoods, m_collectBtn)

namespace {

// These pass before a player without pickers is told.
constexpr double timeToSeeBoard = 2;
constexpr double timeToSeeLastFind = 3.4; // its coins fly to the header

}

// --- out of pickers

void PickerInsufficientPicksView::OnModelSet()
{
    m_exitButton->OnClick.Add(this, [this] { m_controller->Leave(); });
    m_buyButton->OnClick.Add(this, &PickerInsufficientPicksView::Buy);
    m_controller->OnInsufficientPickers.Add(this, [this] { UpdateAfter(timeToSeeLastFind); });
    m_controller->OnLoungeReady.Add(this, [this] { UpdateAfter(timeToSeeBoard); });
    // New pickers hide the overlay at once. Running out is not handled here, because showing it
    // has to wait.
    m_model->OnPicksAmountChanged.Add(this, [this] {
        if (m_model->pickersAmount > 0)
            m_container->SetActive(false);
    });
}

Task<> PickerInsufficientPicksView::UpdateAfter(double seconds)
{
    co_await Seconds(seconds);
    UpdateView();
}

void PickerInsufficientPicksView::UpdateView()
{
    // With a complete tier or plan the player has a prize to collect, so zero pickers is no reason
    // to show this.
    const bool isShown =
        m_model->pickersAmount == 0 && !m_model->IsTierComplete() && !m_model->IsPlanComplete();
    // Several waits can end while the overlay is open. The sound and the report belong to the
    // change from hidden to shown.
    const bool wasShown = m_container->IsActive();
    m_container->SetActive(isShown);
    if (!isShown || wasShown)
        return;
    const bool hasCampaign = m_controller->ValidatePurchasePickersButton();
    m_buyButton->Object()->SetActive(hasCampaign);
    PlaySound("out of hammers");
    m_controller->BaseFeature()->ReportEvent(
        "PickerShowInsufficient", Json::Object({{"hasCampaign", hasCampaign ? "true" : "false"}}), 1253);
}

void PickerInsufficientPicksView::Buy()
{
    // The press is reported only if the call returns true.
    if (m_controller->OpenPurchasePickersView())
        m_controller->BaseFeature()->ReportEvent("PickerPressedInsufficient", {}, 1254);
}

// --- the adder

void PickerDisqualifiedView::OnModelSet()
{
    m_collectBtn->OnClick.Add(this, &PickerDisqualifiedView::Collect);
    m_controller->OnDisqualify.Add(this, &PickerDisqualifiedView::Show);
}

void PickerDisqualifiedView::Show(const PickerPrize& prize)
{
    m_prize = prize;
    // This must come before the test for emptiness: a prize of nothing but these goods counts as
    // none.
    m_prize.goods.ClearGoodsOfType(GoodFake::goodsCode);
    m_noGoods->SetActive(m_prize.goods.IsEmpty());
    m_container->SetActive(true);
    FillRow(m_goodsContainer, m_prize.goods);
    PlaySound("snake collection screen");
}

Task<> PickerDisqualifiedView::Collect()
{
    // The button stays off, since a second press during the delivery would start another one.
    m_collectBtn->SetInteractable(false);
    if (!m_prize.goods.IsEmpty())
        co_await m_controller->DeliverGoods(m_goodsContainer, m_prize);
    m_controller->ExitFeature();
}

}
