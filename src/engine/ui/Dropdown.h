#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine::ui {

// Shows one of several options. A click opens the list of all, and a press anywhere else closes it.
//
//     <dropdown options="Joker; Magnet" value="0" valueChanged="CheatsView.OnBoosterChosen"/>
class Dropdown final : public Control, public ClickReceiver {
    COMPONENT(Dropdown)

public:
    Event<int> OnValueChanged;

    const std::vector<std::string>& Options() const { return m_options; }
    void SetOptions(std::vector<std::string> options); // keeps the value in range, without raising the event

    int Value() const { return m_value; }
    void SetValue(int index);        // clamped; raises the event if it changes
    const std::string& Text() const; // of the chosen option; empty without options

    void OnPointerClick(const PointerEventPointer& event) override;
    void OnDeselected() override;

protected:
    void OnCreated() override;

private:
    void Open();

    std::vector<std::string> m_options;
    int m_value = 0;
    Ref<LabelBase> m_caption;
    Ref<SceneObject> m_list;    // hidden while it is closed
    Ref<SceneObject> m_content; // has a row for each option
};

}
