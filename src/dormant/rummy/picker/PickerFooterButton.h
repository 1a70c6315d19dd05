#pragma once

#include "engine/scene/Component.h"

namespace rummy {

class FooterNotificationView;
class LobbyFooterTimer;

// The picker's button in its older form. A layout holds it directly, and it keeps itself up to date.
class PickerFooterButton final : public Component {
    COMPONENT(PickerFooterButton)

public:
    void OnClick();

protected:
    void OnEnabled() override;

private:
    void Setup();
    void SetTimer();
    void HandlePlanEnded(); // hides the place that holds the button

    Ref<LobbyFooterTimer> m_timer;
    Ref<FooterNotificationView> m_notifications;
    bool m_showsPlan = false;
};

}
