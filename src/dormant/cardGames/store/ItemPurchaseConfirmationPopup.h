#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// Asks the player to confirm the purchase of an item. With auto-accept it shows a note and confirms by
// itself.
class ItemPurchaseConfirmationPopup final : public PopupBase {
    COMPONENT(ItemPurchaseConfirmationPopup)

public:
    void Init(bool autoAccept, Callback<> onAccept);
    void Show(PopupManager* manager) override;
    void OnClose() override;
    void OnAccept();

private:
    Routine AcceptLater();

    Ref<ui::LabelBase> m_descText;
    Ref<SceneObject> m_footer;
    bool m_autoAccept = false;
    Callback<> m_onAccept; // empty once the player has answered
};

}
