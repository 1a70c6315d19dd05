#include "rummy/widgets/NewTooltipView.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(NewTooltipView, livetime, waitLimit, endtime, TupToContinue)

void NewTooltipView::SetPrefabMode()
{
    m_isPrefab = true;
    animator = Get<motion::Animator>();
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

Routine NewTooltipView::HideAfterLifeTime()
{
    co_await Seconds(livetime);
    Hide();
}

Routine NewTooltipView::PlayStart()
{
    animator->SetSpeed(1);
    co_await RealSeconds(waitLimit);
    animator->SetSpeed(0);
    if (livetime <= 0)
        co_return;
    co_await RealSeconds(livetime);
    Hide();
}

void NewTooltipView::ExecutableShow()
{
    Object()->SetActive(true);
    if (animator)
        animator->SetSpeed(0);
    subroutine = ShowLater();
}

Routine NewTooltipView::ShowLater()
{
    co_await RealSeconds(1);
    Show();
}

void NewTooltipView::StopExecutionIfNeed(const std::function<void()>& action)
{
    if (!subroutine)
        return;
    subroutine.reset();
    if (action)
        action();
}

void NewTooltipView::TupToContinue()
{
    StopAllRoutines();
    if (isShow && m_isPrefab)
        animator->Play(animator->States().front(), 0, waitLimit);
    Hide();
}

void NewTooltipView::Hide()
{
    // A second tap is ignored, and so is a tap on a hint that has no way to hide.
    if (!isShow || (!m_isPrefab && HideActionDelegate.IsEmpty()))
        return;
    isShow = false;
    if (m_isPrefab)
        PlayEnd();
    else
        HideActionDelegate.Raise(WhileAlive(this, [this] { Leave(); }));
}

Routine NewTooltipView::PlayEnd()
{
    animator->SetSpeed(1);
    co_await RealSeconds(endtime);
    Object()->SetActive(false);
    Leave();
}

void NewTooltipView::Leave()
{
    NextStepExecute.Raise();
    Destroer.Raise(Object());
}

}
