// Popups whose whole content is in their templates.
#pragma once

#include "common/popups/PopupBase.h"

namespace common {

// Has a text and a close button.
class SimplePopup : public PopupBase {
    COMPONENT(SimplePopup)

public:
    Ref<SceneObject> GetCloseButton() const;
};

// Says that the servers are under maintenance. The player cannot close it, and the screen behind it stays
// visible.
class MaintenancePopup final : public PopupBase {
    COMPONENT(MaintenancePopup)

public:
    void OnBack() override {}
    float GetBGDarkness() const override { return 0; }
};

}
