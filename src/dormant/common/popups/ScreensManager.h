#pragma once

#include "dormant/common/popups/ScreenBase.h"
#include "engine/core/Event.h"

namespace common {

// Shows one full screen at a time.
class ScreensManager : public Component {
    COMPONENT(ScreensManager)

public:
    Event<bool> OnScreenShown; // or hidden

    // Replaces the screen that is shown.
    void ShowScreen(const Ref<SceneObject>& screen, ScreenClosedDelegate closeDelegate = {});
    void HideScreen();
    bool IsScreenShown() const { return bool(m_screenBase); }

protected:
    void OnFirstFrame() override;

private:
    Ref<ScreenBase> m_screenBase;
};

}
