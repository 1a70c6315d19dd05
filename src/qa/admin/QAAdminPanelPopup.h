#pragma once

#include "common/popups/PopupBase.h"
#include "engine/ui/TabRow.h"

namespace qa {

// The testers' window onto their account: a row of tabs, each with its page.
class QAAdminPanelPopup final : public PopupBase {
    COMPONENT(QAAdminPanelPopup)

public:
    void OpenPanel(int index);

protected:
    void OnCreated() override;

private:
    Ref<ui::TabRow> m_tabs;
    std::vector<Ref<SceneObject>> m_panels; // in the order of the tabs
};

}
