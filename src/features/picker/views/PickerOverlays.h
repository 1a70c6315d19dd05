#pragma once

#include "features/picker/views/PickerPart.h"

namespace features::picker {

// Tells a player without pickers how to get more.
class PickerInsufficientPicksView final : public PickerPart {
    COMPONENT(PickerInsufficientPicksView)

private:
    void OnModelSet() override;
    Task<> UpdateAfter(double seconds);
    void UpdateView();
    void Buy();

    Ref<SceneObject> m_container;
    Ref<ui::Button> m_exitButton;
    Ref<ui::Button> m_buyButton;
};

// The adder ends the visit. The player keeps what was in its box.
class PickerDisqualifiedView final : public PickerPart {
    COMPONENT(PickerDisqualifiedView)

private:
    void OnModelSet() override;
    void Show(const PickerPrize& prize);
    Task<> Collect();

    Ref<SceneObject> m_container;
    Ref<SceneObject> m_goodsContainer;
    Ref<SceneObject> m_noGoods; // says that there were none
    Ref<ui::Button> m_collectBtn;
    PickerPrize m_prize;
};

}
