#include "common/startup/LoaderProgressBar.h"

#include "engine/scene/Members.h"
#include "engine/ui/LabelBase.h"
#include "foundation/Wording.h"

namespace common {

REGISTER_COMPONENT(LoaderProgressBar, m_progress_image, PercentText)

void LoaderProgressBar::OnCreated()
{
    m_width = Object()->Width();
    UpdateImmediate(0);
    SetPercentText(0);
}

void LoaderProgressBar::UpdateImmediate(float val)
{
    m_cur_val = val;
    m_progress_image->SetWidth(ValueToPercent(val));
}

void LoaderProgressBar::UpdateWithAnim(float val)
{
    m_cur_val = std::max(m_cur_val, val);
}

void LoaderProgressBar::OnFrame()
{
    float width = m_progress_image->Width();
    if (width < ValueToPercent(m_cur_val))
        m_progress_image->SetWidth(++width);
    SetPercentText(width / m_width);
    // A handler may destroy the bar.
    if (width >= m_width && !std::exchange(m_done, true))
        OnLoaderDone.Raise();
}

void LoaderProgressBar::SetPercentText(float value)
{
    PercentText->SetText(wording::Percent(std::min(int(value * 100), 100)));
}

}
