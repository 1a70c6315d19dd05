#pragma once

#include "cardGames/quests/Quest.h"

namespace cardGames {

namespace quests {
class ProgressView;
}

// The momentum in the quest's popup: the factor, the way to the next one, and the time until it runs out.
class MomentumView final : public Component {
    COMPONENT(MomentumView)

public:
    void Init(const std::shared_ptr<Momentum>& momentum, const std::string& timerPrefix);

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    void RunTimer();
    void OnTimerDepleted();
    void ShowMaxMomentum(bool isShown);

    std::shared_ptr<Momentum> m_momentum;
    std::string m_momentumResetPrefix;
    Ref<quests::ProgressView> m_progressBar;
    Ref<ui::LabelBase> m_leftMulti;
    Ref<ui::LabelBase> m_timer;
    Ref<SceneObject> m_momentumTitle;
    Ref<SceneObject> m_maxMomentumTitle;
    Ref<SceneObject> m_maxMomentumParticles;
    Routine m_questMomentumTimerRoutine;
};

}
