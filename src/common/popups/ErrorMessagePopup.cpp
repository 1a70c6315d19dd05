/*
 * Fills in the two texts of an error popup and puts it away on OK.
 */
#include "common/popups/ErrorMessagePopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/Label.h"

namespace common {

REGISTER_COMPONENT(ErrorMessagePopup, m_errorText, m_stackText, OnOk)

void ErrorMessagePopup::SetErrorMessage(const std::string& text)
{
    m_errorText->SetText(text);
}

void ErrorMessagePopup::SetStackErrorMessage(const std::string& text)
{
    m_stackText->SetText(text);
}

void ErrorMessagePopup::OnOk()
{
    // Deactivated directly and not through HideThis, because the popup is shown without the queue.
    // The object remains and can be activated for the next error.
    Object()->SetActive(false);
}

}
