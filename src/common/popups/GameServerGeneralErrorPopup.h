#pragma once

#include "common/popups/PopupBase.h"

namespace common {

// The game server has reported an error. A code is added to the text of the child "MessageText".
class GameServerGeneralErrorPopup final : public PopupBase {
    COMPONENT(GameServerGeneralErrorPopup)

public:
    static constexpr const char* messageName = "MessageText";

    void OK_Clicked() { HideThis(); }
    void Support_Clicked();
    void OnBackButtonClicked() override {}
};

}
