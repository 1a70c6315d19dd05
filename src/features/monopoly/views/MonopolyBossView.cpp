/*
 * Shows the boss of the current tier and its health, both read anew from the model whenever the
 * plan changes. A hit borrows the camera for its length: OnBossHit turns to the center view, plays
 * the blow or the defeat, and then gives the camera back.
 */
#include "features/monopoly/views/MonopolyBossView.h"

#include "features/monopoly/views/MonopolyCameraView.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyBossView, m_anim, m_figure, m_bosses, m_health, UpdateHealth)

namespace {

constexpr double secondsToTheBoss = 0.2;

}

void MonopolyBossView::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &MonopolyBossView::UpdateView);
    UpdateView();
}

void MonopolyBossView::UpdateView()
{
    Object()->SetActive(m_model->HasBoss());
    // Tiers count from 1 and the sprites repeat: with 3 sprites, tier 4 takes index 3 % 3 = 0. The
    // list must not be empty.
    const auto& shipped = m_bosses[size_t(std::max(0, m_model->currentTier - 1)) % m_bosses.size()];
    m_figure->SetSprite(m_controller->GetSpriteByTier("boss_{0}", m_model->currentTier, shipped));
    m_figure->SetNativeSize();
    const bool isNew = std::exchange(m_tier, m_model->currentTier) != m_tier && m_tier != 0;
    m_anim->Play(m_model->BossRemainingHealth() == 0 ? "gone" : isNew ? "appear" : "idle");
    ShowHealth(false);
}

void MonopolyBossView::ShowHealth(bool animate)
{
    const int health = m_model->BossRemainingHealth();
    // At least 1, because the health is divided by it.
    const int full = std::max(1, m_model->bossMaxHealth);
    m_health.UpdateProgress(animate, {float(health) / float(full), health, full});
}

Task<> MonopolyBossView::OnBossHit()
{
    const auto camera = m_controller->GetSubView<MonopolyCameraView>();
    camera->ChangeToCenterCamera(secondsToTheBoss);
    co_await Play(m_anim, m_model->BossRemainingHealth() > 0 ? "attack" : "dead");
    camera->ReturnToAppropriateNormalCamera();
}

void MonopolyBossView::UpdateHealth()
{
    ShowHealth(true);
}

}
