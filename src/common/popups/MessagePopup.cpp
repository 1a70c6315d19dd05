#include "common/popups/MessagePopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(MessagePopup, m_message_text, m_button, headerContainer, headerText, OKClicked)

void MessagePopup::SetMessage(const std::string& message)
{
    m_message_text->SetText(message);
}

void MessagePopup::SetHeader(const std::string& header)
{
    if (!headerContainer || !headerText)
        return;
    headerContainer->SetActive(true);
    headerText->SetText(header);
}

void MessagePopup::SetButtonCaption(const std::string& caption)
{
    m_button->Child(0)->Get<ui::LabelBase>()->SetText(caption);
}

void MessagePopup::DisableButton()
{
    m_button->SetActive(false);
}

void MessagePopup::OKClicked()
{
    m_ok_clicked = true;
    HideThis();
}

}
