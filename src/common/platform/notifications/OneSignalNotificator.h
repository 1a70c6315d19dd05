#pragma once

#include "common/platform/analytics/AnalyticsController.h"
#include "engine/device/Push.h"

namespace common {

// The game's side of the push service. It starts the service, keeps the device's token, and hands the link of
// a notification that the player has opened to the launch parameters.
class OneSignalNotificator : public Component,
                             public SingleInstance<OneSignalNotificator, engine::InstancePolicy::FirstStays> {
    COMPONENT(OneSignalNotificator)

public:
    // Describes the player to the push campaigns. Features send their own tags with it. It never throws.
    void SendTags(const EventParameters& tags);
    // Says whether the player wants push notifications. It never throws. NotificationController calls it.
    void SetSubscribed(bool isSubscribed);
    // Asks for the permission, on platforms that need one.
    void SetupIos();
    bool IsPermitted() const;
    void PromptForPermission();

protected:
    void OnFirstFrame() override;

    std::string m_pushToken; // empty until the service has given one; never logged

private:
    using Notification = engine::device::Push::Notification;

    void TellService(const std::function<void()>& call) const;
    void HandleNotificationOpened(const Notification& notification);
    void HandleNotificationReceived(const Notification& notification, bool& isShown);
    void OnIdsAvailable(const std::string& token) { m_pushToken = token; }

    Ref<engine::device::Push> m_service; // Push::Instance is null while the program quits
};

}
