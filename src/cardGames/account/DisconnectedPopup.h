#pragma once

#include "common/popups/PopupBase.h"
#include "foundation/Callback.h"

namespace cardGames {

// Covers the table while the connection to the game server is lost, and closes itself when it is back. It
// offers to stop trying only when the seat is lost, because until then that could cost the match.
class DisconnectedPopup final : public PopupBase {
    COMPONENT(DisconnectedPopup)

public:
    void Init(Callback<> stop);
    void OnStop();
    void OnBack() override {}

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    Routine OfferToStop();
    void HidePopup();

    Ref<ui::LabelBase> m_bodyText;
    Ref<SceneObject> m_disconnectedIcon;
    Ref<SceneObject> m_stopButton;
    Callback<> m_stop;
    Routine m_offer;
};

}
