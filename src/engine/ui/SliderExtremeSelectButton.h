#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"

namespace engine::ui {

// A button at one end of a slider, such as the loudspeaker icons beside a volume. It moves the slider to that
// end, and looks selected while the slider is there.
class SliderExtremeSelectButton final : public Button {
    COMPONENT(SliderExtremeSelectButton)

public:
    enum class Extreme { Min, Max };

    bool InExtreme() const { return m_inExtreme; }
    void IndicateExtreme();
    void OnValueChanged(float value);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnClicked() override;

private:
    render::SpritePointer m_selectedSprite;
    render::SpritePointer m_selectedSpriteInnerOn;
    render::SpritePointer m_selectedSpriteInnerOff;
    render::SpritePointer m_normalSprite;
    Ref<Image> m_targetInnerImage;
    Ref<Slider> m_targetSlider;
    Extreme m_extreme = Extreme::Min;
    bool m_inExtreme = false;
};
ENUM_NAMES(SliderExtremeSelectButton::Extreme, Min, Max)

}
