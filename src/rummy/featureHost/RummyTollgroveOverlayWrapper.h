#pragma once

#include "common/popups/PopupBase.h"
#include "features/framework/host/PopupRef.h"

namespace rummy {

// The popup around a feature's screen.
class RummyTollgroveOverlayWrapper final : public PopupBase, public features::ITollgrovePopupRef {
    COMPONENT(RummyTollgroveOverlayWrapper)

public:
    // Also closes a screen that waits behind another popup.
    void Close() override { PopupBase::Close(); }
    void OnBackButtonClicked() override;

    void AddContent(const TemplatePointer& content) override;
    Ref<SceneObject> Content() const override { return m_content; }
    Ref<SceneObject> GameObject() const override { return Object(); }

protected:
    void OnDestroyed() override;

private:
    Ref<SceneObject> m_content;
};

}
