#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine::ui {
class LabelBase;
}

namespace qa {

// Remembers which test environment the tester has chosen, and opens the panel of their account. Where the
// servers are is up to the game's configuration.
class QAEnvSelectionPanelView final : public Component {
    COMPONENT(QAEnvSelectionPanelView)

public:
    void Choose(int index); // 1 to 4
    void OpenQAAdminPopup();

    Event<> OnLoginRequired; // another environment was chosen

protected:
    void OnCreated() override;

private:
    void ShowEnvironment();

    Ref<ui::LabelBase> m_currentEnvText;
};

// Names the chosen environment.
class DevModePanel final : public Component {
    COMPONENT(DevModePanel)

protected:
    void OnCreated() override;

private:
    Ref<ui::LabelBase> m_qaServerText;
};

}
