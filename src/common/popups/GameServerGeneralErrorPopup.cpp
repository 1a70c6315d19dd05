/*
 * Adds the server's error code to the popup's text, and can open the support page, which also
 * closes the popup.
 */
#include "common/popups/GameServerGeneralErrorPopup.h"

#include "common/popups/PopupManager.h"
#include "engine/data/Format.h"
#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"

namespace common {

REGISTER_COMPONENT(GameServerGeneralErrorPopup, OnOk, OnSupportClick)

void GameServerGeneralErrorPopup::Init(const std::string& errorCode)
{
    // Without a code the template's text stays as it is.
    if (errorCode.empty())
        return;
    const auto text = Object()->Find("MessageText")->Get<ui::LabelBase>();
    // Code 42 adds the line "(Number 42)". The text is extended and not replaced, so each call of
    // Init with a code adds a line.
    text->SetText(text->Text() + Format("\n(Number {0})", errorCode));
}

void GameServerGeneralErrorPopup::OnSupportClick()
{
    PopupManager::Instance()->OpenSupportPage(1, "");
    HideThis();
}

}
