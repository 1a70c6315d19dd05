/*
 * Passes the typed id, or an empty one for failure, to the callback given to Init.
 */
#include "cardGames/platform/signIn/FakeGoogleConnectPopup.h"

#include "engine/scene/Members.h"
#include "engine/ui/InputField.h"

namespace cardGames {

REGISTER_COMPONENT(FakeGoogleConnectPopup, m_googleIDStringText, OnConnect, OnFail)

void FakeGoogleConnectPopup::OnConnect()
{
    if (const std::string id = m_googleIDStringText->Text(); !id.empty())
        CloseWith(id);
}

void FakeGoogleConnectPopup::CloseWith(const std::string& id)
{
    HideThis();
    // Emptied before the call, so a later OnClose calls nothing.
    if (const auto chosen = std::exchange(m_chosen, {}))
        chosen(id);
}

}
