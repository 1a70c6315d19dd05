#pragma once

#include "cardGames/missions/Mission.h"
#include "foundation/Callback.h"

namespace engine::motion {
class Animator;
}

namespace rummy {

class ChallengeProgress;

// One challenge of an ad-hoc mission.
class ChallengeView final : public Component {
    COMPONENT(ChallengeView)

public:
    void SetupChallengeView(const Challenge& challenge, MissionTypes mission);
    // `done` comes when the clip has ended ("Unlock", "Complete") or the bar is filled.
    void PlayAnimation(const std::string& trigger, Callback<> done);
    void PlayChallengeFillAnimation(int from, const Challenge& challenge, Callback<> done);
    void AnimationEnded(); // the clip calls it

    // Writes the prize into a text and rows of goods, and hides what is not in it.
    static void ShowPrize(const IMSGoodsList& goods, const Ref<ui::LabelBase>& coins,
                          const Ref<SceneObject>& holder, int mostColumns = 10);

private:
    Ref<motion::Animator> m_challengeAnimator;
    Ref<ui::LabelBase> m_titleText;
    Ref<ui::LabelBase> m_tablesText; // null for purchases
    Ref<ChallengeProgress> m_progressBar;
    bool m_isStamp = false; // has no bar that fills
    Ref<ui::LabelBase> m_coinsText;
    Ref<SceneObject> m_goodsHolder;
    Callback<> m_onAnimationEnd;
};

}
