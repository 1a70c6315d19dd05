#pragma once

#include "common/popups/PopupBase.h"

namespace common {

// The game server has reported an error. Its code, if it has one, is added to the text.
class GameServerGeneralErrorPopup final : public PopupBase {
    COMPONENT(GameServerGeneralErrorPopup)

public:
    void Init(const std::string& errorCode);

    void OnOk() { HideThis(); }
    void OnSupportClick();
    void OnBack() override {}
};

}
