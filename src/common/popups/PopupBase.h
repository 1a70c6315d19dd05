#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "foundation/Callback.h"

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

// The base of every popup. The popup manager creates it from its template, fills it and shows it. The popup
// then plays its opening animation, listens to the back key and, once it has closed, notifies its caller and
// the manager.
class PopupBase : public Component {
    COMPONENT(PopupBase)

public:
    // A class that sets this has large assets. Unused ones are released after the last popup has closed.
    static constexpr bool hasLargeAssets = false;

    // A popup that was kept is shown again in the same way.
    virtual void Show(PopupManager* manager);
    virtual void PlayOpenAnimation();
    virtual void OnBack(); // the back key, which only the popup in front hears
    virtual void OnEnterAnimDone();
    // Runs once for each time that the popup was shown.
    virtual void Close();
    virtual void HideAllParticles();
    virtual void PlayCloseAnimation();
    virtual void OnDeactivatePopupAction() {}
    virtual void OnExitAnimDone();
    // The child "CloseButton" and the back key end here.
    virtual void OnClose() { HideThis(); }

    virtual Vector3 GetPosition() const { return {}; }
    virtual float GetBGDarkness() const { return 0.8F; }
    virtual bool IsOverlayPopup() const { return false; }
    // A popup that its clip closes can't stay in sight behind another one, where the clip would end in vain.
    // It gives way, and is shown again afterwards.
    virtual bool MayStayVisible() const { return true; }

    bool IsClosing() const { return m_isClosing; }
    void SetPopupManager(PopupManager* manager);
    void UpdatePopupAlpha(float value);
    // Hides the popup and keeps input from it, until it is shown again.
    void Park();
    // Gives the popup its own screen-wide draw order.
    void DrawAt(int sortingOrder);

    // For popups that are part of a scene, and have neither a caller nor a manager.
    void PlayShowAnimationForHiddenPopup();
    void PlayCloseAnimationWithoutCloseDelegate();
    void DeactivatePopup();

    PopupClosedDelegate closeDelegate;
    bool playIntroAnim = true;
    // For what the player has paid for. If this popup is taken away before it has closed itself, it becomes
    // news.
    bool mustBeRead = false;
    int openedAt = 0; // in moments of Waiting

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnDisabled() override;

    // Returns whether this is the popup that takes input. Without a manager it always is.
    bool IsInFront() const;
    // Closes this popup if it is the open one, and never another.
    void HideThis();
    // The same for a popup that closes on its own. One that waits behind another popup closes when it returns
    // to the front.
    Routine HideWhenInFront();

    Ref<PopupManager> m_manager;
    Ref<ui::CanvasGroup> m_canvasGroup;

private:
    void ListenToBackButton(bool listen);
    void PassBackKey();
    void StopAnimations();
    void SlideOut(void (PopupBase::*whenDone)());

    // These are switched off while the popup closes.
    std::vector<Ref<ui::Emitter>> m_particleList;
    std::vector<Ref<motion::Animator>> m_animatorsList;
    std::vector<motion::Tween> m_animations;
    bool m_isClosing = false;
};

}
