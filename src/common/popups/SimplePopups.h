// Popups that say everything in their templates.
#pragma once

#include "common/popups/PopupBase.h"

namespace common {

// Closes with its "CloseButton" and the back key.
class SimplePopup : public PopupBase {
    COMPONENT(SimplePopup)

public:
    void CloseButtonClicked() override { HideThis(); }
    Ref<SceneObject> GetCloseButton() const;
};

// The servers are closed. The player can do nothing about it, and sees what is behind.
class MaintenancePopup final : public PopupBase {
    COMPONENT(MaintenancePopup)

public:
    void OnBackButtonClicked() override {}
    float GetBGDarkness() const override { return 0; }
};

}
