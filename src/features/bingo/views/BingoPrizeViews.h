#pragma once

#include "features/bingo/views/BingoLoungeModuleBase.h"
#include "features/bingo/views/PlayState.h"

namespace features::bingo {

// Stars, one for each card that the grand prize takes.
class BingoRequiredTiersView final : public BingoLoungeModuleBase {
    COMPONENT(BingoRequiredTiersView)

public:
    Task<> Progress(Vector3 origin); // a star flies from a collected card and lights the next step

protected:
    void OnPlanChanged() override;

private:
    void ArrangeSteps();

    TemplatePointer m_stepTemplate;
    TemplatePointer m_flyingStarTemplate;
    Ref<SceneObject> m_container;
    std::vector<Ref<motion::Animator>> m_steps;
    int m_lastCurrent = 0;
};

// The grand prize on the board above the cards.
class BingoPlanPrizeView final : public BingoLoungeModuleBase {
    COMPONENT(BingoPlanPrizeView)

protected:
    void OnPlanChanged() override;

private:
    Ref<SceneObject> m_goodsContainer;
    Ref<SceneObject> m_prizeWonContainer;
};

// The panel in which the player collects the grand prize.
class BingoPlanCollectionView final : public BingoLoungeModuleBase {
    COMPONENT(BingoPlanCollectionView)

public:
    Task<> CollectionRoutine(TollgroveGoodsList goods); // credits them

protected:
    void OnSetModel() override;
    void OnPlanChanged() override;

private:
    void Show();

    Ref<SceneObject> m_container;
    Ref<SceneObject> m_goodsContainer;
    Ref<motion::Animator> m_anim;
};

// Covers the cards while new ones are dealt.
class BingoNavigationOverlay final : public BingoLoungeModuleBase {
    COMPONENT(BingoNavigationOverlay)

public:
    Task<> FadeIn();
    Task<> FadeOut();

private:
    Ref<motion::Animator> m_anim;
};

}
