#pragma once

#include "common/views/popups/PopupBase.h"
#include "engine/ui/Receivers.h"

namespace common::views::popups {

// Catches clicks beside a popup and closes it. Its template links the popup and clears `useUnsafe`.
class FakeOverlayCloseFunction final : public engine::Component, public engine::ui::ClickReceiver {
    COMPONENT(FakeOverlayCloseFunction)

public:
    void Setup(const engine::Ref<PopupBase>& realPopup);
    void OnPointerClick(const engine::ui::PointerEventPointer& event) override;

private:
    bool useUnsafe = true; // closes whatever popup is open
    engine::Ref<PopupBase> popupBase;
};

}
