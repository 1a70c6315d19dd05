#pragma once

#include "cardGames/lobby/LobbyTopPanelBase.h"

namespace cardGames {
class BalanceCoinTextbox;
class MAvatarView;
class ProgressView;
}

namespace rummy {

class FooterNotificationView;

// The strip across the top of the lobby: the player, the balances and a marketing banner. The end of a match
// shows a copy of it.
class LobbyHeaderView final : public LobbyTopPanelBase {
    COMPONENT(LobbyHeaderView)

public:
    void RefreshHeaderBalance();
    void RefreshDataFromModel();
    void UpdateFunds();
    void UpdatePlayerSection(); // Shows the signed-in player's avatar, name and level.
    void UpdateProgressBarAvatar(const MAvatarModel& mavatarModel, bool fullChange);
    void AddUserEventListener();

    // The gems show only while the player can spend them somewhere.
    void ShowHeaderGems();
    bool IsHeaderGemsActive() const { return m_headerGems->IsShown(); }
    Ref<SceneObject> GemLocation() const { return m_headerGemsTarget; }

    void ShowBuyButtonsByIMS();
    void UpdateHeaderBanners();
    void RemoveBanner() override;
    // Names the sign-in provider for a few seconds, as soon as no popup is open.
    void ShowSignedInIndicatorState();
    void OverrideSortingLayer(bool overrideSorting, int order);

    void OnBuyCoins();
    void OnBuyGems();
    void OnAvatarTriggerClick();

    Ref<IProgressView> ProgressBar() const override;
    void LoadProgress(const LastProgress& lastProgress, const MAvatarModel& clientAvatarModel) override;
    void ShowTop(bool show, bool isSkip) override;

protected:
    void OnFirstFrame() override;

private:
    void OnCorvaneBecameVisible(bool visible);
    void ShowIndicatorAfterPopups();
    Routine HideSignedInIndicator();

    bool m_isEndGameHeader = false;
    Ref<SceneObject> m_avatarContainer;
    Ref<MAvatarView> m_headerAvatar;
    Ref<FooterNotificationView> m_newAvatarNotification;
    Ref<ProgressView> m_progressView;
    Ref<BalanceCoinTextbox> m_balanceCoinTextbox;
    Ref<SceneObject> m_headerGems;
    Ref<SceneObject> m_headerGemsTarget;
    Ref<SceneObject> m_endGameButton;
    Ref<SceneObject> m_wordmark; // Gives way to the banner.
    Ref<SceneObject> m_h1Banner;
    Ref<SceneObject> m_signedInIndicator;
    Ref<ui::LabelBase> m_signedInText;
    Routine m_hideIndicator;
};

}
