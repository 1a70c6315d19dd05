#pragma once

#include "engine/ui/Receivers.h"

namespace features::framework {

enum class SwipeType { Horizontal, Vertical };
ENUM_NAMES(SwipeType, Horizontal, Vertical)

// Turns drags on its object, and on everything below it, into page changes.
class BaseFeatureSwipeArea : public Component, public ui::DragReceiver {
    COMPONENT(BaseFeatureSwipeArea)

public:
    void OnBeginDrag(const ui::PointerEventPointer& event) override;
    void OnDrag(const ui::PointerEventPointer& event) override;
    void OnEndDrag(const ui::PointerEventPointer& event) override;

protected:
    void OnCreated() override;

    // A change of 0 settles on the current page. A forced one must be obeyed at any time.
    virtual void ChangePage(int change, bool isAnimate, bool forceChange) = 0;
    // The finger is this far from where the drag began.
    virtual void DragPage(float totalChange) = 0;

    int m_step = 1;             // pages per swipe
    bool m_isAnimating = false; // no drag begins while this is set

private:
    float GetDragOffset(const ui::PointerEvent& event) const;
    void EndDragWith(float offset);

    float m_swipeThreshold = 100; // canvas units
    SwipeType m_swipeType = SwipeType::Horizontal;
    bool m_invertDirection = false;

    bool m_isDragging = false;
    float m_lastTotalDragDelta = 0;
};

}
