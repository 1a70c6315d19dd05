#pragma once

#include "engine/core/Instance.h"
#include "engine/core/Routine.h"
#include "engine/data/DateTime.h"
#include "engine/scene/Component.h"

#include <string>

namespace common {

// Sends the client log when players get stuck on their way into the game: when the lobby doesn't come, or
// when it is there and nobody does anything.
class StartWatch final : public Component,
                         public SingleInstance<StartWatch, engine::InstancePolicy::FirstStays> {
    COMPONENT(StartWatch)

public:
    void StartLoginTimers();
    void LoginEnded() { m_loginTimers.Stop(); }

    void StartActivityTimer();
    void StopActivityTimer() { m_activityTimer.Stop(); }
    // What the player has done, such as "BannerPressed". A setting for each tells whether it counts.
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
