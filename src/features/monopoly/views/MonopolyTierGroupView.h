#pragma once

#include "features/monopoly/views/MonopolyPart.h"

namespace features::monopoly {

// One boss on the strip.
class MonopolyTierView final : public Component {
    COMPONENT(MonopolyTierView)

public:
    enum class State { Completed, Current, Unreached };
    void Show(const SpritePointer& boss, State state);
    const Ref<SceneObject>& Goods() const { return m_goodsContainer; } // in sight while the tier is current

private:
    Ref<motion::Animator> m_anim;
    Ref<ui::Image> m_bossImage;
    Ref<SceneObject> m_goodsContainer;
};

// Four consecutive tiers of the plan at the top of the screen. The present one shows its prize.
class MonopolyTierGroupView final : public MonopolyPart {
    COMPONENT(MonopolyTierGroupView)

private:
    void OnModelSet() override;
    void UpdateView();

    std::vector<Ref<MonopolyTierView>> m_tiers;
    std::vector<SpritePointer> m_bossIcons; // of the tiers, in turn
};

// The grand prize in the corner. It pales once it is won.
class MonopolyPlanPrizeView final : public MonopolyPart {
    COMPONENT(MonopolyPlanPrizeView)

private:
    void OnModelSet() override;
    void UpdateView();

    Ref<motion::Animator> m_anim;
    Ref<ui::Image> m_pile;
    Ref<SceneObject> m_coins;
};

// Shows the prize of a beaten boss, or the grand prize, until the player collects it.
class MonopolyCollectionView final : public MonopolyPart {
    COMPONENT(MonopolyCollectionView)

public:
    void OnCollect();

private:
    void OnModelSet() override;
    void UpdateView();

    CollectionType m_prize = CollectionType::Tier;
    Ref<SceneObject> m_container;
    Ref<SceneObject> m_goodsContainer;
    Ref<motion::Animator> m_anim;
};

// Counts down to the end of the plan.
class MonopolyEndTimer final : public MonopolyPart {
    COMPONENT(MonopolyEndTimer)

private:
    void OnModelSet() override;
    void RefreshView();

    Ref<ui::LabelBase> m_timerText;
    Routine m_countdown;
};

}
