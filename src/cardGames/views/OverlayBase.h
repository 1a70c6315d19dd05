#pragma once

#include "engine/scene/Component.h"

#include <functional>

namespace cardGames::controllers {
class OverlaysManager;
}

namespace cardGames::views {

using OverlayClosedDelegate = std::function<void()>;

// Base of views that cover the screen beside the popups. The overlays' manager shows them and takes them
// away.
class OverlayBase : public engine::Component {
    COMPONENT(OverlayBase)

public:
    virtual void Show(controllers::OverlaysManager* manager, OverlayClosedDelegate close_delegate);
    virtual void OnBackButtonClicked() {}
    // Calls back and destroys the object.
    virtual void Close();
    void OverrideCloseDelegate(OverlayClosedDelegate new_close_delegate);
    // Through the manager, for buttons and clips.
    void HideThis();

protected:
    void OnDisabled() override;

    engine::Ref<controllers::OverlaysManager> m_manager;

private:
    OverlayClosedDelegate m_close_delegate;
};

}
