#pragma once

#include "rummy/widgets/BaseMenuView.h"

namespace cardGames {
class MAvatarView;
}

namespace rummy {

// The lobby's menu: the player's profile and settings, help, and the game's pages on the web.
class LobbyMenuView final : public BaseMenuView {
    COMPONENT(LobbyMenuView)

public:
    void OpenMenuPanel(bool immediate) override;
    void CloseMenuPanel(bool immediate) override;

    // These close the menu.
    void OnProfileClick();
    void OnInvite();
    void OnPromoCodeClick();
    void OnRummyAppsClick();
    // These open a page outside the game, and the menu stays open.
    void OnHelpClick();
    void OnSupportClick();
    void OnPrivacyClick();
    void OpenSocialButton(const std::string& socialButton);

protected:
    void OnFirstFrame() override;

private:
    void HandleAvatar();
    void HideDeadLinks();
    void ShowBlocker(bool show);
    Routine OpenShortly(void (*open)(), bool closesMenu);

    Ref<SceneObject> m_supportButton;
    Ref<SceneObject> m_promoCodeBtn;
    Ref<ui::CanvasGroup> m_blocker;
    Ref<MAvatarView> m_avatar;
    motion::Tween m_blockerFade;
    bool m_supportButtonSet = false;
};

}
