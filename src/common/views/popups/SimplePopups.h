// Popups that say everything in their templates.
#pragma once

#include "common/views/popups/PopupBase.h"

namespace common::views::popups {

// Closes with its "CloseButton" and the back key.
class SimplePopup : public PopupBase {
    COMPONENT(SimplePopup)

public:
    void CloseButtonClicked() override { HideThis(); }
    engine::Ref<engine::SceneObject> GetCloseButton() const;
};

// The servers are closed. The player can do nothing about it, and sees what is behind.
class MaintenancePopup final : public PopupBase {
    COMPONENT(MaintenancePopup)

public:
    void OnBackButtonClicked() override {}
    float GetBGDarkness() const override { return 0; }
};

}
