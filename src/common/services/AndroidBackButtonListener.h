#pragma once

#include "engine/core/Event.h"
#include "engine/core/Instance.h"
#include "engine/scene/Component.h"

namespace common {

// Passes the back key to everything on the screen that it may close. All handlers run on one press, the
// oldest first.
class AndroidBackButtonListener final
    : public Component,
      public SingleInstance<AndroidBackButtonListener, engine::InstancePolicy::FirstStays> {
    COMPONENT(AndroidBackButtonListener)

public:
    Event<> backButtonClicked;
    bool backButtonClosing = false; // until the settings are loaded

    // While its owner lives, the handler takes the key and the event is not raised.
    void Capture(const Owner* owner, std::function<void()> handler);

protected:
    void OnEnabled() override;
    void OnFirstFrame() override;
    void OnDisabled() override;

private:
    void ApplySettings();
    void BackPressed();

    Ref<const Owner> m_captor;
    std::function<void()> m_captorHandler;
};

}
