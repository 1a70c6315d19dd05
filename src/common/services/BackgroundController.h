#pragma once

#include "engine/core/Event.h"
#include "engine/core/Instance.h"
#include "engine/data/DateTime.h"
#include "engine/scene/Component.h"

namespace common {

// Tells when the game goes to the background, when it comes back and whether the session has timed out
// meanwhile.
class BackgroundController final
    : public Component,
      public SingleInstance<BackgroundController, engine::InstancePolicy::FirstStays> {
    COMPONENT(BackgroundController)

public:
    Event<> OnGoingToBackground;
    Event<bool, TimeSpan> OnBackFromBackground; // timed out?, time away
    Event<> OnSessionTimeout;

    // After so long in the background the session is over: a table waits less than the lobby.
    double dynamicSessionTimeoutSec() const;
    // As if the player had come back too late.
    void ForceSessionTimeout();

protected:
    void OnCreated() override;

private:
    void GoToBackground();
    void ComeBack();
    void Return(TimeSpan away);

    DateTime pauseTime;
    bool savePrefsOnPause = false;
};

}
