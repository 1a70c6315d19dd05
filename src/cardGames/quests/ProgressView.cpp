/*
 * Drives a bar in two ways. ProgressAnimation runs a routine that raises the fill frame by frame
 * from the value last saved on the device, while IncreaseProgress hands a timed fill to the motion
 * library. Both clamp their shares to 0 to 1, and the optional parts are skipped when they are
 * absent.
 */
#include "cardGames/quests/ProgressView.h"

#include "cardGames/quests/QuestSounds.h"
#include "common/base/FindDeepChild.h"
#include "common/services/StateController.h"
#include "foundation/Wording.h"

namespace cardGames::quests {

REGISTER_COMPONENT(ProgressView)

namespace {

constexpr double pauseBeforeFill = 0.6;
constexpr float fillPerFrame = 0.02F;

void Show(const Ref<SceneObject>& node, bool isShown)
{
    if (node)
        node->SetActive(isShown);
}

float Share(int64_t part, int64_t whole)
{
    // An empty whole gives 0 instead of a division by zero.
    return whole > 0 ? std::clamp(float(part) / float(whole), 0.0F, 1.0F) : 0;
}

}

// Measures from the start of the level: start 100, target 150 and total 300 give 50 / 200 = 0.25.
float ProgressView::ProgressData::Fill() const
{
    const bool isFull = totalValue > 0 && targetValue >= totalValue; // The highest level may have no length.
    return isFull ? 1 : Share(targetValue - startValue, totalValue - startValue);
}

void ProgressView::OnCreated()
{
    m_progressText = FindDeep<ui::LabelBase>(Object(), "ProgressText");
    m_progressBarImage = FindDeep<ui::Image>(Object(), "ProgressBarFill");
    m_currentStage = FindDeepChild(Object(), "CurrentStage");
    m_inactive = FindDeepChild(Object(), "Inactive");
    m_fillingSFX = FindDeepChild(Object(), "FillFX");
}

void ProgressView::SetFill(float fill)
{
    m_fill = std::clamp(fill, 0.0F, 1.0F);
    if (m_progressBarImage)
        m_progressBarImage->SetFill(m_fill);
}

void ProgressView::SetPercent(float fill)
{
    SetFill(fill);
    if (m_progressText)
        m_progressText->SetText(wording::Share(fill));
}

void ProgressView::ProgressAnimation(const ProgressData& data, std::function<void()> done)
{
    m_progressBarRoutine = StartProgressAnimation(data, std::move(done));
}

// The data is taken by value because the routine outlives the caller's temporary.
Routine ProgressView::StartProgressAnimation(ProgressData data, std::function<void()> done)
{
    const std::string shownFill = StateController::Instance()->OfPlayer(
        Format("QuestLastFill_{0}_{1}", data.startValue, data.targetValue));
    const float fill = data.Fill();
    // The saved fill is capped at the present one, so the bar never starts beyond its goal. The
    // key leaves out the total, so the same points may now mean a smaller share.
    SetPercent(std::min(fill, engine::data::Preferences::Instance().Float(shownFill)));
    co_await RealSeconds(pauseBeforeFill);
    ShowCurrentStage(true);
    // The step is per frame, not per second: an empty bar needs about 50 frames to fill.
    for (float shown = m_fill; shown < fill; shown += fillPerFrame) {
        SetPercent(shown);
        co_await NextFrame();
    }
    // The loop stops short of the goal, so the exact value is set here. It is saved only now, and
    // an interrupted fill therefore plays again.
    SetPercent(fill);
    engine::data::Preferences::Instance().Set(shownFill, fill);
    StopFillingSFX();
    Show(m_currentStage, false);
    if (done)
        done();
}

// Shares count from zero here, not from the start of a level. The time is that of a whole bar: 30
// to 60 of 100 with 2 seconds takes 0.6 seconds. Capping the start at the target keeps the
// duration from being negative.
void ProgressView::IncreaseProgress(int64_t start, int64_t target, int64_t total, double animTime,
                                    std::function<void()> animDone)
{
    target = std::min(target, total);
    const float from = Share(std::min(start, target), total);
    const float to = Share(target, total);
    SetFill(from);
    if (m_progressText)
        m_progressText->SetText(wording::Progress(target, total));
    QuestSounds::momentumBar(to >= 1);
    motion::Fill(m_progressBarImage, to, double(to - from) * animTime)
        .Ease(motion::Ease::Linear)
        .Then(this, std::move(animDone));
}

void ProgressView::ShowCurrentStage(bool show)
{
    Show(m_inactive, !show);
    Show(m_currentStage, show);
    Show(m_fillingSFX, true);
}

void ProgressView::StopFillingSFX()
{
    Show(m_fillingSFX, false);
}

void ProgressView::ResetProgressBar()
{
    // Stopped first, or the routine would overwrite the emptied bar.
    m_progressBarRoutine.Stop();
    Show(m_currentStage, false);
    SetFill(0);
    StopFillingSFX();
}

}
