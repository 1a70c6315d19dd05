#pragma once

#include "cardGames/missions/Mission.h"
#include "common/popups/PopupBase.h"

namespace rummy {

class ChallengesContainerView;

// An ad-hoc mission in the popup that offers it. It opens with what the player has seen last, and then plays
// what has changed.
class AdHocMissionPopupController final : public Component {
    COMPONENT(AdHocMissionPopupController)

protected:
    void OnEnabled() override;

private:
    void PlayAnimations();
    Routine Close(Ref<PopupBase> popup);
    Routine AnimateSoon();
    void OnMissionsUpdated();
    void SetToExpiredView();
    void ResetBCIndicator();

    Ref<ChallengesContainerView> m_challenges;
    Ref<SceneObject> m_timerContainer;
    Ref<ui::LabelBase> m_timerText;
    Ref<SceneObject> m_missionExpired;
    Ref<SceneObject> m_additionalCoinsHeader;
    Ref<ui::LabelBase> m_additionalCoinsHeaderText;

    std::shared_ptr<Mission> m_mission;
    Routine m_animation;
    Routine m_missionExpireRoutine;
};

}
