#include "features/framework/views/IUIFade.h"

namespace features::framework {

REGISTER_COMPONENT(IUIFadeView, m_fadeGroups, m_defaultFadeOutTime, m_defaultFadeInTime)

Task<> IUIFadeView::FadeOut(std::vector<Exception> exceptions, std::optional<double> duration)
{
    for (const Exception& exception : exceptions)
        Lift(exception);
    for (const auto& group : m_fadeGroups)
        group->SetTakesInput(false);
    co_await FadeTo(0, duration.value_or(m_defaultFadeOutTime));
}

Task<> IUIFadeView::FadeIn(std::optional<double> duration)
{
    const bool isIn = co_await FadeTo(1, duration.value_or(m_defaultFadeInTime));
    if (!isIn)
        co_return;
    for (const auto& group : m_fadeGroups)
        group->SetTakesInput(true);
    ReleaseExceptions();
}

void IUIFadeView::Lift(const Exception& exception)
{
    if (!exception.object)
        return;
    auto group = exception.object->Get<ui::CanvasGroup>();
    const bool isNew = !group;
    if (isNew)
        group = exception.object->Add<ui::CanvasGroup>();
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

Task<bool> IUIFadeView::FadeTo(float alpha, double duration)
{
    const int fade = ++m_fades;
    for (const auto& group : m_fadeGroups)
        motion::Fade(group, alpha, duration).Ease(motion::Ease::Linear);
    const auto isReplaced = [&] { return m_fades != fade; };
    co_await engine::Until(isReplaced, duration);
    co_return !isReplaced();
}

}
