/*
 * Puts a live counter of waiting gifts and a timer on a banner. The injector adds the component to
 * the loaded banner and gives it the plan id before it is enabled, because enabling starts the
 * routine that reads the id. The routine then looks the calendar up anew every second, so new data
 * shows without any event.
 */
#include "rummy/giftCalendar/GiftCalendarBanner.h"

#include "common/base/FindDeepChild.h"
#include "engine/scene/NextFullSecond.h"
#include "engine/ui/CanvasGroup.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/giftCalendar/GiftCalendar.h"

namespace rummy {

REGISTER_COMPONENT(GiftCalendarBanner)

namespace {

void SetText(const Ref<SceneObject>& root, std::string_view node, const std::string& text)
{
    const auto found = FindDeepChild(root, node);
    if (const auto label = found ? found->Get<ui::LabelBase>() : nullptr)
        label->SetText(text);
}

}

void GiftCalendarBannerInjector::BannerInject()
{
    // An action without values gives the id 0, for which Find takes the first calendar.
    const auto& values = m_iZone->action.values;
    AddCountdownIfMissing();
    m_loadedAsset->SetActive(false); // until the plan is set
    m_loadedAsset->Add<GiftCalendarBanner>()->planId = values.empty() ? 0 : values.front()->planId;
    m_loadedAsset->SetActive(true);
}

void GiftCalendarBanner::OnEnabled()
{
    m_update = KeepUpToDate();
}

Routine GiftCalendarBanner::KeepUpToDate()
{
    while (true) {
        const auto calendar = GiftCalendar::Find(planId);
        const int waiting = calendar ? calendar.AmountToClaim() : 0;
        // Without a calendar both numbers are 0, which hides the badge and the timer but leaves
        // the routine running for a calendar that comes later.
        const int64_t left = calendar ? calendar.NextDate() - Clock::UnixSeconds() : 0;
        if (const auto badge = FindDeepChild(Object(), "NotificationContainer"))
            if (const auto group = badge->Get<ui::CanvasGroup>())
                group->SetAlpha(waiting > 0 ? 1 : 0);
        SetText(Object(), "NotificationText", std::to_string(waiting));
        SetDeepActive(Object(), "TimerBG", left > 0);
        SetDeepActive(Object(), "TimerText", left > 0);
        SetText(Object(), "TimerText", wording::TimeLeft(std::max<int64_t>(left, 0)));
        co_await engine::NextFullSecond();
    }
}

}
