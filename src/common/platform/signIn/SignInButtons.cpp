/*
 * Switches the sign-in buttons between a caption that can be clicked and a spinner that cannot.
 * Each SetMode maps its own modes to ShowCaption or ShowWaiting, which set label, spinner and
 * clickability together, so that nothing is left over from the previous mode.
 */
#include "common/platform/signIn/SignInButtons.h"

namespace common {

REGISTER_COMPONENT(SignInButton, m_text, m_waitingIndicator)
REGISTER_COMPONENT(FacebookButton, m_giftImage)
REGISTER_COMPONENT(GoogleButton)
REGISTER_COMPONENT(AppleButton)

void SignInButton::SetInteractable(bool interactable)
{
    Get<ui::Button>()->SetInteractable(interactable);
}

void SignInButton::ShowCaption(const std::string& caption)
{
    m_text->SetText(caption);
    m_text->Object()->SetActive(true);
    m_waitingIndicator->SetActive(false);
    SetInteractable(true);
}

void SignInButton::ShowWaiting()
{
    m_text->Object()->SetActive(false);
    m_waitingIndicator->SetActive(true);
    SetInteractable(false);
}

void FacebookButton::SetMode(ButtonMode mode, bool showGift)
{
    // The gift only accompanies the offer to connect: in the modes SignOut and Waiting it is
    // hidden even if showGift is true.
    m_giftImage->SetActive(mode == ButtonMode::Connect && showGift);
    if (mode == ButtonMode::Waiting)
        ShowWaiting();
    else
        ShowCaption(mode == ButtonMode::Connect ? signInText : signOutText);
}

void GoogleButton::SetMode(ButtonMode mode)
{
    m_currentMode = mode;
    if (mode == ButtonMode::Waiting)
        ShowWaiting();
    else
        ShowCaption(mode == ButtonMode::Connect ? signInText : signOutText);
}

void AppleButton::SetMode(ButtonMode mode)
{
    // Set for every mode, so that a button hidden by Connected comes back with Connect or Waiting.
    Object()->SetActive(mode != ButtonMode::Connected);
    if (mode == ButtonMode::Waiting)
        ShowWaiting();
    else
        ShowCaption(signInText);
}

}
