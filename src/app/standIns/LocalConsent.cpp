/*
 * Answers the question of consent from the preferences, or with a dialog if nothing is stored for
 * the id. Either way ends in Answer, which raises Ready with the same grant for each purpose. A
 * failure raises Failed instead, and no Ready follows.
 */
#include "app/standIns/LocalConsent.h"

#include "engine/data/Preferences.h"

namespace app {

using engine::data::Preferences;
using engine::ui::Button;

namespace {

std::string KeyOf(const std::string& authId)
{
    return "StandInConsent_" + authId;
}

}

void LocalConsent::LoadMessage(const std::string& authId)
{
    // Kept for Choose, which stores the answer under this id when the dialog is clicked.
    m_authId = authId;
    Later(this, [this] {
        if (IsFailing())
            Failed.Raise("the consent service has failed");
        else if (Preferences::Instance().Has(KeyOf(m_authId)))
            Answer(Preferences::Instance().Int(KeyOf(m_authId)) == 1);
        else
            ShowDialog();
    });
}

void LocalConsent::ClearData(const std::string& authId)
{
    // The next LoadMessage with this id shows the dialog again.
    Preferences::Instance().Delete(KeyOf(authId));
}

void LocalConsent::ShowDialog()
{
    const auto& screen = m_screen.emplace("platform/StandInConsent");
    screen->Need<Button>("Panel/Accept")->OnClick.Add(this, &LocalConsent::Choose, true);
    screen->Need<Button>("Panel/Refuse")->OnClick.Add(this, &LocalConsent::Choose, false);
    DialogShown.Raise();
}

void LocalConsent::Choose(bool isGranted)
{
    // Stored as 1 or 0; LoadMessage takes only 1 as granted.
    Preferences::Instance().Set(KeyOf(m_authId), int(isGranted));
    ActionTaken.Raise(isGranted ? "AcceptAll" : "RejectAll", "");
    m_screen.reset();
    DialogClosed.Raise();
    Answer(isGranted);
}

void LocalConsent::Answer(bool isGranted)
{
    VendorGrant grant{isGranted, {}};
    for (const std::string& id : m_purposeIds)
        grant.purposes[id] = isGranted;
    Ready.Raise({{"stand-in", grant}});
}

}
