#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "engine/ui/LabelBase.h"

namespace qa {

// A button that opens a list of the testers' panels, for those that have no entry of their own. The features'
// descriptions name theirs.
class TestersMenu final : public Component {
    COMPONENT(TestersMenu)

public:
    void Toggle();
    void OpenPopup(const std::string& view);
    void SignIn();         // with a typed account id
    void ShowDrawOrders(); // labels every canvas, or removes the labels
    void SendLog();

private:
    void AddFeatures();
    void ToggleFeaturePanel(const std::string& view);
    void OnSignedIn(bool success);

    Ref<SceneObject> m_list;
    Ref<ui::LabelBase> m_player;
    Ref<SceneObject> m_features;
    TemplatePointer m_featureButton;
    Ref<SceneObject> m_featurePanel; // the one that is open
};

}
