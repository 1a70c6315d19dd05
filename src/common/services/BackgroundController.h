#pragma once

#include "engine/core/Event.h"
#include "engine/data/DateTime.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

namespace common {

// Raises events when the game goes to the background and when it returns, and reports whether the session has
// timed out meanwhile.
class BackgroundController final
    : public Component,
      public SingleInstance<BackgroundController, engine::InstancePolicy::FirstStays> {
    COMPONENT(BackgroundController)

public:
    Event<> OnGoingToBackground;
    Event<bool, TimeSpan> OnBackFromBackground; // timed out?, time away
    Event<> OnSessionTimeout;

    // The time in the background after which the session ends. It is shorter at a table than in the lobby.
    double DynamicSessionTimeoutSec() const;
    // Acts as if the player had returned after the time-out.
    void ForceSessionTimeout();

protected:
    void OnCreated() override;

private:
    void GoToBackground();
    void ComeBack();
    void Return(TimeSpan away);

    DateTime m_pauseTime;
    bool m_savePrefsOnPause = false;
};

}
