#pragma once

#include "cardGames/missions/Mission.h"

namespace engine::motion {
class Animator;
}

namespace rummy {

class ChallengeView;

// The challenges of an ad-hoc mission side by side, and the prize for all of them.
class ChallengesContainerView final : public Component {
    COMPONENT(ChallengesContainerView)

public:
    void SetMissionView(const Mission& mission);
    // Shows what has changed since the player has looked last, step by step. Each step is stored when it has
    // been seen, so a view that closes in between goes on with the next one.
    void PlayAnimationIfNeeded(const std::shared_ptr<Mission>& lastViewed,
                               const std::shared_ptr<Mission>& mission);
    bool IsPlaying() const { return m_animation.IsRunning(); }

private:
    Routine Animate(std::shared_ptr<Mission> lastViewed, std::shared_ptr<Mission> mission);

    TemplatePointer m_challenge;
    TemplatePointer m_stamp; // a challenge of a mission that asks only for purchases
    Ref<SceneObject> m_challengesContainer;
    Ref<motion::Animator> m_missionPrizes;
    Ref<ui::LabelBase> m_coinsText;
    Ref<SceneObject> m_goodsHolder;
    std::vector<Ref<ChallengeView>> m_challenges;
    Routine m_animation;
};

}
