#pragma once

#include "engine/ui/ScrollView.h"
#include "features/battlePass/views/BattlePassPart.h"

namespace features::battlePass {

// The prize of a step, in one of the two rows.
class BattlePassStepReward final : public Component {
    COMPONENT(BattlePassStepReward)

public:
    void Init(const Ref<BattlePassController>& controller, Tier tier, int index);
    void RefreshView(); // shows the state of the step
    void UnlockStep();  // opens the lock, and shows the state behind it
    bool IsCollectable() const;

    void OnCollect();
    void OnPrizeClick(); // collects it, or offers the pass
    void PlayUnlockSound();

private:
    const BattlePassStepModel& Step() const;
    bool IsUnlocked() const { return m_tier == Tier::Free || m_controller->IsPassUnlocked(); }
    void ShowCoinsBag(const Ref<SceneObject>& good) const;

    Ref<motion::Animator> m_animator;
    Ref<SceneObject> m_goodsContainer;
    engine::sound::ClipPointer m_unlockClip;
    std::vector<SpritePointer> m_coinsBags; // from few coins to many

    Ref<BattlePassController> m_controller;
    Tier m_tier{};
    size_t m_index = 0;
    std::optional<Task<>> m_collection;
};

// A step of the ladder: its number and its prizes.
class BattlePassLadderStepView final : public Component {
    COMPONENT(BattlePassLadderStepView)

public:
    void Init(const Ref<BattlePassController>& controller, int index);
    void RefreshView(const BattlePassModel& model);
    void UnlockStep() { m_tier1StepReward->UnlockStep(); }
    Ref<BattlePassStepReward> FreeStepReward() const { return m_freeStepReward; }

private:
    Ref<motion::Animator> m_milestone;
    Ref<ui::LabelBase> m_stepText;
    Ref<BattlePassStepReward> m_freeStepReward;
    Ref<BattlePassStepReward> m_tier1StepReward;
    int m_index = 0;
};

// All steps of the season side by side, and the drover, who has come as far as the player's crowns lead.
class BattlePassLadder final : public BattlePassPart {
    COMPONENT(BattlePassLadder)

public:
    void ScrollBy(int pages);
    Ref<BattlePassStepReward> FirstReward() const;
    // Keeps the first step in sight while the guide speaks of it. The drover walks on afterwards.
    void HoldAtFirstStep(bool isHeld);

protected:
    void OnFirstFrame() override;
    void OnLateFrame() override;

private:
    void OnModelSet() override;
    void ShowSteps();
    void RefreshView();
    void UnlockSteps();
    Routine Arrive(); // once the player has seen where the drover was before
    float PlaceOf(float position) const { return m_firstStep + position * m_stepWidth; }
    float PositionFor(float place) const; // of the scroll view, from 0 to 1
    void ScrollTo(float place, double seconds);
    void ShowArrows();    // where there are more steps
    float Middle() const; // the place in the middle of the view

    TemplatePointer m_step;
    Ref<ui::ScrollView> m_scrollRect;
    Ref<SceneObject> m_stagesContainer;
    Ref<SceneObject> m_progressBar;
    Ref<SceneObject> m_progressFill;
    Ref<SceneObject> m_road; // It scrolls with the steps.
    Ref<SceneObject> m_drove;
    Ref<SceneObject> m_back;
    Ref<SceneObject> m_forward;
    float m_firstStep = 100; // its distance from the ladder's beginning
    float m_stepWidth = 200;

    std::vector<Ref<BattlePassLadderStepView>> m_stepViewsList;
    std::string m_shownSteps; // with their prizes
    Routine m_arrival;
    bool m_isHeld = false;
};

}
