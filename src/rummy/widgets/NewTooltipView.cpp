/*
 * Runs a hint from its delayed or direct show to its end. Show either raises the given show action
 * or starts the template's clip, and a lifetime above zero leads on to Hide. Whichever way it was
 * shown, the end passes through Leave, which announces the next step and then has the object
 * destroyed.
 */
#include "rummy/widgets/NewTooltipView.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Members.h"

namespace rummy {

REGISTER_COMPONENT(NewTooltipView, lifetime, waitLimit, endtime, OnContinue)

void NewTooltipView::SetPrefabMode()
{
    m_isPrefab = true;
    m_animator = Get<motion::Animator>();
    Object()->SetActive(false);
}

void NewTooltipView::Show()
{
    m_isShow = true;
    if (m_isPrefab) {
        Object()->SetActive(true);
        PlayStart();
    } else {
        ShowActionDelegate.Raise();
        if (lifetime > 0)
            HideAfterLifeTime();
    }
}

Routine NewTooltipView::HideAfterLifeTime()
{
    co_await Seconds(lifetime);
    Hide();
}

Routine NewTooltipView::PlayStart()
{
    m_animator->SetSpeed(1);
    co_await RealSeconds(waitLimit);
    m_animator->SetSpeed(0);
    if (lifetime <= 0)
        co_return;
    // Counted from the hold: with waitLimit 0.5, lifetime 3 and endtime 0.4, Hide comes 3.5
    // seconds after Show, and Leave at 3.9.
    co_await RealSeconds(lifetime);
    Hide();
}

void NewTooltipView::ExecutableShow()
{
    Object()->SetActive(true);
    if (m_animator)
        m_animator->SetSpeed(0);
    m_subroutine = ShowLater();
}

Routine NewTooltipView::ShowLater()
{
    co_await RealSeconds(1);
    Show();
}

void NewTooltipView::StopExecutionIfNeed(const std::function<void()>& action)
{
    if (!m_subroutine)
        return;
    m_subroutine.reset();
    if (action)
        action();
}

void NewTooltipView::OnContinue()
{
    StopAllRoutines();
    // Skips to the moment at which the clip is otherwise held, so an early tap goes straight to
    // the closing part that PlayEnd lets run.
    if (m_isShow && m_isPrefab)
        m_animator->Play(m_animator->States().front(), 0, waitLimit);
    Hide();
}

void NewTooltipView::Hide()
{
    // A second tap is ignored, and so is a tap on a hint that has no way to hide.
    if (!m_isShow || (!m_isPrefab && HideActionDelegate.IsEmpty()))
        return;
    m_isShow = false;
    if (m_isPrefab)
        PlayEnd();
    else
        HideActionDelegate.Raise(WhileAlive(this, [this] { Leave(); }));
}

Routine NewTooltipView::PlayEnd()
{
    m_animator->SetSpeed(1);
    co_await RealSeconds(endtime);
    Object()->SetActive(false);
    Leave();
}

void NewTooltipView::Leave()
{
    NextStepExecute.Raise();
    Destroyer.Raise(Object());
}

}
