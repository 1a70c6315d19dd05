#pragma once

#include "common/models/CommonUser.h"
#include "common/popups/PopupBase.h"

namespace cardGames {

// Explains a restriction of the account and offers the support page. A player who is banned from logging in
// can't close it.
class BanUserPopup final : public PopupBase {
    COMPONENT(BanUserPopup)

public:
    void Init(CommonUser::AccountStatus status);
    void OnContactSupport();
    void OnClose() override;

private:
    Ref<SceneObject> m_closeBtn;
    Ref<ui::LabelBase> m_titleText;
    Ref<ui::LabelBase> m_descText;
    bool m_canClose = true;
};

}
