#pragma once

#include "cardGames/popups/OverlayBase.h"
#include "engine/ui/Receivers.h"

namespace rummy {

class Spotlight;

// Explains the first decision of a round, in the player's third gin game. It lets the player pass or take
// the open card, and goes away with either.
class PassTutorialOverlay final : public OverlayBase,
                                  public ui::PressReceiver,
                                  public ui::ReleaseReceiver,
                                  public ui::DragReceiver {
    COMPONENT(PassTutorialOverlay)

public:
    using Pointer = ui::PointerEventPointer;

    // Opens the overlay, or brings back the one that was hidden in the background.
    static void Present();

    void Show(OverlaysManager* manager, OverlayClosedDelegate closed) override;
    void Close() override;
    void AnimateMaskIn();
    void HideOnGoingToBackground();

    bool WantsDrag(const ui::PointerEvent& event) const override;
    void OnPointerDown(const Pointer& event) override;
    void OnPointerUp(const Pointer& event) override;
    void OnBeginDrag(const Pointer& event) override;
    void OnDrag(const Pointer& event) override;
    void OnEndDrag(const Pointer& event) override;

protected:
    void OnFrame() override;

private:
    motion::TweenPlan FadeOut();

    float m_fadeTime = 0.15F;
    Ref<Spotlight> m_spotlight;
    Ref<SceneObject> m_popup; // the bubble
    bool m_isInBackground = false;
    bool m_isShown = false;
    bool m_isClosing = false;
};

}
