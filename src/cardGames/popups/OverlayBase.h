#pragma once

#include "engine/scene/Component.h"
#include "foundation/Callback.h"

namespace cardGames {

class OverlaysManager;

using OverlayClosedDelegate = Callback<>;

// The base of views that cover the screen independently of the popups. OverlaysManager shows and removes
// them.
class OverlayBase : public Component {
    COMPONENT(OverlayBase)

public:
    virtual void Show(OverlaysManager* manager, OverlayClosedDelegate closeDelegate);
    virtual void OnBack() {}
    // Whether it closes with the table, the match or the session that it belongs to.
    virtual bool ClosesWithAll() const { return true; }
    // Calls back and destroys the object.
    virtual void Close();
    void OverrideCloseDelegate(OverlayClosedDelegate newCloseDelegate);
    // Closes the overlay through the manager. Buttons and clips call this.
    void HideThis();

protected:
    void OnDisabled() override;

    Ref<OverlaysManager> m_manager;

private:
    OverlayClosedDelegate m_closeDelegate;
};

}
