/*
 * Schedules local notifications and maps the game's ids to those the device returned. SetEnabled
 * saves the switch and calls PlanAgain, which cancels everything and raises PlanRequested, so that
 * listeners can schedule anew through ScheduleNotification. The switch must be saved first,
 * because both ScheduleNotification and the push subscription read the saved setting.
 */
#include "common/platform/notifications/NotificationController.h"

#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/services/StateController.h"
#include "engine/device/Notifications.h"

namespace common {

using engine::device::Notifications;

namespace {

constexpr const char* channelId = "Local_Rummy_Notification";

}

REGISTER_COMPONENT(NotificationController)

void NotificationController::OnCreated()
{
    if (const auto service = Notifications::Instance()) {
        service->RegisterChannel({channelId, "Default Channel", "Local lose focus Vurad Notifications"});
        // m_systemIds starts empty and knows nothing of an earlier run's notifications, so they
        // can't be cancelled one by one.
        service->CancelAll();
    }
}

void NotificationController::SetEnabled(bool isEnabled)
{
    StateController::Instance()->SaveNotifications(isEnabled);
    PlanAgain();
}

void NotificationController::PlanAgain()
{
    CancelPendingNotifications();
    OneSignalNotificator::Instance()->SetSubscribed(StateController::Instance()->GetNotificationSetting());
    // Raised last, or the cancelling above would wipe what the listeners schedule.
    PlanRequested.Raise();
}

void NotificationController::ScheduleNotification(int id, TimeSpan fireDelay, const std::string& header,
                                                  const std::string& body)
{
    if (!StateController::Instance()->GetNotificationSetting())
        return;
    const Notifications::Notification notification{header, body, "smallicon", "largeicon",
                                                   DateTime::LocalNow() + fireDelay};
    // The multimap adds an entry for each send, so a repeated id keeps its earlier system ids.
    m_systemIds.emplace(id, Notifications::Instance()->Send(notification, channelId));
}

void NotificationController::CancelPendingNotifications()
{
    m_systemIds.clear();
    Notifications::Instance()->CancelAll();
}

void NotificationController::CancelPendingNotifications(int notificationId)
{
    // Each extract removes one entry, and an empty handle ends the loop once the id has none left.
    while (const auto entry = m_systemIds.extract(notificationId))
        Notifications::Instance()->Cancel(entry.mapped());
}

void NotificationController::ExpectTripOutside()
{
    if (const auto controller = Instance())
        controller->goingOutsideNoNotification = true;
}

void NotificationController::RequestNotificationsPermission()
{
    if (!IsNotificationsPermissionEnabled())
        Notifications::Instance()->RequestPermission();
}

bool NotificationController::IsNotificationsPermissionEnabled() const
{
    return Notifications::Instance()->HasPermission();
}

bool NotificationController::IsInDeadHours(TimeSpan span)
{
    const int hour = (DateTime::LocalNow() + span).TimeOfDay().Hours();
    // The night spans midnight, hence "or": with 23 and 7, the hours 23 and 0 to 6 are inside, and
    // 7 is outside.
    return hour >= deadHoursStart || hour < deadHoursEnd;
}

TimeSpan NotificationController::CheckDeadHours(TimeSpan span)
{
    if (!IsInDeadHours(span))
        return span;
    const DateTime due = DateTime::LocalNow() + span;
    const DateTime morning = due.Date() + TimeSpan::FromHours(deadHoursEnd);
    // Due at 23:30, that date's 07:00 has passed, so a day is added; due at 02:00, 07:00 is still
    // ahead and stands.
    return (morning < due ? morning + TimeSpan::FromDays(1) : morning) - DateTime::LocalNow();
}

void NotificationController::TestNotification(const std::string& header, const std::string& body,
                                              int timeMinutes)
{
    CancelPendingNotifications(qaPushLocalNotification);
    ScheduleNotification(qaPushLocalNotification, CheckDeadHours(TimeSpan::FromMinutes(timeMinutes)), header,
                         body);
}

}
