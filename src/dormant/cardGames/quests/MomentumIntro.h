#pragma once

#include "cardGames/quests/Quest.h"

namespace cardGames {

namespace quests {
class ProgressView;
}

// Shows beside a MomentumView how a match has changed the momentum: its title and factor swell, and the bar
// fills. After a full bar, the next factor begins with an empty one.
class MomentumIntro final : public Component {
    COMPONENT(MomentumIntro)

public:
    void ResetMomentumIntro();
    // Without an end, the momentum has reached its highest factor.
    Routine PlayMomentumIntro(Momentum start, std::optional<Momentum> end);

private:
    Task<> IncreaseMomentumProgress(Momentum momentum);
    void ShowMaxMomentum();

    Ref<quests::ProgressView> m_progressBar;
    Ref<ui::LabelBase> m_factor;
    Ref<SceneObject> m_title;
    Ref<SceneObject> m_maxTitle;
    Ref<SceneObject> m_maxParticles;
};

}
