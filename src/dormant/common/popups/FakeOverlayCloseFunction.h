#pragma once

#include "common/popups/PopupBase.h"
#include "engine/ui/Receivers.h"

namespace common {

// Catches clicks beside a popup and closes it. Its template links the popup and clears `m_useUnsafe`.
class FakeOverlayCloseFunction final : public Component, public ui::ClickReceiver {
    COMPONENT(FakeOverlayCloseFunction)

public:
    void Setup(const Ref<PopupBase>& realPopup);
    void OnPointerClick(const ui::PointerEventPointer& event) override;

private:
    bool m_useUnsafe = true; // closes whatever popup is open
    Ref<PopupBase> m_popupBase;
};

}
