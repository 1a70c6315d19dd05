#pragma once

#include "features/framework/views/ProgressBar.h"
#include "features/monopoly/views/MonopolyPart.h"

namespace features::monopoly {

// The points for passing GO. A full bar opens the sweet machine.
class MonopolyGoBarView final : public MonopolyPart {
    COMPONENT(MonopolyGoBarView)

public:
    void OnGo();

private:
    void OnModelSet() override;
    void UpdateProgress(bool animate);
    Task<> DeliverGoBarParticle(bool isBig);

    Ref<motion::Animator> m_anim;
    BaseProgressUpdater m_points;
    Ref<SceneObject> m_goParticles;     // fly from GO to the bar
    Ref<SceneObject> m_goTileParticles; // burst from GO when the character stops there
    Ref<SceneObject> m_goParticleDeliveryTarget;
    double m_goParticleMoveDuration = 1;
    Ref<SceneObject> m_ftueTooltipContainer; // explains the first points
    Ref<SceneObject> m_ftueHand;             // points to the first full bar
};

// The sweet machine. Its handle drops a ball with a prize, if the bar is full.
class MonopolyChestView final : public MonopolyPart {
    COMPONENT(MonopolyChestView)

public:
    void Open();
    bool IsOpen() const { return m_container->IsActive(); }
    void Close();
    void OnHandle();
    Task<> OpenPrize(MonopolyGoCollectModel chest, foundation::BalanceHold credited);

private:
    void OnModelSet() override {}
    void ShowLegend();
    void ShuffleBalls();

    Ref<motion::Animator> m_anim;
    Ref<SceneObject> m_container;
    Ref<SceneObject> m_ballsContainer;
    Ref<ui::Image> m_chosenBall;
    std::vector<SpritePointer> m_balls; // by the place of their prize in the list
    Ref<SceneObject> m_rowsContainer;
    TemplatePointer m_legendRow; // with an image "Ball", a row "Goods" and a label "Or"
    Ref<SceneObject> m_notFullText;
    Ref<SceneObject> m_ftueHand; // points to the handle until the first ball has fallen
    Ref<SceneObject> m_goodsContainer;
};

}
