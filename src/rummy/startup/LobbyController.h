#pragma once

#include "common/popups/PopupManager.h"
#include "common/rewards/Bonus.h"
#include "rummy/match/MatchLobby.h"

#include <memory>
#include <optional>
#include <string>

namespace engine {
class Scene;
}

namespace common {
class IMSInteractionZone;
}

namespace rummy {

class RummySitAndGoMatch;

// The lobby's entry points and lobby-wide events. It lives for the whole run and starts the login when the
// lobby scene is loaded for the first time. The work is done by the components beside it (docs/startup.md):
//
//     StartupChain -> LoginRoad -> SessionSetup -> LobbyEntry -> TableJoiner
class LobbyController final : public Component, public MatchLobby {
    COMPONENT(LobbyController)

public:
    using SignInCallback = Callback<bool>; // success

    static constexpr const char* lowHighTablesExperimentId = "16";
    static constexpr const char* localNotificationExperimentId = "36";
    static constexpr int experimentIdOffGroup = 1;
    static constexpr int experimentIdOnGroup = 2;

    static Ref<LobbyController> Instance() { return MatchLobby::Instance().As<LobbyController>(); }

    // --- signing in
    void ShowWelcomeOverlay(); // starts over with a new login
    void LoginAfterSessionTimeoutFromGameScene() override;
    void ContinueLogin();
    // These two log in by themselves. After GoogleLogin the callback calls ContinueLogin.
    void FacebookLogin(SignInCallback done, bool showWaitIndication, bool isNewUser);
    void AppleLogin(SignInCallback done, bool showWaitIndication);
    void GoogleLogin(SignInCallback done, bool showWaitIndication, bool isNewUser);
    void FBLogin(SignInCallback done, bool isNewUser);
    void FBLogOut(SignInCallback done);
    void SetSocialButtonsState();

    // --- tables
    void ConnectToTable(const MatchPointer& match) override;
    bool CanPlayInTable(const MatchPointer& match) override;
    MatchPointer FindUnlockedTableByBuyIn(int64_t buyIn) const;
    void ShowSearchingForPlayers() override;
    void UpdateOpponentAvatar() override;
    void ReturnToTable(const MatchPointer& match) override;
    void JoinAgain(const MatchPointer& match) override;
    void OnReconnectFailed(const std::string& extraMessage) override;
    void FetchBalance() override;
    void SignInWhenIdle() override;

    // --- the lobby
    bool IsLobbyScene() const;
    void UpdateHeader();
    void OnBackToLobbyAfterGame();
    void HandleUnlockTable();

    // --- videos
    // Offers the reward for a video that the player has watched. The zone may be null.
    void VideoRewardsBonus(Bonus::BonusTypes bonusType,
                           const std::shared_ptr<IMSInteractionZone>& originIZone,
                           PopupManager::AddMode addMode);

    Event<> OnHideRenegadeParticles; // the opponent has appeared in the searching popup

protected:
    void OnCreated() override;

private:
    void OnActiveSceneChanged(engine::Scene* scene);
    void Start();
    void OnBackFromBackground(bool sessionTimeout, TimeSpan away);
    void OnSessionTimeout();
    void OnBack();

    bool m_isStarted = false;
};

}
