#pragma once

#include "common/popups/PopupBase.h"

namespace qa {

// The testers' window onto their account: a row of tabs, each with its page.
class QAAdminPanelPopup final : public PopupBase {
    COMPONENT(QAAdminPanelPopup)

public:
    void OpenPanel(int index);
    void CloseButtonClicked() override { HideThis(); }

private:
    std::vector<Ref<SceneObject>> m_panels; // in the order of the tabs
};

}
