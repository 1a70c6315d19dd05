#pragma once

#include "common/views/ScreenBase.h"
#include "engine/core/Event.h"

namespace common::controllers {

// Shows one full screen at a time.
class ScreensManager : public engine::Component {
    COMPONENT(ScreensManager)

public:
    engine::Event<bool> OnScreenShown; // or hidden

    // In place of the one that is shown.
    void ShowScreen(const engine::Ref<engine::SceneObject>& screen,
                    views::ScreenClosedDelegate close_delegate = {});
    void HideScreen();
    bool IsScreenShown() const { return bool(m_screen_base); }

protected:
    void OnFirstFrame() override;

private:
    engine::Ref<views::ScreenBase> m_screen_base;
};

}
