/*
 * Shows the player's pickers, the factor, the progress of the items and the time that is left. The
 * parts subscribe to events when the model is set, and all but the banner also draw themselves
 * then. The counter enters some time after the lounge is ready, lets won pickers fly to it, and
 * may then explain the factor. Two saved values, a count of openings and a seen flag, decide
 * whether that explanation is due.
 */
#include "features/picker/views/PickerPicksAmountView.h"

#include "features/picker/views/PickerLounge.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace features::picker {

REGISTER_COMPONENT(PickerPicksAmountView, m_pickerAmountText, m_factorGO, m_factorText, m_factorMaxText,
                   m_factorIncreaseBtn, m_buyButton, m_multiplierFtueTooltip, m_tooltipDuration,
                   m_flyingPicker, m_anim)
REGISTER_COMPONENT(PickerMultiplierBannerView, m_animMultiplierBanner, m_multiplierBannerText)
REGISTER_COMPONENT(PickerItemProgressBar, m_fill, m_text)
REGISTER_COMPONENT(PickerEndTimer, m_timerText)

namespace {

constexpr double entranceDelay = 0.4; // after the curtain has opened

constexpr int mostInFlight = 5; // pickers that fly to the counter
constexpr double flightTime = 0.5;
constexpr double timeBetweenFlights = 0.1;

// The explanation of the factor comes at the first chance, and again after some openings of the screen.
constexpr int openingsUntilNextFtue = 10;

}

// --- the counter

void PickerPicksAmountView::OnModelSet()
{
    CountOpening();
    m_factorIncreaseBtn->OnClick.Add(this, [this] { m_controller->IncreaseFactor(); });
    m_buyButton->OnClick.Add(this, [this] { m_controller->OpenPurchasePickersView(); });
    m_model->OnPlanChanged.Add(this, &PickerPicksAmountView::UpdateView);
    // Only a change of the amount makes the number jump; a new plan or factor just redraws it.
    m_model->OnPicksAmountChanged.Add(this, [this] {
        UpdateView();
        motion::PunchScale(m_pickerAmountText, 0.25F, 0.3, 0);
    });
    m_model->OnFactorChanged.Add(this, &PickerPicksAmountView::UpdateView);
    m_controller->OnLoungeReady.Add(this, &PickerPicksAmountView::EnterWithDelay);
    m_controller->OnJackpotItemFound.Add(this, [this] { m_anim->Play("transitionOut"); });
    UpdateView();
}

void PickerPicksAmountView::UpdateView()
{
    const int amount = m_model->CurrentPicksAmount();
    const bool offersPickers = m_model->pickersAmount == 0 && m_controller->ValidatePurchasePickersButton();
    m_pickerAmountText->SetText(wording::ShortAmount(amount));
    m_factorText->SetText(Format(m_factorText->Pattern(), m_model->CurrentFactor()));
    m_factorMaxText->SetText(Format(m_factorMaxText->Pattern(), m_model->maxPickerMultiplier));
    // The factor and the buy button exclude each other. With a maximum of 1 and nothing to offer,
    // neither is in sight.
    for (const auto& object : m_factorGO)
        object->SetActive(m_model->maxPickerMultiplier > 1 && !offersPickers);
    m_buyButton->Object()->SetActive(offersPickers);
}

Task<> PickerPicksAmountView::Catch(int pickers, Vector3 from)
{
    if (m_anim->CurrentState() != "idleIn")
        co_return; // The counter is out of sight.
    // All but the last are started without waiting for them. For 3 pickers two start here and one
    // below; for 20 it is four and one, so five fly. As each flight takes equally long, the
    // awaited last one also lands last.
    for (int i = 1; i < std::min(pickers, mostInFlight); ++i) {
        CatchOne(from);
        co_await Seconds(timeBetweenFlights);
    }
    co_await CatchOne(from);
}

Task<> PickerPicksAmountView::CatchOne(Vector3 from)
{
    const auto picker = m_flyingPicker->Make(Object());
    picker->SetPosition(from);
    // The scaling is not awaited and runs beside the move, which takes the same time.
    motion::Scale(picker, 0.6F, flightTime);
    co_await motion::MoveInWorld(picker, PickerIcon()->Position(), flightTime).Ease(motion::Ease::InBack);
    picker->Destroy();
}

Task<> PickerPicksAmountView::EnterWithDelay()
{
    co_await Seconds(entranceDelay);
    // This is asked after the delay, since the model can change during it. A completed tier or
    // plan keeps the counter from entering.
    if (m_model->IsTierComplete() || m_model->IsPlanComplete())
        co_return;
    // After a new board the counter can still be in place. It then skips the entrance, but the
    // tooltip gets its chance.
    if (m_anim->CurrentState() != "idleIn")
        co_await Play(m_anim, "transitionIn");
    co_await TryShowFtueTooltip();
}

void PickerPicksAmountView::CountOpening() const
{
    const auto feature = m_controller->BaseFeature();
    const int count = feature->LoadIntValue(PickerModel::multiplierFtueCount) + 1;
    feature->SaveIntValue(PickerModel::multiplierFtueCount, count);
    // Showing the tooltip sets the count to 0, so the tenth opening after that clears the flag. If
    // the tooltip still finds no chance, the count goes on and later openings clear the flag
    // again.
    if (count >= openingsUntilNextFtue)
        feature->SaveKeyValue(PickerModel::multiplierFtueSeen, false);
}

Task<> PickerPicksAmountView::TryShowFtueTooltip()
{
    const auto feature = m_controller->BaseFeature();
    // A tooltip held back by the guide or by a factor below 2 is not marked as seen, so a later
    // entrance can show it.
    if (Object()->GetAbove<PickerLounge>()->IsExplained() || m_model->AffordableFactor() < 2 ||
        feature->LoadKeyValue(PickerModel::multiplierFtueSeen))
        co_return;
    // Both values are saved before the wait, so leaving while the tooltip is open still counts as
    // having seen it.
    feature->SaveKeyValue(PickerModel::multiplierFtueSeen, true);
    feature->SaveIntValue(PickerModel::multiplierFtueCount, 0);
    m_multiplierFtueTooltip->SetActive(true);
    co_await Seconds(m_tooltipDuration);
    m_multiplierFtueTooltip->SetActive(false);
}

// --- the factor's banner

void PickerMultiplierBannerView::OnModelSet()
{
    m_model->OnFactorChanged.Add(this, [this](int factor) {
        if (!m_controller->IsInteractable())
            return; // Only the player's own choice is announced.
        m_multiplierBannerText->SetText(Format(m_multiplierBannerText->Pattern(), factor));
        m_animMultiplierBanner->Play("showBanner", 0);
    });
}

// --- the items

void PickerItemProgressBar::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &PickerItemProgressBar::UpdateView);
    UpdateView();
}

void PickerItemProgressBar::UpdateView()
{
    const int full = m_model->pickerItemThreshold;
    // With 12 of 10 collected the bar shows 10. The inner max keeps the bounds in order if the
    // threshold is negative.
    const int items = std::clamp(m_model->pickerItemCollected, 0, std::max(0, full));
    Object()->SetActive(full > 0); // Without a threshold, no items are to be won.
    // 7 of 10 gives 0.7. Without a threshold the division is skipped.
    m_fill->SetFill(full > 0 ? float(items) / float(full) : 0);
    m_text->SetText(wording::Progress(items, full));
}

// --- the countdown

void PickerEndTimer::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &PickerEndTimer::RefreshView);
    RefreshView();
}

void PickerEndTimer::RefreshView()
{
    if (!m_model || !m_model->activePlan)
        return;
    // The timer takes a span and not a moment, so the seconds left are worked out again for each
    // plan: an end 90 seconds ahead gives 90.
    const auto left = double(m_model->activePlan->dates.endDate - DateUtils::UnixTimestamp());
    m_countdown = DateUtils::RunTimer(*this, TimeSpan::FromSeconds(left), m_timerText, "Ends in ");
}

}
