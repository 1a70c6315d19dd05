#pragma once

#include "engine/data/DateTime.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Routine.h"

#include <string>

namespace common {

// Uploads the client log when a player gets stuck at start-up: when the lobby doesn't appear, or when it
// appears and there is no input.
class StartWatch final : public Component,
                         public SingleInstance<StartWatch, engine::InstancePolicy::FirstStays> {
    COMPONENT(StartWatch)

public:
    void StartLoginTimers();
    void StopLoginTimers() { m_loginTimers.Stop(); }

    void StartActivityTimer();
    void StopActivityTimer() { m_activityTimer.Stop(); }
    // Reports a player action, such as "BannerPressed". A remote setting for each action decides whether it
    // counts.
    void ActionHappened(const std::string& action);

protected:
    void OnFirstFrame() override;

private:
    void OnBackFromBackground(bool sessionTimeout, TimeSpan away);
    Routine TimeLogin();
    Routine TimeActivity(int seconds);

    Routine m_loginTimers;
    Routine m_activityTimer;
};

}
