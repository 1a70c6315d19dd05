#pragma once

#include "cardGames/match/EndOfMatch.h"

#include "engine/scene/Component.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class LabelBase;
}

namespace cardGames {

class PiggyCountdown;

// The piggy bank in the header of the lobby and of the results, where it takes the coins of the match.
class PiggyHeaderView final : public Component {
    COMPONENT(PiggyHeaderView)

public:
    void OpenPiggyPopup();

    // The clip calls these.
    void PlayPiggyDepositSFX();
    void PlayPiggyDepositRejectedSFX();
    void OnPiggyAnimationDone();

protected:
    void OnCreated() override;

private:
    void UpdatePiggy();
    void ShowState();
    Routine FollowBoost(double untilStart, double untilEnd);
    void JoinResults(EndOfMatch::Plan& plan);
    void AnimatePiggyDeposit(const Callback<>& done);
    void SkipDeposit(const Callback<>& done);

    Ref<motion::Animator> m_animator;
    Ref<SceneObject> m_lockIcon;
    Ref<ui::LabelBase> m_level;
    Ref<SceneObject> m_boostBadge;
    Ref<PiggyCountdown> m_timer;

    Routine m_boost;
    bool m_isDepositDue = false;
    Callback<> m_depositDone; // while the clip plays
};

}
