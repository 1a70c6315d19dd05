/*
 * Puts the texts into a yes-or-no question; SetTexts leaves the two public actions alone, so
 * whoever opens the popup sets them as well.
 */
#include "common/popups/QuestionPopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(QuestionPopup, m_titleText, m_titleObject, m_questionText, m_yesText, m_noText, OnYes,
                   OnNo)

void QuestionPopup::SetTexts(const std::optional<std::string>& title, const std::string& questionText,
                             const std::string& yesText, const std::string& noText)
{
    SetHeight(665);
    // A missing title switches off its whole object, and nothing here switches it on again.
    if (title)
        m_titleText->SetText(*title);
    else
        m_titleObject->SetActive(false);
    m_questionText->SetText(questionText);
    m_yesText->SetText(yesText);
    m_noText->SetText(noText);
}

}
