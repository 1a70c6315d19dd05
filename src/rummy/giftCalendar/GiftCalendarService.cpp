/*
 * Connects the gift calendar to marketing, the cashier and the notifications of the device.
 * Marketing decisions and actions lead to the popup or to a banner with a counter. A completed
 * purchase is matched with the calendars on sale, and the plan is noted as paid until the server
 * opens it. Reminders are planned anew whenever features are parsed or the notification controller
 * asks for them.
 */
#include "rummy/giftCalendar/GiftCalendarService.h"

#include "cardGames/lobby/Openers.h"
#include "cardGames/store/CashierController.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/IMSEvent.h"
#include "common/platform/notifications/NotificationController.h"
#include "common/services/LocalDataController.h"
#include "rummy/giftCalendar/GiftCalendar.h"
#include "rummy/giftCalendar/GiftCalendarBanner.h"
#include "rummy/giftCalendar/IMSGiftCalendarPopup.h"
#include "rummy/marketing/RummyIMSController.h"

namespace rummy {

REGISTER_COMPONENT(GiftCalendarService)

namespace {

constexpr int reminderId = 2; // of the notifications

// The popup takes its price, its purchase and its claims from the zone, so a calendar with an
// unknown zone is not opened.
void OpenCalendar(int planId)
{
    const auto calendar = GiftCalendar::Find(planId);
    if (calendar && IMSController::Instance()->FindIZoneById(calendar.Zone()))
        PopupManager::Instance()->Show<IMSGiftCalendarPopup>(PopupManager::AddMode::DontShowIfPopupShown, {},
                                                             calendar);
    else
        Log("No gift calendar runs");
}

}

void GiftCalendarService::OnCreated()
{
    Openers::decisions.Add(this, marketing::Decision::ShowGiftCalendar, [](const IMSDecision& decision) {
        OpenCalendar(decision.actionValue ? decision.actionValue->planId : 0);
    });
    Openers::actions.Add(this, marketing::Action::OpenGiftCalendar, [](const Openers::Zone& zone, int index) {
        PopupManager::Instance()->HidePopup(); // The calendar waits until the clicked offer has closed.
        const auto& values = zone->action.values;
        // The cast turns a negative index into a huge number, so it falls back to the id 0 like an
        // index past the end.
        OpenCalendar(size_t(index) < values.size() ? values[size_t(index)]->planId : 0);
    });
    Openers::injectorsByAction.Add(this, marketing::Action::OpenGiftCalendar,
                                   [] { return std::make_shared<GiftCalendarBannerInjector>(); });
}

void GiftCalendarService::OnFirstFrame()
{
    IMSController::Instance()->OnParseFeaturesData.Add(this, &GiftCalendarService::ScheduleReminders);
    NotificationController::Instance()->PlanRequested.Add(this, &GiftCalendarService::ScheduleReminders);
    CashierController::Instance()->PurchaseCompleted.Add(
        this, [this](const StorePackage& package, const auto&) { OnPurchaseCompleted(package); });
}

bool GiftCalendarService::IsOnItsWay(const GiftCalendar& calendar) const
{
    // The note of the payment alone isn't enough: once the plan says purchased, the calendar is no
    // longer on its way, even if the note is still there.
    return calendar && !calendar.IsPurchased() && m_paidPlan.Is(calendar.Id());
}

// The answer to a payment brings the open calendar, or the server opens it later.
void GiftCalendarService::OnPurchaseCompleted(const StorePackage& package)
{
    for (const GiftCalendar& calendar : GiftCalendar::All()) {
        // A calendar that is open already needs no waiting, and one with another package was not
        // the one paid for.
        if (calendar.IsPurchased() || !package.IsSameAs(calendar.Package()))
            continue;
        // Must come before AwaitArrival, since IsOnItsWay gives false for a plan that isn't noted
        // as paid.
        m_paidPlan.Set(calendar.Id());
        // Keeps the id and looks the calendar up at each call, because the one from the loop holds
        // on to the plan found at the time of the purchase.
        const auto isOnItsWay = [this, id = calendar.Id()] { return IsOnItsWay(GiftCalendar::Find(id)); };
        // Returns true right after the call for new data. Whether the calendar has opened is
        // judged by isOnItsWay.
        const auto ask = []() -> Task<bool> {
            RummyIMSController::Instance()->IMSPullEvents(IMSController::Login, {}, true);
            co_return true;
        };
        m_paidPlan.AwaitArrival(isOnItsWay, ask);
    }
}

void GiftCalendarService::ScheduleReminders()
{
    const auto notifications = NotificationController::Instance();
    // All reminders share one id, so this clears the whole set, and planning again doesn't double
    // them.
    notifications->CancelPendingNotifications(reminderId);
    const auto settings = LocalDataController::Instance();
    for (const GiftCalendar& calendar : GiftCalendar::All()) {
        for (const auto& day : calendar.Days()) {
            if (!calendar.IsPurchased() || !GiftCalendar::IsLocked(*day))
                continue;
            // IsLocked has let through only times that lie ahead: a window that opens at 10,000
            // when the clock says 6,400 gives a wait of 3,600 seconds, or one hour.
            const auto wait = TimeSpan::FromSeconds(double(day->stageUnlockTime - Clock::UnixSeconds()));
            notifications->ScheduleNotification(
                reminderId, NotificationController::CheckDeadHours(wait),
                settings->GetSetting("normalCalendarHeaderPushNotification", "A window has opened"),
                settings->GetSetting("normalCalendarBodyPushNotification",
                                     "Today's gift is waiting in your calendar."));
        }
    }
}

}
