#pragma once

#include "cardGames/missions/Mission.h"
#include "foundation/Callback.h"

namespace engine::motion {
class Animator;
}

namespace rummy {

class ChallengeProgress;

// The ad-hoc mission beside the results of a match. Its bar fills by what the match has brought. A completed
// challenge slides out, and the next one in.
class AdHocMissionEndGameBannerController final : public Component {
    COMPONENT(AdHocMissionEndGameBannerController)

public:
    void PlayCompleteAnimationDone(); // the clip calls it

protected:
    void OnCreated() override;

private:
    void ShowMission();
    void SetMissionView(const Mission& mission);
    void OnShowBanner();
    Routine Animate();
    void ShowCompleted();
    void MissionExpired();

    Ref<motion::Animator> m_animator;
    Ref<SceneObject> m_timerContainer;
    Ref<ui::LabelBase> m_timer;
    Ref<SceneObject> m_currentChallengeContainer;
    Ref<ui::LabelBase> m_challengeTitle;
    Ref<ui::LabelBase> m_tablesText;
    Ref<ChallengeProgress> m_progressBar;
    Ref<ui::LabelBase> m_stagesProgress;
    Ref<SceneObject> m_completedMission;
    Ref<SceneObject> m_expiredMission;

    std::shared_ptr<Mission> m_mission;
    Callback<> m_completeAnimationDone;
    Routine m_animation;
    Routine m_missionExpireRoutine;
};

}
