#pragma once

#include "cardGames/missions/Mission.h"

namespace cardGames {
class IMSPopup;
}

namespace rummy {

class ChallengesContainerView;

// An ad-hoc mission in the popup that offers it. It opens with what the player has seen last, and then plays
// what has changed.
class AdHocMissionPopupController final : public Component {
    COMPONENT(AdHocMissionPopupController)

protected:
    void OnEnabled() override;
    void OnFirstFrame() override;

private:
    void LeadToTables(const Ref<IMSPopup>& popup);
    void ShowNextStep();
    void PlayAnimations();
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
    Ref<SceneObject> m_zoneButton;
    Ref<SceneObject> m_tablesButton; // null in a banner, and in content without one
    Routine m_animation;
    Routine m_missionExpireRoutine;
};

}
