#pragma once

#include "common/base/Callback.h"
#include "engine/scene/Component.h"

namespace cardGames {

class OverlaysManager;

using OverlayClosedDelegate = Callback<>;

// Base of views that cover the screen beside the popups. The overlays' manager shows them and takes them
// away.
class OverlayBase : public Component {
    COMPONENT(OverlayBase)

public:
    virtual void Show(OverlaysManager* manager, OverlayClosedDelegate close_delegate);
    virtual void OnBackButtonClicked() {}
    // Calls back and destroys the object.
    virtual void Close();
    void OverrideCloseDelegate(OverlayClosedDelegate new_close_delegate);
    // Through the manager, for buttons and clips.
    void HideThis();

protected:
    void OnDisabled() override;

    Ref<OverlaysManager> m_manager;

private:
    OverlayClosedDelegate m_close_delegate;
};

}
