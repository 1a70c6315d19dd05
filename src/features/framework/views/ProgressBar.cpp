/*
 * Turns a progress from 0 to 1 into the position of a fill, set at once or reached by a tween.
 * BaseProgressUpdater keeps the last progress it was given, so that an animated update moves the
 * bar and counts the number from the old values to the new ones in the same time.
 */
#include "features/framework/views/ProgressBar.h"

#include "features/framework/util/TollgroveLogger.h"
#include "foundation/Wording.h"

namespace features::framework {

REGISTER_COMPONENT(ProgressBar, m_progressBar, m_txtField, m_minPosValue, m_maxPosValue, m_rightToLeft,
                   m_vertical, m_reverseProgress)

Vector3 ProgressBar::CalculateDest(float value) const
{
    // A value out of range is logged but still shown, as the nearest end of the bar.
    if (value < 0 || value > 1)
        TollgroveLogger::ErrorFormat("progress value is out of bounds 0 - 1 :{0}", value);
    const float part = std::clamp(value, 0.0F, 1.0F);
    const float length = m_vertical ? m_progressBar->Height() : m_progressBar->Width();
    // By default the fill is shifted by its own length: one 200 wide is empty at -200, or at 200
    // from right to left.
    const float empty = m_minPosValue.value_or(m_rightToLeft ? length : -length);
    // Between -200 and 0, a value of 0.25 gives -150, or -50 if reversed.
    const float place = std::lerp(empty, m_maxPosValue, m_reverseProgress ? 1 - part : part);
    Vector3 position = m_progressBar->LocalPosition();
    (m_vertical ? position.y : position.x) = place;
    return position;
}

void ProgressBar::SetValue(float value)
{
    // A tween that is still running would carry the fill away from this value.
    motion::StopAllOf(m_progressBar.Get());
    m_progressBar->SetLocalPosition(CalculateDest(value));
}

motion::Tween ProgressBar::SetValueAnimated(float value, double duration, std::optional<float> from)
{
    if (from)
        SetValue(*from);
    return motion::Move(m_progressBar, CalculateDest(value), duration);
}

void ProgressBar::SetText(const std::string& text)
{
    m_txtField->SetText(text);
}

REGISTER_RECORD(BaseProgressUpdater, m_progressBar, m_amountText, m_fillDuration)

void BaseProgressUpdater::UpdateProgress(bool animate, const Progress& progress)
{
    // The first update starts from zeros.
    const Progress before = std::exchange(m_previous, progress);
    if (m_progressBar && animate)
        m_progressBar->SetValueAnimated(progress.progression, m_fillDuration, before.progression);
    else if (m_progressBar)
        m_progressBar->SetValue(progress.progression);

    if (!m_amountText)
        return;
    motion::StopAllOf(m_amountText.Get()); // it may still be counting
    if (progress.cap == 0)
        m_amountText->SetText("Free");
    else if (animate)
        TollgroveBaseFeature::CountNumbers(m_amountText, before.balance, progress.balance, m_fillDuration, {},
                                           Format("/{0}", progress.cap));
    else
        m_amountText->SetText(wording::Progress(progress.balance, progress.cap));
}

}
