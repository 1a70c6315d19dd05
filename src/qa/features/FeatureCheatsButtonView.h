#pragma once

namespace qa {

// Opens and closes a panel of cheats in front of the screen that the button belongs to.
class FeatureCheatsButtonView final : public Component {
    COMPONENT(FeatureCheatsButtonView)

public:
    void OnCheatsButtonPressed();

private:
    TemplatePointer m_cheatsView;
    std::string m_folder; // that a CheatViewCreator opens with
    Ref<SceneObject> m_cheatsInstance;
};

}
