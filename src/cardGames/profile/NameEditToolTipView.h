#pragma once

#include "foundation/Callback.h"

#include <string>

namespace engine::ui {
class InputField;
}

namespace cardGames {

// Asks for a nickname, over a dimmed popup. It refuses one of the wrong length or with a forbidden word.
class NameEditToolTipView final : public Component {
    COMPONENT(NameEditToolTipView)

public:
    using Choice = Callback<const std::string&, bool>; // the name, and whether it was accepted

    void Init(const std::string& name, Choice onChoiceClicked);
    std::string GetName() const; // without blanks at its ends
    bool ValidateNameLength();

    void NameTextBoxValueChanged();
    void NameTextBoxEndEdit();
    void OnEditPenClick();
    void OnAccept();
    void CancelClicked();

private:
    void Finish(bool isAccepted);

    Ref<ui::InputField> m_inputText;
    Ref<SceneObject> m_errorText;
    Ref<SceneObject> m_censorshipAlert;
    Ref<ui::Button> m_acceptButton;

    std::string m_lastNameSelected;
    Choice m_onChoiceClicked;
};

}
