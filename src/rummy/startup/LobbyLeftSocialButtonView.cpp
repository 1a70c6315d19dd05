/*
 * Shows a guest's sign-in buttons and passes their clicks to LoginRoad, which does the signing in.
 */
#include "rummy/startup/LobbyLeftSocialButtonView.h"

#include "common/platform/signIn/AppleController.h"
#include "rummy/startup/LoginRoad.h"

namespace rummy {

REGISTER_COMPONENT(LobbyLeftSocialButtonView, m_socialButtons, m_twoButtonsContainer, m_threeButtonsContainer,
                   m_progressBar, m_noSocialButtonsProgressBarPos, m_withSocialButtonsProgressBarPos,
                   OnFacebookLogin, OnGoogleLogin, OnAppleLogin)

void LobbyLeftSocialButtonView::SetSocialButtonsState(bool isActive)
{
    // The row of buttons and the level bar may be missing; the two containers have to be there.
    if (m_socialButtons)
        m_socialButtons->SetActive(isActive);
    if (m_progressBar) {
        const Vector2 position =
            isActive ? m_withSocialButtonsProgressBarPos : m_noSocialButtonsProgressBarPos;
        m_progressBar->SetLocalPosition({position.x, position.y, 0});
    }
    m_threeButtonsContainer->SetActive(AppleController::IsAvailable());
    m_twoButtonsContainer->SetActive(!AppleController::IsAvailable());
}

void LobbyLeftSocialButtonView::OnFacebookLogin()
{
    LoginRoad::Instance()->FacebookLogin({}, true, false);
}

void LobbyLeftSocialButtonView::OnGoogleLogin()
{
    const auto road = LoginRoad::Instance();
    // LoginRoad starts the login itself after Facebook and Apple, but after Google it leaves that
    // to the caller. Without this callback the player would be signed in with Google while the
    // session stayed the guest's.
    const auto ended = [road](bool success) {
        if (success)
            road->ContinueLogin();
    };
    road->GoogleLogin({road.Get(), ended}, true, false);
}

void LobbyLeftSocialButtonView::OnAppleLogin()
{
    LoginRoad::Instance()->AppleLogin({}, true);
}

}
