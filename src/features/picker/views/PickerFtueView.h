#pragma once

#include "engine/ui/DarkLayer.h"
#include "features/picker/views/PickerPart.h"

namespace features::picker {

// Guides a new player through the first box: what hammers and the cup are for, the blow, and the gems.
class PickerFtueView final : public PickerPart {
    COMPONENT(PickerFtueView)

private:
    void OnModelSet() override;
    Task<> Run();
    Task<> Explain(std::string step); // until the player goes on
    Task<> LetBreakBox();
    Task<> ExplainGems(int type); // at the tub that collects this type
    void End() { Object()->Destroy(); }

    Ref<motion::Animator> m_anim;
    Ref<ui::DarkLayer> m_dark;
    Ref<ui::Button> m_btnContinue;
    Ref<SceneObject> m_pressToBreak; // stands beside the box
    float m_initialDelay = 0.5F;
};

}
