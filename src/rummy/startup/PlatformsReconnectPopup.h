#pragma once

#include "cardGames/platform/signIn/SignInProvider.h"
#include "common/popups/PopupBase.h"

namespace cardGames {
class MAvatarView;
}

namespace rummy {

// Offers to sign in again to a service that the player used on this device before, and shows whose account
// that was. Closing it declines the offer for all services.
class PlatformsReconnectPopup final : public PopupBase {
    COMPONENT(PlatformsReconnectPopup)

public:
    void Init(SignInProvider provider);
    void OnClose() override;

private:
    void OnConnect();
    void OnSignInEnded(bool success);

    Ref<ui::LabelBase> m_message;
    Ref<ui::LabelBase> m_btnText;
    Ref<ui::LabelBase> m_nickname;
    Ref<MAvatarView> m_avatarView;
    SignInProvider m_provider = SignInProvider::Facebook;
};

}
