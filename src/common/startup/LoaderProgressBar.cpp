/*
 * Draws progress as the width of an image, with a percentage. UpdateImmediate sets the width at
 * once, while UpdateWithAnim raises a target that OnFrame approaches.
 */
#include "common/startup/LoaderProgressBar.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"
#include "foundation/Wording.h"

namespace common {

REGISTER_COMPONENT(LoaderProgressBar, m_progressImage, m_percentText)

void LoaderProgressBar::OnCreated()
{
    // The width has to be read first, because ValueToPercent multiplies by it.
    m_width = Object()->Width();
    UpdateImmediate(0);
    SetPercentText(0);
}

void LoaderProgressBar::UpdateImmediate(float val)
{
    m_curVal = val;
    m_progressImage->SetWidth(ValueToPercent(val));
}

void LoaderProgressBar::UpdateWithAnim(float val)
{
    m_curVal = std::max(m_curVal, val);
}

void LoaderProgressBar::OnFrame()
{
    float width = m_progressImage->Width();
    // With a full width of 300 and a target of 0.5, a bar at 100 needs 50 frames to reach 150.
    if (width < ValueToPercent(m_curVal))
        m_progressImage->SetWidth(++width);
    SetPercentText(width / m_width);
    // A handler may destroy the bar.
    if (width >= m_width && !std::exchange(m_done, true))
        OnLoaderDone.Raise();
}

void LoaderProgressBar::SetPercentText(float value)
{
    m_percentText->SetText(wording::Share(value));
}

}
