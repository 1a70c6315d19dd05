/*
 * Keeps labels in step with a language index held in the preferences. ChangeLanguage raises an
 * event, and each enabled label answers it by looking up its term again. Without a controller the
 * label's text is left alone.
 */
#include "dormant/features/framework/views/TollgroveLocalize.h"

#include "engine/data/Preferences.h"

namespace features::framework {

using engine::data::Preferences;

namespace {

constexpr const char* storedLanguage = "LangIndex";

}

REGISTER_COMPONENT(TollgroveLocalize, m_termKey)

int TollgroveLocalizationController::LanguageIndex() const
{
    return Preferences::Instance().Int(storedLanguage);
}

void TollgroveLocalizationController::ChangeLanguage(int language)
{
    // Stored before the event, because the listeners read the index back through LanguageIndex.
    Preferences::Instance().Set(storedLanguage, language);
    OnLanguageChanged.Raise();
}

void TollgroveLocalize::OnEnabled()
{
    if (const auto controller = TollgroveLocalizationController::Instance())
        controller->OnLanguageChanged.Add(this, &TollgroveLocalize::UpdateText);
    // Catches up with a change of language made while the label was disabled and not listening.
    UpdateText();
}

void TollgroveLocalize::OnDisabled()
{
    if (const auto controller = TollgroveLocalizationController::Instance())
        controller->OnLanguageChanged.Remove(this, &TollgroveLocalize::UpdateText);
}

void TollgroveLocalize::UpdateText()
{
    if (const auto controller = TollgroveLocalizationController::Instance())
        Get<ui::LabelBase>()->SetText(controller->GetTranslation(m_termKey, controller->LanguageIndex()));
}

}
