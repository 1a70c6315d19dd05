#pragma once

#include "features/picker/views/PickerPart.h"

namespace features::picker {

// What rises out of a box for a moment, when it held no goods.
class PickerBoxItemViewAnimated final : public Component {
    COMPONENT(PickerBoxItemViewAnimated)

public:
    Task<> OnReveal(); // ends with the animation
};

// A box that the player can break.
class PickerBoxView final : public Component {
    COMPONENT(PickerBoxView)

public:
    void Init(const Ref<TollgrovePickerController>& controller, int index);

    // Ends when the content can be seen.
    Task<> Break();
    const Ref<SceneObject>& GoodsContainer() const { return m_goodsContainer; }

    void OnImpact(); // the clip calls it when the hammer hits

private:
    void OnClick();
    void OnInteractableChanged();

    Ref<ui::Button> m_btn;
    Ref<ui::Image> m_brokenBoxImage;
    Ref<SceneObject> m_goodsContainer;
    Ref<SceneObject> m_hammer;
    Ref<motion::Animator> m_anim;
    float m_boxBreakWaitDuration = 0.5F; // from the answer until the content can be seen

    Ref<TollgrovePickerController> m_controller;
    int m_index = 0;
};

}
