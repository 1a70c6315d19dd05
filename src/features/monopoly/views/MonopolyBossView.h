#pragma once

#include "features/framework/views/ProgressBar.h"
#include "features/monopoly/views/MonopolyPart.h"

namespace features::monopoly {

// The boss of the tier in the middle of the green, with its health.
class MonopolyBossView final : public MonopolyPart {
    COMPONENT(MonopolyBossView)

public:
    // Plays the hit, or the defeat if no health is left.
    Task<> OnBossHit();
    void UpdateHealth(); // at the moment of the impact

private:
    void OnModelSet() override;
    void UpdateView();
    void ShowHealth(bool animate);

    Ref<motion::Animator> m_anim;
    Ref<ui::Image> m_figure;
    std::vector<SpritePointer> m_bosses; // of the tiers, in turn
    BaseProgressUpdater m_health;
    int m_tier = 0;
};

}
