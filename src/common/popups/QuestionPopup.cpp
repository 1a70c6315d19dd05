#include "common/popups/QuestionPopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(QuestionPopup, m_title_text, m_title_object, m_question_text, m_yes_text, m_no_text,
                   YesButtonClicked, NoButtonClicked)

void QuestionPopup::SetTexts(const std::optional<std::string>& title, const std::string& question_text,
                             const std::string& yes_text, const std::string& no_text)
{
    SetHeight(665);
    if (title)
        m_title_text->SetText(*title);
    else
        m_title_object->SetActive(false);
    m_question_text->SetText(question_text);
    m_yes_text->SetText(yes_text);
    m_no_text->SetText(no_text);
}

void QuestionPopup::OnBackButtonClicked()
{
    // A question behind another popup ignores the back key.
    if (IsInFront())
        YesButtonClicked();
}

}
