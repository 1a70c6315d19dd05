#pragma once

namespace qa {

// Opens a panel of cheats in front of the screen that it belongs to, and closes it again.
class FeatureCheatsButtonView final : public Component {
    COMPONENT(FeatureCheatsButtonView)

public:
    void OnCheatsClick();

private:
    TemplatePointer m_cheatsView;
    std::string m_folder; // that a CheatViewCreator opens with
    Ref<SceneObject> m_cheatsInstance;
};

}
