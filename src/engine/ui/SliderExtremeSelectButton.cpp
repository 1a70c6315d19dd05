#include "engine/ui/SliderExtremeSelectButton.h"

#include "engine/core/Console.h"
#include "engine/scene/Members.h"
#include "engine/ui/Image.h"

namespace engine::ui {

REGISTER_COMPONENT(SliderExtremeSelectButton, selectedSprite, selectedSpriteInnerOn, selectedSpriteInnerOff,
                   targetInnerImage, targetSlider, extreme)

void SliderExtremeSelectButton::OnCreated()
{
    normalSprite = TargetImage()->Sprite();
    if (targetSlider)
        return;
    console::Error("No accompanied slider assigned for " + Object()->Name() + ". Turning off.");
    SetEnabled(false);
}

void SliderExtremeSelectButton::OnEnabled()
{
    Button::OnEnabled();
    if (!targetSlider)
        return;
    targetSlider->OnValueChanged.Add(this, &SliderExtremeSelectButton::OnValueChanged);
    OnValueChanged(targetSlider->Value());
}

void SliderExtremeSelectButton::OnDisabled()
{
    Button::OnDisabled();
    if (targetSlider)
        targetSlider->OnValueChanged.Remove(this, &SliderExtremeSelectButton::OnValueChanged);
}

void SliderExtremeSelectButton::OnValueChanged(float value)
{
    if (targetInnerImage)
        targetInnerImage->SetSprite(value == 0 ? selectedSpriteInnerOff : selectedSpriteInnerOn);
    if (value == (extreme == Extreme::Min ? targetSlider->Minimum() : targetSlider->Maximum()))
        IndicateExtreme();
    else if (std::exchange(m_inExtreme, false))
        TargetImage()->SetSprite(normalSprite);
}

void SliderExtremeSelectButton::OnClicked()
{
    IndicateExtreme();
}

void SliderExtremeSelectButton::IndicateExtreme()
{
    TargetImage()->SetSprite(selectedSprite);
    m_inExtreme = true;
    targetSlider->SetValue(extreme == Extreme::Min ? targetSlider->Minimum() : targetSlider->Maximum());
}

}
