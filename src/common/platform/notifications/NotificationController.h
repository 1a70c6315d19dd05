#pragma once

#include <map>
#include <string>

namespace common {

// Schedules and cancels the notifications that the device shows by itself, and owns the player's switch for
// them and for the push service. The game names them by ids of its own; one id may be scheduled several
// times. Nothing that was scheduled survives a restart or a login.
class NotificationController
    : public Component,
      public SingleInstance<NotificationController, engine::InstancePolicy::FirstDestroysLater> {
    COMPONENT(NotificationController)

public:
    static constexpr int deadHoursStart = 23;
    static constexpr int deadHoursEnd = 7;
    static constexpr int qaPushLocalNotification = 22;

    // Saves the player's choice, which applies at once.
    void SetEnabled(bool isEnabled);
    // Drops what is pending, tells the push service the present player's choice, and lets features schedule
    // that player's notifications.
    void PlanAgain();
    Event<> PlanRequested;

    // Does nothing while the player has notifications switched off.
    void ScheduleNotification(int id, TimeSpan fireDelay, const std::string& header, const std::string& body);
    void CancelPendingNotifications();
    void CancelPendingNotifications(int notificationId);

    void RequestNotificationsPermission();
    bool IsNotificationsPermissionEnabled() const;

    // Whether the moment after that delay lies in the night.
    static bool IsInDeadHours(TimeSpan span);
    // Returns the delay, extended to the morning if it would end in the night.
    static TimeSpan CheckDeadHours(TimeSpan span);

    void TestNotification(const std::string& header, const std::string& body, int timeMinutes);

    // Call this before the game itself sends the player to another program, so that no reminder is scheduled.
    static void ExpectTripOutside();
    bool goingOutsideNoNotification = false; // until the next return

protected:
    void OnCreated() override;

private:
    std::multimap<int, int> m_systemIds; // by the game's id
};

}
