/*
 * Makes the buttons interactable exactly while the field holds text.
 */
#include "qa/NeedsText.h"

#include "engine/scene/Members.h"

namespace qa {

REGISTER_COMPONENT(NeedsText, m_field, m_buttons)

void NeedsText::OnCreated()
{
    const auto update = [this](const std::string& text) {
        for (const auto& button : m_buttons)
            button->SetInteractable(!text.empty());
    };
    m_field->OnValueChanged.Add(this, update);
    // The event reports only changes, so the initial text is applied here.
    update(m_field->Text());
}

}
