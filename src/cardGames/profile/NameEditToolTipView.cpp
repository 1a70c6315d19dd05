/*
 * Runs a dialog for one name. Init fills the field and keeps the callback, each change of the text
 * checks the length again and switches the accept button, and OnAccept adds the check for
 * forbidden words. Finish hides the dialog and reports the last accepted name, which is the one
 * from Init until another is accepted.
 */
#include "cardGames/profile/NameEditToolTipView.h"

#include "cardGames/platform/notifications/CardGamesOneSignalNotificator.h"
#include "common/avatars/InputFieldCensorship.h"
#include "common/base/TextBidiHelper.h"
#include "engine/data/Text.h"
#include "engine/text/Utf16.h"
#include "engine/ui/Input.h"
#include "engine/ui/InputField.h"

namespace cardGames {

namespace {

constexpr int shortestName = 3;
constexpr int longestName = 12;

}

REGISTER_COMPONENT(NameEditToolTipView, m_inputText, m_errorText, m_censorshipAlert, m_acceptButton,
                   NameTextBoxValueChanged, NameTextBoxEndEdit, OnEditPenClick, OnAccept, OnCancel)

void NameEditToolTipView::Init(const std::string& name, Choice onChoiceClicked)
{
    m_lastNameSelected = name;
    m_onChoiceClicked = std::move(onChoiceClicked);
    Object()->SetActive(true);
    m_inputText->SetSilently(name);
    // Called by hand, because the text was set silently; it brings the error and the button in
    // line with the first name.
    NameTextBoxValueChanged();
    m_inputText->Focus();
}

std::string NameEditToolTipView::GetName() const
{
    return std::string(engine::data::Trim(m_inputText->Text()));
}

bool NameEditToolTipView::ValidateNameLength()
{
    const std::string name = GetName();
    const auto length = engine::text::Utf16Length(name);
    // The length counts UTF-16 units after trimming: " Al " has 2 and is refused, and a character
    // outside the basic plane counts as 2.
    const bool isValid = length >= shortestName && length <= longestName && !engine::text::IsBlank(name);
    m_errorText->SetActive(!isValid);
    m_acceptButton->SetInteractable(isValid);
    return isValid;
}

void NameEditToolTipView::NameTextBoxValueChanged()
{
    m_censorshipAlert->SetActive(false);
    TextBidiHelper::MakeRTL(m_inputText);
    ValidateNameLength();
}

void NameEditToolTipView::NameTextBoxEndEdit()
{
    // Editing also ends with a click elsewhere, and when the dialog disappears.
    const bool isEntered = m_inputText->IsRunning() && ui::Input::Instance()->TouchCount() == 0;
    if (!m_onChoiceClicked || !isEntered)
        return;
    if (ValidateNameLength())
        OnAccept();
    else
        m_inputText->Focus();
}

void NameEditToolTipView::OnEditPenClick()
{
    m_inputText->Focus();
}

void NameEditToolTipView::OnAccept()
{
    // The length isn't checked here: the button is off for a wrong one, and NameTextBoxEndEdit
    // checks it first. A field without the filter accepts any word.
    if (const auto filter = m_inputText->Get<InputFieldCensorship>(); filter && filter->IsCensored()) {
        m_censorshipAlert->SetActive(true);
        return m_inputText->Focus();
    }
    m_lastNameSelected = GetName();
    Finish(true);
    CardGamesOneSignalNotificator::Instance()->SetUserNameTag(m_lastNameSelected);
}

void NameEditToolTipView::OnCancel()
{
    Finish(false);
}

void NameEditToolTipView::Finish(bool isAccepted)
{
    // Taken out before the dialog hides, because hiding ends the editing, and NameTextBoxEndEdit
    // must then find no callback.
    const Choice choose = std::exchange(m_onChoiceClicked, {});
    Object()->SetActive(false);
    choose(m_lastNameSelected, isAccepted);
}

}
