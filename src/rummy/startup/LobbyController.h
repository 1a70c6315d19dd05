#pragma once

#include "common/popups/PopupManager.h"
#include "common/rewards/Bonus.h"

#include <memory>

namespace engine {
class Scene;
}

namespace common {
class IMSInteractionZone;
}

namespace rummy {

// Starts the first login when the lobby scene is loaded for the first time, and another one when a session
// has ended. It lives for the whole run. The work is done by the components beside it (docs/startup.md):
//
//     StartupChain -> LoginRoad -> SessionSetup -> LobbyEntry -> TableJoiner
class LobbyController final : public Component,
                              public SingleInstance<LobbyController, engine::InstancePolicy::FirstStays> {
    COMPONENT(LobbyController)

public:
    static constexpr const char* lowHighTablesExperimentId = "16";
    static constexpr const char* localNotificationExperimentId = "36";
    static constexpr int experimentIdOffGroup = 1;
    static constexpr int experimentIdOnGroup = 2;

    void LoginAfterSessionTimeoutFromGameScene();
    bool IsLobbyScene() const;
    // Offers the reward for a video that the player has watched. The zone may be null.
    void VideoRewardsBonus(Bonus::BonusTypes bonusType,
                           const std::shared_ptr<IMSInteractionZone>& originIZone,
                           PopupManager::AddMode addMode);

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
