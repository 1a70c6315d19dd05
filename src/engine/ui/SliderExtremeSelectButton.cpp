/*
 * Ties a button to one end of a slider in both directions: a click moves the slider there, and the
 * slider's value decides which sprites are shown. It listens from OnEnabled to OnDisabled, and
 * reads the value on enabling to catch up with changes in between.
 */
#include "engine/ui/SliderExtremeSelectButton.h"

#include "engine/core/Console.h"
#include "engine/scene/Members.h"
#include "engine/ui/Image.h"

namespace engine::ui {

REGISTER_COMPONENT(SliderExtremeSelectButton, m_selectedSprite, m_selectedSpriteInnerOn,
                   m_selectedSpriteInnerOff, m_targetInnerImage, m_targetSlider, m_extreme)

void SliderExtremeSelectButton::OnCreated()
{
    // Kept to be restored when the slider leaves this end.
    m_normalSprite = TargetImage()->Sprite();
    if (m_targetSlider)
        return;
    console::Error("No accompanied slider assigned for " + Object()->Name() + ". Turning off.");
    SetEnabled(false);
}

void SliderExtremeSelectButton::OnEnabled()
{
    Button::OnEnabled();
    if (!m_targetSlider)
        return;
    m_targetSlider->OnValueChanged.Add(this, &SliderExtremeSelectButton::OnValueChanged);
    OnValueChanged(m_targetSlider->Value());
}

void SliderExtremeSelectButton::OnDisabled()
{
    Button::OnDisabled();
    if (m_targetSlider)
        m_targetSlider->OnValueChanged.Remove(this, &SliderExtremeSelectButton::OnValueChanged);
}

void SliderExtremeSelectButton::OnValueChanged(float value)
{
    if (m_targetInnerImage)
        m_targetInnerImage->SetSprite(value == 0 ? m_selectedSpriteInnerOff : m_selectedSpriteInnerOn);
    if (value == (m_extreme == Extreme::Min ? m_targetSlider->Minimum() : m_targetSlider->Maximum()))
        IndicateExtreme();
    else if (std::exchange(m_inExtreme, false))
        TargetImage()->SetSprite(m_normalSprite);
}

void SliderExtremeSelectButton::OnClicked()
{
    IndicateExtreme();
}

void SliderExtremeSelectButton::IndicateExtreme()
{
    TargetImage()->SetSprite(m_selectedSprite);
    m_inExtreme = true;
    // A change raises OnValueChanged, which leads back here while this button listens. The second
    // call finds the value already set, so no further event follows.
    m_targetSlider->SetValue(m_extreme == Extreme::Min ? m_targetSlider->Minimum()
                                                       : m_targetSlider->Maximum());
}

}
