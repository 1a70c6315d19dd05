#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

namespace common {

// Passes the back key to everything on the screen that it may close. All handlers run on one press, the
// oldest first.
class AndroidBackButtonListener final
    : public Component,
      public SingleInstance<AndroidBackButtonListener, engine::InstancePolicy::FirstStays> {
    COMPONENT(AndroidBackButtonListener)

public:
    Event<> BackButtonClicked;
    bool backButtonClosing = false; // until the settings are loaded

    // The handler takes the key, and the event is not raised, until its owner dies or calls Release. Of
    // several handlers the latest one takes it.
    void Capture(const Owner* owner, std::function<void()> handler);
    void Release(const Owner* owner);
    bool IsCaptured() const;

protected:
    void OnEnabled() override;
    void OnFirstFrame() override;
    void OnDisabled() override;

private:
    void ApplySettings();
    void BackPressed();

    std::vector<std::pair<Ref<const Owner>, std::function<void()>>> m_captors;
};

}
