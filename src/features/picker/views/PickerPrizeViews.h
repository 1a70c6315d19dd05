#pragma once

#include "features/picker/PickerScreen.h"
#include "features/picker/views/PickerPart.h"

namespace features::picker {

// The board with the prize of the tier. It is pulled up when the cup was found.
class PickerTierPrizeView final : public PickerPart {
    COMPONENT(PickerTierPrizeView)

private:
    void OnModelSet() override;
    void UpdateView();
    Task<> EnterWithDelay();

    Ref<motion::Animator> m_anim;
    Ref<SceneObject> m_goodsContainer;
};

// The screen on which the player collects a prize.
class PickerCollectionView : public PickerPart {
    COMPONENT(PickerCollectionView)

public:
    Task<> CollectAndClose(PickerPrize prize);

protected:
    // Returns false if the player sees it already.
    bool Show(const TollgroveGoodsList& goods, GoodsPrize location);

    Ref<SceneObject> m_container;
    Ref<SceneObject> m_goodsContainer;
    Ref<ui::Button> m_collectBtn;
    Ref<motion::Animator> m_anim;
};

class PickerTierCollectionView final : public PickerCollectionView, public ITierCollector {
    COMPONENT(PickerTierCollectionView)

public:
    Task<> CollectionRoutine(PickerPrize prize) override { return CollectAndClose(prize); }

private:
    void OnModelSet() override;
    void UpdateView();
};

// The prize for the last tier of the plan. It stands under glass until then.
class PickerPlanPrizeView final : public PickerCollectionView, public IPlanCollector {
    COMPONENT(PickerPlanPrizeView)

public:
    Task<> CollectionRoutine(PickerPrize prize) override { return CollectAndClose(prize); }

private:
    void OnModelSet() override;
    void UpdateView();
    void ShowUnderGlass();
    void ShowCollectionScreen();

    Ref<motion::Animator> m_glass; // the small one, beside the boxes
    Ref<motion::Animator> m_treasure;
};

}
