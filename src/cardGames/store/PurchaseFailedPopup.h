#pragma once

#include "common/popups/PopupBase.h"
#include "common/store/PlatformStore.h"

namespace cardGames {

// Tells the player why a purchase failed, and offers the fitting way on.
class PurchaseFailedPopup final : public PopupBase {
    COMPONENT(PurchaseFailedPopup)

public:
    // At the third attempt it offers help in place of another try.
    void Init(std::optional<PurchaseFailReason> failReason, bool thirdAttempt);

private:
    void OnOk() { HideThis(); }
    void OnPurchaseAgain();
    void OnSupportClick();
    void OnHelpClick();

    Ref<ui::LabelBase> m_title;
    Ref<ui::LabelBase> m_body;
    Ref<SceneObject> m_supportBtn;
    Ref<SceneObject> m_helpBtn;
    Ref<SceneObject> m_okBtn;
    Ref<SceneObject> m_closeBtn;
    Ref<SceneObject> m_completePurchaseBtn;
    Ref<SceneObject> m_tryAgainBtn;
    std::optional<PurchaseFailReason> m_failReason;
};

}
