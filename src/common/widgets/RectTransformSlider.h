#pragma once

#include "engine/core/Event.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace common {

// A tab that slides between its original position and another one.
class RectTransformSlider final : public Component {
    COMPONENT(RectTransformSlider)

public:
    void OpenPanel(bool immediately);
    void ClosePanel(bool immediately);

    bool IsOpen() const { return m_isOpen; }

    // These are raised when the slide begins.
    Event<> OnPanelOpened;
    Event<> OnPanelClosed;

protected:
    void OnCreated() override;
    void OnFirstFrame() override { RememberOrigin(); }

private:
    void RememberOrigin();
    void MoveTo(float x, bool immediately);

    float m_slideTime = 0.2F;
    float m_xDestination = 0;
    motion::Ease m_easeType = motion::Ease::InQuad;
    std::optional<float> m_xOrigin;
    bool m_isOpen = false;
    motion::Tween m_slide;
};

}
