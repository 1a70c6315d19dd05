#pragma once

#include "features/picker/views/PickerBoxView.h"

namespace features::picker {

// The boxes of one size, on their ledges. Its children are the places, in the order of the board. Of several
// groups, the one that fits the number of boxes is active.
class PickerBoxGroupView final : public PickerPart {
    COMPONENT(PickerBoxGroupView)

public:
    bool IsOn() const { return !m_boxes.empty(); }
    Task<> OnBoxBreakAsync(int index, PickerPrize content);

    Ref<SceneObject> Slot(int index) const { return m_slots.at(size_t(index)); }

private:
    void OnModelSet() override;
    void UpdateView();
    void MakeSlots(int count);

    Task<> RevealItem(TemplatePointer item, Vector3 position);
    Task<> DeliverGem(TollgroveGoodsList goods, Vector3 position);
    Task<> DeliverGoods(int index, PickerPrize content);
    void LowerSlot();

    int m_minThresholdBoxes = 1;
    bool m_makesSlots = false; // for any number of boxes, within the size of its object
    TemplatePointer m_box;
    // What a box can hold besides goods.
    TemplatePointer m_gem;
    TemplatePointer m_jackpot;
    TemplatePointer m_disqualify;
    TemplatePointer m_emptyItem;

    std::vector<Ref<SceneObject>> m_slots;
    std::vector<Ref<PickerBoxView>> m_boxes;
    int m_raised = 0; // places that are drawn above the others for a while
};

}
