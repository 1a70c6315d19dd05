/*
 * Turns plain numbers into the text, fill and visibility of a badge, a progress bar and a
 * countdown. The widgets don't know the feature they serve: callers pass in the values, and for
 * the countdown two functions, one to ask for the time and one to call at the end.
 */
#include "rummy/lobby/footer/FooterWidgets.h"

#include "engine/scene/NextFullSecond.h"
#include "engine/ui/Badge.h"
#include "foundation/Wording.h"

namespace rummy {

REGISTER_COMPONENT(FooterNotificationView)
REGISTER_COMPONENT(LobbyFooterProgressBar, m_fill, m_buttonText)
REGISTER_COMPONENT(LobbyFooterTimer)

void FooterNotificationView::SetNotification(int notifications, int max)
{
    // With a maximum of 99, 100 gives "99+" and 99 gives "99"; 0 or less leaves the text empty.
    std::string text;
    if (notifications > max)
        text = Format("{0}+", max);
    else if (notifications > 0)
        text = std::to_string(notifications);
    Get<ui::Badge>()->SetText(text);
}

void LobbyFooterProgressBar::InitializeWithProgressionCount(int amountOfOwnedItems, int itemsThreshold)
{
    Object()->SetActive(amountOfOwnedItems != 0);
    // A threshold of 0 or less gives a full bar instead of a division by zero.
    m_fill->SetFill(itemsThreshold > 0 ? float(amountOfOwnedItems) / float(itemsThreshold) : 1);
    SetText(wording::Progress(amountOfOwnedItems, itemsThreshold));
}

void LobbyFooterProgressBar::InitializeWithProgressionPercent(float sliderValue, float thresholdToShow)
{
    // The test for 0 is needed because a threshold of 0 would let it pass.
    Object()->SetActive(sliderValue != 0 && sliderValue >= thresholdToShow);
    m_fill->SetFill(sliderValue);
    SetText(wording::Share(sliderValue));
}

void LobbyFooterTimer::Initialize(std::function<int64_t()> remainingSeconds,
                                  std::function<void()> onTimerDone)
{
    // The old countdown has to stop first, or it would go on writing to the same label and call
    // its own end function.
    m_timerRoutine.Stop();
    Object()->SetActive(true);
    m_timerRoutine = CountDown(std::move(remainingSeconds), std::move(onTimerDone));
}

Routine LobbyFooterTimer::CountDown(std::function<int64_t()> remainingSeconds,
                                    std::function<void()> onTimerDone)
{
    // If no time is left at the start, the loop is skipped and onTimerDone runs without any text
    // being set.
    for (int64_t left; (left = remainingSeconds()) > 0;) {
        Get<ui::LabelBase>()->SetText(wording::TimeLeft(left));
        co_await engine::NextFullSecond();
    }
    onTimerDone();
}

}
