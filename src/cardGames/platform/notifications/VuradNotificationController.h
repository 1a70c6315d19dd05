#pragma once

#include "common/platform/notifications/NotificationController.h"

namespace cardGames {

// The away reminder. When the game goes to the background, it schedules a notification that invites the
// player back, and withdraws it if they return first. A daily limit, an interval and a minimum level keep it
// rare.
class VuradNotificationController final : public NotificationController {
    COMPONENT(VuradNotificationController)

public:
    static constexpr int localLoseFocusNotificationID = 1;

    static Ref<VuradNotificationController> Instance()
    {
        return NotificationController::Instance().As<VuradNotificationController>();
    }

    void Init(); // switches the reminder on, and loads the signed-in player's counters
    void SetLocalPushPaused(bool isPaused) { m_isLocalPushPaused = isPaused; }
    void DebugClearNotificationCount();

protected:
    void OnCreated() override;

private:
    void OnGoingToBackground();
    void OnBackFromBackground();
    void Remind(const std::string& nickname);

    TimeSpan m_interval;
    TimeSpan m_delay;
    int m_dailyLimit = 0;
    int m_minLevel = 0;

    DateTime m_activatedNotificationTime;
    DateTime m_previousNotificationTime;
    bool m_activatedNotification = false; // on this trip
    bool m_isLocalPushPaused = false;     // during a purchase
    bool m_isInitialised = false;
};

}
