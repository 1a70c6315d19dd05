// The buttons with which popups sign the player in to a service, or out of it.
#pragma once

namespace common {

// A button that shows either its caption or a spinner.
class SignInButton : public Component {
    COMPONENT(SignInButton)

public:
    static constexpr const char* signOutText = "Sign out";

    void SetInteractable(bool interactable);

protected:
    void ShowCaption(const std::string& caption);
    void ShowWaiting();

private:
    Ref<ui::LabelBase> m_text;
    Ref<SceneObject> m_waitingIndicator;
};

class FacebookButton final : public SignInButton {
    COMPONENT(FacebookButton)

public:
    static constexpr const char* signInText = "Facebook";
    enum class ButtonMode { Connect, SignOut, Waiting };

    void SetMode(ButtonMode mode, bool showGift);

private:
    Ref<SceneObject> m_giftImage;
};

class GoogleButton final : public SignInButton {
    COMPONENT(GoogleButton)

public:
    static constexpr const char* signInText = "Google";
    enum class ButtonMode { Connect, SignOut, Waiting };

    void SetMode(ButtonMode mode);
    ButtonMode CurrentMode() const { return m_currentMode; }

private:
    ButtonMode m_currentMode = ButtonMode::Connect;
};

// There is no sign-out: the button disappears once the player is connected.
class AppleButton final : public SignInButton {
    COMPONENT(AppleButton)

public:
    static constexpr const char* signInText = "Apple";
    enum class ButtonMode { Connect, Connected, Waiting };

    void SetMode(ButtonMode mode);
};

}
