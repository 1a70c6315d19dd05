/*
 * Shows a message with one button and an optional header, and remembers whether it was answered
 * with OK.
 */
#include "common/popups/MessagePopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(MessagePopup, m_messageText, m_button, m_headerContainer, m_headerText, OnOk)

void MessagePopup::SetMessage(const std::string& message)
{
    m_messageText->SetText(message);
}

std::string MessagePopup::Message() const
{
    return m_messageText->Text();
}

void MessagePopup::SetHeader(const std::string& header)
{
    // The header needs both its container and its label; if either is absent, the call has no
    // effect.
    if (!m_headerContainer || !m_headerText)
        return;
    m_headerContainer->SetActive(true);
    m_headerText->SetText(header);
}

void MessagePopup::SetButtonCaption(const std::string& caption)
{
    m_button->Child(0)->Get<ui::LabelBase>()->SetText(caption);
}

void MessagePopup::DisableButton()
{
    // The button disappears instead of being greyed out. OnBack still leads to OnOk.
    m_button->SetActive(false);
}

void MessagePopup::OnOk()
{
    // Recorded before hiding, so that code that runs during the closing already sees OkClicked()
    // as true. Going back counts as OK too.
    m_okClicked = true;
    HideThis();
}

}
