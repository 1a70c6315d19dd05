#pragma once

namespace rummy {

// The sign-in buttons that a guest sees in the lobby's header.
class LobbyLeftSocialButtonView final : public Component, public SingleInstance<LobbyLeftSocialButtonView> {
    COMPONENT(LobbyLeftSocialButtonView)

public:
    // Also moves the level bar, if the template names one, to make room for the buttons.
    void SetSocialButtonsState(bool isActive);

    void OnFacebookLogin();
    void OnGoogleLogin();
    void OnAppleLogin();

private:
    Ref<SceneObject> m_socialButtons;
    Ref<SceneObject> m_twoButtonsContainer;
    Ref<SceneObject> m_threeButtonsContainer;
    Ref<SceneObject> m_progressBar;
    Vector2 m_noSocialButtonsProgressBarPos;
    Vector2 m_withSocialButtonsProgressBarPos;
};

}
