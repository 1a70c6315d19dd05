#pragma once

#include "common/base/Callback.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

#include <functional>
#include <vector>

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class CanvasGroup;
class Emitter;
}
namespace common {

class PopupManager;

using PopupClosedDelegate = Callback<>;

// Base of every popup. The popup manager makes it from its template, fills it and shows it. The popup then
// plays its opening, listens to the back key and, once it has closed, notifies its caller and the manager.
class PopupBase : public Component {
    COMPONENT(PopupBase)

public:
    // A popup that was kept is shown again in the same way.
    virtual void Show(PopupManager* manager);
    virtual void PlayOpenAnimation();
    // The back key reaches every popup on the screen, those in the background included.
    virtual void OnBackButtonClicked();
    virtual void OnEnterAnimDone();
    // Once for each time that it was shown.
    virtual void Close();
    virtual void HideAllParticles();
    virtual void PlayCloseAnimation();
    virtual void onDisactivePopupAction() {}
    virtual void OnExitAnimDone();
    virtual void CloseButtonClicked() {} // of the child "CloseButton"

    virtual Vector3 GetPosition() const { return {}; }
    virtual float GetBGDarkness() const { return 0.8F; }
    virtual bool IsOverlayPopup() const { return false; }

    bool IsClosing() const { return m_isClosing; }
    void SetPopupManager(PopupManager* manager);
    void UpdatePopupAlpha(float value);
    // Out of the player's sight and reach, until it is shown again.
    void Park();
    // Over the whole screen, whatever stands there.
    void DrawAt(int sortingOrder);

    // For popups that stand in a scene: without caller and manager.
    void PlayShowAnimationForHiddenPopup();
    void PlayCloseAnimationWithoutCloseDelegate();
    void DisactivePopup();

    PopupClosedDelegate m_close_delegate;
    bool playIntroAnim = true;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnDisabled() override;

    // Whether the player deals with this one. Without a manager it always is.
    bool IsInFront() const;
    // Closes this popup if it is the open one, and never another.
    void HideThis();
    // The same when its time is over: one that waits behind another popup closes as soon as it is back.
    Routine HideWhenInFront();

    Ref<PopupManager> m_manager;
    Ref<ui::CanvasGroup> m_canvas_group;

private:
    void ListenToBackButton(bool listen);
    void StopAnimations();
    void SlideOut(void (PopupBase::*whenDone)());

    // What was switched off for the way out.
    std::vector<Ref<ui::Emitter>> ParticleList;
    std::vector<Ref<motion::Animator>> AnimatorsList;
    std::vector<motion::Tween> m_animations;
    bool m_isClosing = false;
};

}
