#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/LabelBase.h"

namespace qa {

// A button that opens a list of the testers' panels, for those that have no entry of their own.
class TestersMenu final : public Component {
    COMPONENT(TestersMenu)

public:
    void Toggle();
    void OpenPopup(const std::string& view);
    void SignIn();         // with a typed account id
    void ShowDrawOrders(); // labels every canvas, or removes the labels
    void SendLog();

private:
    void OnSignedIn(bool success);

    Ref<SceneObject> m_list;
    Ref<ui::LabelBase> m_player;
};

}
