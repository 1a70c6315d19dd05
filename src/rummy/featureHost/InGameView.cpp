/*
 * Shows progress towards a feature's next award as a bar, with a badge for unclaimed awards and a
 * tooltip. Setup writes the balance at once, whereas Award only starts the pump clip, whose end
 * calls OnFinishPumpAnimation and so starts the gradual fill. m_oldItemBalance links the two: it
 * is the balance from which the next fill starts. Subclasses supply the numbers, and a threshold
 * below 1 means that there is no bar to draw.
 */
#include "rummy/featureHost/InGameView.h"

#include "cardGames/models/ModelManager.h"
#include "common/base/Log.h"
#include "engine/scene/Members.h"
#include "foundation/Wording.h"
#include "rummy/match/GameController.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

REGISTER_COMPONENT(InGameView, m_fillSpeed, OnTooltipClick, OnFinishPumpAnimation,
                   PlayEnterAwardedClipFromAnimation, PlayGetAwardedClipFromAnimation)

void InGameView::OnCreated()
{
    m_animator = Get<motion::Animator>();
}

const features::TableConfigData* InGameView::TableConfig() const
{
    // Null comes from three cases: no active match, a match of another type, or a feature that
    // gives nothing at this table.
    const auto& active = ModelManager::Instance()->activeMatch;
    const auto* match = active ? dynamic_cast<const RummySitAndGoMatch*>(active->match.get()) : nullptr;
    return match ? IsGameActive(*match) : nullptr;
}

bool InGameView::IsLive() const
{
    return IsFeatureOn() && TableConfig();
}

void InGameView::Setup()
{
    SetView();
    // A fill that is still running would go on writing its older values over the balance set
    // below.
    m_fill.Stop();
    m_oldItemBalance = GetItemBalance();
    SetBalance(float(m_oldItemBalance));
    UpdateUnclaimedCounter();
}

void InGameView::Award(int awardedItems)
{
    SetView();
    PlayAward(awardedItems);
}

void InGameView::PlayAward(int awardedItems)
{
    // Replaces the text that SetView has just written to the same label, so this has to come after
    // it.
    Need<ui::LabelBase>("Won")->SetText("+" + wording::Count(awardedItems, "point"));
    m_animator->SetTrigger("Pump");
}

void InGameView::SetView()
{
    const int threshold = GetInGameItemThreshold();
    Need("Bar")->SetActive(threshold >= 1);
    if (threshold < 1)
        return LogError("In Game threshold is not set yet");
    const int awarded = GetNumberOfAwarded();
    Need("PerAward")->SetActive(awarded > 1);
    Need<ui::LabelBase>("PerAward")->SetText(wording::Times(awarded));
    Need<ui::LabelBase>("Won")->SetText(Format("+{0}", awarded));
    const auto* config = TableConfig();
    const auto* event = config ? config->GetEvent(GetGameEventCode()) : nullptr;
    Need<ui::LabelBase>("Tooltip/Text")->SetText(Explain(event ? event->itemValue : 0, threshold));
    auto& closed = TableBannerView::Instance()->OnCloseClicked;
    // SetView runs with each Setup and Award. Without the removal OnClose would be registered
    // repeatedly, and two calls could toggle the tooltip twice.
    closed.Remove(this, &InGameView::OnClose);
    closed.Add(this, &InGameView::OnClose);
}

// --- the bar

void InGameView::SetBalance(float balance)
{
    const int threshold = GetInGameItemThreshold();
    if (threshold < 1)
        return;
    // Only the part since the last award is shown. With a threshold of 10, a balance of 23 fills
    // 0.3 of the bar, and a balance of 20 leaves it empty.
    const float shown = std::fmod(balance, float(threshold));
    Need<ui::Image>("Bar/Fill")->SetFill(shown / float(threshold));
    Need<ui::LabelBase>("Bar/Text")->SetText(wording::Progress(int(shown), threshold));
}

void InGameView::OnFinishPumpAnimation()
{
    m_fill = AnimateProgress();
}

Routine InGameView::AnimateProgress()
{
    // At least 1, since the loop divides by it.
    const int threshold = std::max(GetInGameItemThreshold(), 1);
    const double start = Clock::Now();
    float value = float(m_oldItemBalance);
    while (value < float(GetItemBalance())) {
        const int awards = int(value) / threshold;
        // The balance is read anew in each frame, so items that arrive during the fill extend it.
        // From 8 at 5 items per second, the value reaches 10 after 0.4 seconds; with a threshold
        // of 10 the quotient then goes from 0 to 1 and "Progress" plays. Crossing several
        // thresholds in one frame plays it once.
        value = std::min(float(m_oldItemBalance) + float(Clock::Now() - start) * m_fillSpeed,
                         float(GetItemBalance()));
        SetBalance(value);
        if (int(value) / threshold > awards)
            m_animator->SetTrigger("Progress");
        co_await NextFrame();
    }
    // If the balance has not grown, the loop is skipped and the bar goes straight to the present
    // value.
    m_oldItemBalance = GetItemBalance();
    SetBalance(float(m_oldItemBalance));
}

// --- what waits in the feature

void InGameView::UpdateUnclaimedCounter()
{
    if (!IsFeatureOn())
        return;
    const int unclaimed = GetUnclaimed();
    Need("Badge")->SetActive(unclaimed > 0);
    Need<ui::LabelBase>("Badge/Text")->SetText(unclaimed < 100 ? std::to_string(unclaimed) : "99+");
}

void InGameView::HideUnclaimedNotification()
{
    Need("Badge")->SetActive(false);
}

// --- the tooltip

void InGameView::OnTooltipClick()
{
    if (GetInGameItemThreshold() > 0 && !GameController::Instance()->GameEnded())
        ToggleTooltip();
}

void InGameView::ToggleTooltip()
{
    const auto strip = TableBannerView::Instance();
    const bool opens = !Need("Tooltip")->IsActive();
    // Raised while this tooltip is still inactive, so the view's own OnClose ignores it and only
    // other listeners react.
    if (opens)
        strip->OnCloseClicked.Raise();
    strip->HandleBannerClearButton(opens);
    m_animator->SetTrigger("Toggle");
}

void InGameView::OnClose()
{
    // "Toggle" works both ways, so triggering it on a closed tooltip would open it.
    if (Need("Tooltip")->IsActive())
        m_animator->SetTrigger("Toggle");
}

void InGameView::OnDisabled()
{
    if (const auto strip = TableBannerView::Instance())
        strip->OnCloseClicked.Remove(this, &InGameView::OnClose);
}

}
