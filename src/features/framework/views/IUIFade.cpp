/*
 * Fades a set of canvas groups out and in while chosen objects stay visible. FadeOut starts the
 * fades and lifts the exceptions that are not groups themselves; FadeIn raises the groups again
 * and, if no newer fade came in between, gives them input and undoes the lifting. Both wait in
 * WaitForFade, where the counter m_fades tells an older task that it has been replaced.
 */
#include "features/framework/views/IUIFade.h"

namespace features::framework {

REGISTER_COMPONENT(IUIFadeView, m_fadeGroups, m_defaultFadeOutTime, m_defaultFadeInTime)

// A group that is an exception itself takes no part. An object within a group is lifted out of it.
Task<> IUIFadeView::FadeOut(std::vector<Exception> exceptions, std::optional<double> duration)
{
    const double seconds = duration.value_or(m_defaultFadeOutTime);
    for (const auto& group : m_fadeGroups) {
        const auto exception = std::ranges::find(exceptions, group->Object(), &Exception::object);
        const bool stays = exception != exceptions.end();
        // Input changes at once and not with the alpha, so a control that is still fading out can
        // no longer be pressed.
        group->SetTakesInput(stays && exception->takesInput);
        Fade(group, stays ? 1 : 0, seconds);
        // What is left in the list afterwards goes to Lift. The iterator is invalid from here on,
        // so its last use is above.
        if (stays)
            exceptions.erase(exception);
    }
    for (const Exception& exception : exceptions)
        Lift(exception);
    co_await WaitForFade(seconds);
}

Task<> IUIFadeView::FadeIn(std::optional<double> duration)
{
    const double seconds = duration.value_or(m_defaultFadeInTime);
    for (const auto& group : m_fadeGroups)
        Fade(group, 1, seconds);
    // A replaced fade leaves input and lifted objects alone, because the newer fade now decides
    // about them.
    const bool isIn = co_await WaitForFade(seconds);
    if (!isIn)
        co_return;
    for (const auto& group : m_fadeGroups)
        group->SetTakesInput(true);
    ReleaseExceptions();
}

void IUIFadeView::Fade(const Ref<ui::CanvasGroup>& group, float alpha, double seconds)
{
    motion::Fade(group, alpha, seconds).Ease(motion::Ease::Linear);
}

void IUIFadeView::Lift(const Exception& exception)
{
    if (!exception.object)
        return;
    auto group = exception.object->Get<ui::CanvasGroup>();
    const bool isNew = !group;
    if (isNew)
        group = exception.object->Add<ui::CanvasGroup>();
    // Only the first lift is recorded. A second FadeOut before a FadeIn finds the group already
    // lifted, and would otherwise save alpha 1 as its former state.
    if (std::ranges::find(m_exceptions, group, &Lifted::group) == m_exceptions.end())
        m_exceptions.push_back({group, isNew, group->Alpha(), group->TakesInput(), group->IgnoresParents()});
    group->SetIgnoresParents(true);
    group->SetAlpha(1);
    group->SetTakesInput(exception.takesInput);
}

void IUIFadeView::ReleaseExceptions()
{
    for (const Lifted& lifted : std::exchange(m_exceptions, {})) {
        if (!lifted.group)
            continue;
        if (lifted.wasAdded) {
            lifted.group->Destroy();
            continue;
        }
        lifted.group->SetAlpha(lifted.alpha);
        lifted.group->SetTakesInput(lifted.takesInput);
        lifted.group->SetIgnoresParents(lifted.ignoresParents);
    }
}

Task<bool> IUIFadeView::WaitForFade(double seconds)
{
    // If this is fade 3 and another call raises m_fades to 4, the wait ends early and the result
    // is false.
    const int fade = ++m_fades;
    const auto isReplaced = [&] { return m_fades != fade; };
    co_await engine::Until(isReplaced, seconds);
    co_return !isReplaced();
}

}
