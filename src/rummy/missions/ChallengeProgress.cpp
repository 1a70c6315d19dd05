/*
 * Shows a challenge's progress as a bar and a text, either at once or as a fill that runs over
 * several frames. Show sets both directly, while SetFillAndText and Fill start the routine Run,
 * which raises the bar by elapsed time. A new Show or Fill ends the fill before it, so one routine
 * at a time writes to the bar.
 */
#include "rummy/missions/ChallengeProgress.h"

#include "cardGames/missions/MissionStoredValues.h"
#include "engine/ui/Slider.h"
#include "foundation/Wording.h"

namespace rummy {

REGISTER_COMPONENT(ChallengeProgress, m_bar, m_text)

namespace {

constexpr double usualSpeed = 1; // so that the player who glances at a bar sees where it stands

// Gives the filled share of the bar: 2 of 5 is 0.4, and 7 of 5 is capped at 1. A target of zero or
// less counts as full, which also avoids the division by zero.
float Part(int64_t progress, int64_t target)
{
    return target > 0 ? float(std::min(progress, target)) / float(target) : 1;
}

}

void ChallengeProgress::Show(int64_t progress, int64_t target)
{
    // A fill that went on running would overwrite these values in the next frame.
    m_fill.Stop();
    SetBar(Part(progress, target));
    SetText(progress, target);
}

void ChallengeProgress::SetBar(float part)
{
    if (m_bar)
        m_bar->SetSilently(part);
}

void ChallengeProgress::SetText(int64_t progress, int64_t target)
{
    // The strip at the table has room for two such numbers.
    m_text->SetText(wording::ShortAmount(std::min(progress, target)) + "/" + wording::ShortAmount(target));
}

void ChallengeProgress::SetFillAndText(const Mission& mission, const Challenge& challenge)
{
    const int64_t target = challenge.TotalProgress();
    const std::string id = mission.missionId;
    const int order = challenge.order;
    const int progress = challenge.progress;
    // The new progress is stored when the fill has ended, so a fill that is stopped halfway starts
    // again from the old value next time.
    Fill(MissionStoredValues::GetShownProgress(id, order), progress, target, usualSpeed,
         {this, [=] { MissionStoredValues::SetShownProgress(id, order, progress); }});
}

void ChallengeProgress::Fill(int64_t from, int64_t to, int64_t target, double speed, Callback<> done)
{
    Show(from, target);
    m_fill = Run(from, to, target, speed, std::move(done));
}

Routine ChallengeProgress::Run(int64_t from, int64_t to, int64_t target, double speed, Callback<> done)
{
    const float end = Part(to, target);
    int64_t shown = from;
    // With nothing to gain the loop is skipped, and the final state is set without waiting for a
    // frame.
    for (float fill = Part(from, target); fill < end;) {
        const double before = Clock::Now();
        co_await NextFrame();
        fill += float((Clock::Now() - before) * speed);
        SetBar(std::min(fill, end));
        // The text changes when a further whole step is reached: with a target of 5, a fill of
        // 0.45 gives 2. The last number is left to the lines after the loop.
        if (const auto reached = int64_t(fill * float(target)); reached > shown && fill < end)
            SetText(shown = reached, target);
    }
    SetBar(end);
    SetText(to, target);
    done();
}

}
