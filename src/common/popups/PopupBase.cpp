/*
 * Takes a popup through its life: Show starts the opening animation, Close the exit animation, and
 * the end of that one runs closeDelegate and then reports to the manager, which discards or parks
 * the popup. By default the close button and the back key both go through HideThis to the
 * manager's HidePopup, which calls Close. A parked popup can be shown again, so Show and the
 * manager's ComeToFront together undo what Close and Park have left behind. Popups of a scene use
 * a shorter path that ends in DeactivatePopup.
 */
#include "common/popups/PopupBase.h"

#include "common/base/FindDeepChild.h"
#include "common/popups/PopupManager.h"
#include "common/services/AndroidBackButtonListener.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Emitter.h"

namespace common {

REGISTER_COMPONENT(PopupBase, playIntroAnim, OnClose, PlayShowAnimationForHiddenPopup,
                   PlayCloseAnimationWithoutCloseDelegate)

void PopupBase::OnCreated()
{
    m_canvasGroup = Get<ui::CanvasGroup>();
}

void PopupBase::OnFirstFrame()
{
    if (!m_canvasGroup)
        m_canvasGroup = Get<ui::CanvasGroup>();
    const auto close = FindDeepChild(Object(), "CloseButton");
    if (const auto button = close ? close->Get<ui::Button>() : nullptr)
        button->OnClick.Add(this, &PopupBase::OnClose);
}

void PopupBase::OnDisabled()
{
    ListenToBackButton(false);
}

void PopupBase::ListenToBackButton(bool listen)
{
    const auto listener = AndroidBackButtonListener::Instance();
    if (!listener)
        return;
    // Removing first keeps a popup that is shown twice from hearing one key press twice.
    listener->BackButtonClicked.Remove(this, &PopupBase::PassBackKey);
    if (listen)
        listener->BackButtonClicked.Add(this, &PopupBase::PassBackKey);
}

void PopupBase::PassBackKey()
{
    // A popup that waits in sight behind another one still listens, so its place has to be checked
    // at each key press.
    if (IsInFront())
        OnBack();
}

void PopupBase::Show(PopupManager* manager)
{
    StopAnimations();
    m_isClosing = false;
    Object()->SetLocalScale(1);
    ListenToBackButton(true);
    m_manager = manager;
    Object()->SetActive(true);
    if (playIntroAnim) {
        PlayOpenAnimation();
    } else {
        UpdatePopupAlpha(1);
        OnEnterAnimDone();
    }
}

void PopupBase::SetPopupManager(PopupManager* manager)
{
    m_manager = manager;
}

void PopupBase::UpdatePopupAlpha(float value)
{
    if (m_canvasGroup)
        m_canvasGroup->SetAlpha(value);
}

void PopupBase::StopAnimations()
{
    for (motion::Tween& animation : m_animations)
        animation.Stop();
    m_animations.clear();
}

void PopupBase::PlayOpenAnimation()
{
    UpdatePopupAlpha(0);
    Object()->SetLocalScale({0, 0, 1});
    m_animations = {
        motion::Scale(Object(), 1, "popup-in").Delay(0.05).Then(this, &PopupBase::OnEnterAnimDone)};
    if (m_canvasGroup)
        m_animations.push_back(motion::Fade(m_canvasGroup, 1, 0.3).Delay(0.1));
}

void PopupBase::OnEnterAnimDone()
{
    // The lists are emptied as they are read, so what Close switched off is switched on once only.
    // Entries destroyed in the meantime are skipped.
    for (const auto& emitter : std::exchange(m_particleList, {}))
        if (emitter)
            emitter->Object()->SetActive(true);
    for (const auto& animator : std::exchange(m_animatorsList, {}))
        if (animator)
            animator->SetEnabled(true);
}

void PopupBase::HideAllParticles()
{
    // Only animators that were enabled are recorded, so one that was off before stays off when the
    // popup returns.
    for (const auto& animator : Object()->GetAllBelow<motion::Animator>()) {
        if (!animator->IsEnabled())
            continue;
        animator->SetEnabled(false);
        m_animatorsList.push_back(animator);
    }
    for (const auto& emitter : Object()->GetAllBelow<ui::Emitter>()) {
        emitter->Object()->SetActive(false);
        m_particleList.push_back(emitter);
    }
}

void PopupBase::Close()
{
    if (m_isClosing)
        return;
    m_isClosing = true;
    // The second click of a double click would ask for the next popup once more.
    if (m_canvasGroup)
        m_canvasGroup->SetTakesInput(false);
    StopAnimations();
    HideAllParticles();
    ListenToBackButton(false);
    PlayCloseAnimation();
}

void PopupBase::PlayCloseAnimation()
{
    SlideOut(&PopupBase::OnExitAnimDone);
}

void PopupBase::SlideOut(void (PopupBase::*whenDone)())
{
    m_animations = {motion::Move(Object(), {0, -10, 0}, "popup-out").Relative().Then(this, whenDone)};
    if (m_canvasGroup)
        m_animations.push_back(motion::Fade(m_canvasGroup, 0, "popup-out"));
}

void PopupBase::OnExitAnimDone()
{
    // The queue continues even if the caller's callback throws.
    if (const auto closed = closeDelegate)
        engine::Guarded(&typeid(*this), "close delegate", closed);
    if (m_manager)
        m_manager->OnPopupClosed(this);
}

void PopupBase::OnBack()
{
    OnClose();
}

bool PopupBase::IsInFront() const
{
    return !m_manager || m_manager->GetOpenPopup() == this;
}

void PopupBase::HideThis()
{
    if (!m_manager || !IsInFront())
        return;
    // Closed from within, the popup counts as read, and the manager's Discard destroys it instead
    // of making it news.
    mustBeRead = false;
    m_manager->HidePopup();
}

Routine PopupBase::HideWhenInFront()
{
    // The popup may not be shown yet: a cached download completes while its popup is still being filled.
    const auto mayClose = [this] { return m_manager && IsInFront() && !m_isClosing; };
    co_await Until(mayClose);
    HideThis();
}

void PopupBase::DrawAt(int sortingOrder)
{
    if (const auto canvas = Get<ui::Canvas>()) {
        canvas->SetOverrides(true);
        canvas->SetOrder(sortingOrder);
    }
}

void PopupBase::Park()
{
    // The object stays active, so OnDisabled doesn't run and the back key has to be given up here.
    StopAnimations();
    ListenToBackButton(false);
    UpdatePopupAlpha(0);
    Object()->SetLocalPosition({0, 10000, 0});
}

void PopupBase::PlayShowAnimationForHiddenPopup()
{
    Object()->SetActive(true);
    PlayOpenAnimation();
}

void PopupBase::PlayCloseAnimationWithoutCloseDelegate()
{
    StopAnimations();
    HideAllParticles();
    // The slide ends in DeactivatePopup instead of OnExitAnimDone, so neither closeDelegate nor
    // the manager is called.
    SlideOut(&PopupBase::DeactivatePopup);
}

void PopupBase::DeactivatePopup()
{
    Object()->SetActive(false);
    // Undoes the slide's relative move, or each closing would leave the popup 10 lower.
    Object()->SetLocalPosition({});
    OnDeactivatePopupAction();
}

}
