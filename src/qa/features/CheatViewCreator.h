#pragma once

#include "features/framework/util/CheatClass.h"

namespace qa {

// Builds a panel from what the features' tester classes offer: a button for each class, and for each of its
// operations a button with controls for the parameters.
class CheatViewCreator final : public Component {
    COMPONENT(CheatViewCreator)

public:
    void Show(std::string_view folder);
    void Close() { Object()->Destroy(); }

    // Makes "Set Next Dice Value" of "SetNextDiceValue".
    static std::string ConvertCamelCaseToWords(std::string_view name);

protected:
    void OnCreated() override;

private:
    void Toggle(const features::CheatClass& cheats);
    void AddMethod(const features::CheatMethod& method);
    Routine Block(Ref<ui::Button> button);

    Ref<SceneObject> m_folders;
    Ref<SceneObject> m_methods;
    Ref<SceneObject> m_general; // is shown while no class is open
    TemplatePointer m_folderButton;
    TemplatePointer m_methodRow;
    TemplatePointer m_inputField;
    TemplatePointer m_dropdown;
    const features::CheatClass* m_open = nullptr;
};

}
