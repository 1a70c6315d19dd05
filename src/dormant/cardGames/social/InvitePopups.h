#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// Offers four ways of inviting a friend, and closes when one was chosen.
class PWF_WEB_InvitePopup final : public PopupBase {
    COMPONENT(PWF_WEB_InvitePopup)

public:
    void FacebookClicked();
    void MailClicked();
    void GMAilClicked();
    void TwitterClicked();
    void CloseButtonClicked() override { HideThis(); }
    void OnBackButtonClicked() override { HideThis(); }

private:
    void Open(const std::string& address);
};

// Explains playing with friends. It mentions a video if the settings name one.
class PlayWithFriendsInfoPopup final : public PopupBase {
    COMPONENT(PlayWithFriendsInfoPopup)

public:
    void CloseButtonClicked() override { HideThis(); }
    void OnBackButtonClicked() override { HideThis(); }

protected:
    void OnFirstFrame() override;

private:
    void Button_HowItWorksClicked();

    std::string m_url;
};

}
