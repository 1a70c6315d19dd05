#pragma once

#include "common/popups/PopupBase.h"
#include "features/framework/host/PopupRef.h"

namespace rummy {

// The popup around a feature's screen.
class RummyTollgroveOverlayWrapper final : public PopupBase, public features::ITollgrovePopupRef {
    COMPONENT(RummyTollgroveOverlayWrapper)

public:
    void Show(PopupManager* manager) override;
    // Also closes a screen that waits behind another popup, or makes room for one.
    void Close() override;
    // The screen goes on behind a message. Its sequences wait for their clips.
    void HideAllParticles() override {}
    void OnClose() override {} // The close buttons below it are the feature's.
    void OnBack() override;

    void AddContent(const TemplatePointer& content) override;
    Ref<SceneObject> Content() const override { return m_content; }
    Ref<SceneObject> GameObject() const override { return Object(); }

protected:
    void OnDestroyed() override;

private:
    Ref<SceneObject> m_content;
    bool m_hasLeft = false; // and must not return from behind another popup
};

}
