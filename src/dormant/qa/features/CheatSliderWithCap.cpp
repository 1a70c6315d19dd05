/*
 * Shows a slider's whole-number value in a caption, at creation and after each change.
 */
#include "dormant/qa/features/CheatSliderWithCap.h"

#include "engine/ui/Slider.h"
#include "qa/features/CheatViewCreator.h"

namespace qa {

REGISTER_COMPONENT(CheatSliderWithCap, m_setting, m_minValue, m_maxValue, m_caption)

void CheatSliderWithCap::OnCreated()
{
    const auto slider = Get<ui::Slider>();
    slider->SetRange(float(m_minValue), float(m_maxValue));
    // Subscribed after the range is set, so setting it doesn't call ShowValue through this
    // handler. The direct call below fills the caption before the tester moves anything.
    slider->OnValueChanged.Add(this, &CheatSliderWithCap::ShowValue);
    ShowValue();
}

int CheatSliderWithCap::Value() const
{
    // The cast drops the fraction, so 3.9 counts as 3.
    return int(Get<ui::Slider>()->Value());
}

void CheatSliderWithCap::ShowValue()
{
    m_caption->SetText(Format("{0} : {1}", CheatViewCreator::ConvertCamelCaseToWords(m_setting), Value()));
}

}
