#pragma once

#include "engine/motion/Animator.h"
#include "features/miniGame/views/MiniGamePart.h"

namespace features::miniGame {

// Shows what the player takes home: after the last stage with the jackpot, or earlier if the player wishes.
class MiniGameCollectView final : public MiniGamePart {
    COMPONENT(MiniGameCollectView)

public:
    void OnCollect();
    const Ref<SceneObject>& Goods() const { return m_goodsContainer; } // which fly from there

private:
    void OnModelSet() override;
    void UpdateView();
    void ShowView();

    Ref<SceneObject> m_container;
    Ref<SceneObject> m_jackpot; // decorates the whole climb
    Ref<SceneObject> m_goodsContainer;
    Ref<SceneObject> m_assistantBubble;
    engine::sound::ClipPointer m_clipCollectClicked;
};

// After a fall the player pays to go on, or gives up what was won.
class MiniGameGameOverView final : public MiniGamePart {
    COMPONENT(MiniGameGameOverView)

public:
    void OnPlay();
    void OnQuit(); // asks if something would be lost
    void Quit();
    void StayDown(); // takes the question back

private:
    void OnModelSet() override;
    void OnDisabled() override;
    void UpdateView();
    void SetPlayButton();
    void StopSoundFuse();

    Ref<SceneObject> m_container;
    Ref<SceneObject> m_potentialGoods; // is replaced by m_nothingToLose if nothing was won
    Ref<SceneObject> m_nothingToLose;
    Ref<SceneObject> m_potentialGoodsView;
    Ref<ui::Button> m_playButton;
    Ref<SceneObject> m_noRevive; // says why the player can't get up
    Ref<SceneObject> m_quitQuestion;
    Ref<SceneObject> m_playPriceContainer;
    Ref<ui::LabelBase> m_playCostText;
    Ref<SceneObject> m_assistantBubble;
    engine::sound::ClipPointer m_clipFuse;
    bool m_isFuseBurning = false;
};

}
