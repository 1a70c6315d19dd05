#include "common/popups/ErrorMessagePopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/Label.h"

namespace common {

REGISTER_COMPONENT(ErrorMessagePopup, m_error_text, m_stack_text, OKClicked)

void ErrorMessagePopup::SetError_message(const std::string& text)
{
    m_error_text->SetText(text);
}

void ErrorMessagePopup::SetStack_error_message(const std::string& text)
{
    m_stack_text->SetText(text);
}

void ErrorMessagePopup::OKClicked()
{
    Object()->SetActive(false);
}

}
