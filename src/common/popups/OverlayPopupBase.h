#pragma once

#include "common/popups/PopupBase.h"
#include "engine/ui/Receivers.h"

namespace common {

// A popup that covers the screen. It opens without animation, and a click anywhere closes it.
class OverlayPopupBase : public PopupBase, public ui::ClickReceiver {
    COMPONENT(OverlayPopupBase)

public:
    void Show(PopupManager* manager) override;
    void PlayOpenAnimation() override;
    void OnClose() override {}
    bool IsOverlayPopup() const override { return true; }
    void OnPointerClick(const ui::PointerEventPointer& event) override;
    virtual void OnClick();

    std::function<void()> onShow;
    bool clickToClose = true;
};

}
