#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// Offers four ways of inviting a friend, and closes when one was chosen.
class PWFWebInvitePopup final : public PopupBase {
    COMPONENT(PWFWebInvitePopup)

public:
    void OnFacebookClick();
    void OnMailClick();
    void OnGmailClick();
    void OnTwitterClick();

private:
    void Open(const std::string& address);
};

// Explains playing with friends. It mentions a video if the settings name one.
class PlayWithFriendsInfoPopup final : public PopupBase {
    COMPONENT(PlayWithFriendsInfoPopup)

public:
protected:
    void OnFirstFrame() override;

private:
    void OnHowItWorksClick();

    std::string m_url;
};

}
