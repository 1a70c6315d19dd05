#pragma once

#include "common/popups/PopupManager.h"
#include "common/rewards/Bonus.h"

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

// The player's progress before a match, from which its end is animated.
struct LobbyProgress {
    int64_t XP = 0;
    int64_t LevelXP = 0;
    int Level = 0;
    int64_t Coins = 0;
};

// The lobby's entry points and lobby-wide events. It lives for the whole run and starts the login when the
// lobby scene is loaded for the first time. The work is done by the components beside it (docs/startup.md):
//
//     StartupChain -> LoginRoad -> SessionSetup -> LobbyEntry -> TableJoiner
class LobbyController final : public Component,
                              public SingleInstance<LobbyController, engine::InstancePolicy::FirstStays> {
    COMPONENT(LobbyController)

public:
    using MatchPointer = std::shared_ptr<RummySitAndGoMatch>;
    using SignInCallback = Callback<bool>; // success

    static constexpr const char* LOW_HIGH_TABLES_EXPERIMENT_ID = "16";
    static constexpr const char* LOCAL_NOTIFIACTION_EXPERIMENT_ID = "36";
    static constexpr int EXPERIMENT_ID_OFF_GROUP = 1;
    static constexpr int EXPERIMENT_ID_ON_GROUP = 2;

    // --- signing in
    void ShowWelcomeOverlay(); // starts over with a new login
    void LoginAfterSessionTimeoutFromGameScene();
    void ContinueLogin();
    // These two log in by themselves. After GoogleLogin the callback calls ContinueLogin.
    void FacebookLogin(SignInCallback done, bool showWaitIndication, bool isNewUser);
    void AppleLogin(SignInCallback done, bool showWaitIndication, bool isNewUser);
    void GoogleLogin(SignInCallback done, bool showWaitIndication, bool isNewUser);
    void FBLogin(SignInCallback done, bool isNewUser);
    void FBLogOut(SignInCallback done);
    void SetSocialButtonsState();

    // --- tables
    void ConnectToTable(const MatchPointer& match);
    bool CanPlayInTable(const MatchPointer& match); // tells the player why not
    MatchPointer FindUnlockedTableByBuyIn(int64_t buyIn) const;
    void ShowSearchingForPlayers();
    void UpdateOpponentAvatar();
    void OnReconnectFailed(const std::string& extraMessage);

    // --- the lobby
    bool IsLobbyScene() const;
    void UpdateHeader();
    void OnBackToLobbyAfterGame();
    void HandleUnlockTable();
    LobbyProgress LastProgress() const;

    // --- bonuses that arrive from outside
    void ClaimBonusCode(const std::string& code); // of a link; a failure is silent
    // Shows what the claim of a link's bonus code has brought.
    void OnClaimComplete(const std::shared_ptr<BonusAwarded>& bonusAwarded);
    // Offers the reward for a video that the player has watched. The zone may be null.
    void VideoRewardsBonus(Bonus::BonusTypes bonusType,
                           const std::shared_ptr<IMSInteractionZone>& originIZone,
                           PopupManager::AddMode addMode);

    Event<> OnLogin;
    Event<> OnLobbyLoadStarted; // the lobby's views were filled during a login
    Event<> OnBackToLobbyPostGame;
    Event<> OnHideRenegadeParticles; // the opponent has appeared in the searching popup

    // The table saves these before a match.
    int OldLevel = 0;
    int64_t OldXP = 0;
    int64_t OldThreshold = 0;

protected:
    void OnCreated() override;

private:
    void OnActiveSceneChanged(engine::Scene* scene);
    void Start();
    void OnBackFromBackground(bool sessionTimeout, TimeSpan away);
    void OnSessionTimeout();
    void OnBackButtonClicked();

    bool m_isStarted = false;
};

}
