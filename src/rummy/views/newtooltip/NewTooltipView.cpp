/*
 * Takes a hint from Show to Leave in one of two ways. A hint made from a template plays its clip,
 * holds it and plays it on when hidden; any other raises events and leaves the movement to their
 * receivers. Hide acts only while isShow is set, so a timer and a tap may both ask for it. Leave
 * raises NextStepExecute before Destroer, because the object may be gone after that.
 */
#include "rummy/views/newtooltip/NewTooltipView.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Members.h"

namespace rummy::views::newtooltip {

REGISTER_COMPONENT(NewTooltipView)

void NewTooltipView::Describe(engine::Members<NewTooltipView>& members)
{
    members.Field("livetime", &NewTooltipView::livetime)
        .Field("waitLimit", &NewTooltipView::waitLimit)
        .Field("endtime", &NewTooltipView::endtime)
        .Operation("TupToContinue", &NewTooltipView::TupToContinue);
}

// Has to come before Show for a template's hint, since PlayStart uses the animator found here
// without checking it.
void NewTooltipView::SetPrefabMode()
{
    m_isPrefab = true;
    animator = Get<engine::motion::Animator>();
    Object()->SetActive(false);
}

void NewTooltipView::Show()
{
    isShow = true;
    if (m_isPrefab) {
        Object()->SetActive(true);
        PlayStart();
    } else {
        ShowActionDelegate.Raise();
        if (livetime > 0)
            HideAfterLifeTime();
    }
}

engine::Routine NewTooltipView::HideAfterLifeTime()
{
    co_await engine::Seconds(livetime);
    Hide();
}

// The lifetime counts from the moment the clip is held: with a waitLimit of 1 and a livetime of 3,
// the hint hides after 4 seconds.
engine::Routine NewTooltipView::PlayStart()
{
    animator->SetSpeed(1);
    co_await engine::RealSeconds(waitLimit);
    animator->SetSpeed(0);
    if (livetime <= 0)
        co_return;
    co_await engine::RealSeconds(livetime);
    Hide();
}

void NewTooltipView::ExecutableShow()
{
    Object()->SetActive(true);
    if (animator)
        animator->SetSpeed(0);
    subroutine = ShowLater();
}

engine::Routine NewTooltipView::ShowLater()
{
    co_await engine::RealSeconds(1);
    Show();
}

void NewTooltipView::StopExecutionIfNeed(const std::function<void()>& action)
{
    // With no delayed show to take back, the action isn't run either.
    if (!subroutine)
        return;
    subroutine->Stop();
    subroutine.reset();
    if (action)
        action();
}

void NewTooltipView::TupToContinue()
{
    // Ends a PlayStart that is still waiting, which would otherwise set the speed to 0 while the
    // end of the clip plays.
    StopAllRoutines();
    if (isShow && m_isPrefab)
        animator->Play(animator->States().front(), 0, waitLimit);
    Hide();
}

void NewTooltipView::Hide()
{
    // A second tap changes nothing, and neither does one on a hint that knows no way to go.
    if (!isShow || (!m_isPrefab && HideActionDelegate.IsEmpty()))
        return;
    isShow = false;
    if (m_isPrefab)
        PlayEnd();
    else
        HideActionDelegate.Raise(engine::WhileAlive(this, [this] { Leave(); }));
}

engine::Routine NewTooltipView::PlayEnd()
{
    animator->SetSpeed(1);
    co_await engine::RealSeconds(endtime);
    Object()->SetActive(false);
    Leave();
}

void NewTooltipView::Leave()
{
    NextStepExecute.Raise();
    Destroer.Raise(Object());
}

}
