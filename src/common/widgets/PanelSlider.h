#pragma once

#include "engine/core/Event.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace common {

// A side panel that slides out of its edge. Its pivot says which one: 0 is the left, 1 the right.
class PanelSlider final : public Component {
    COMPONENT(PanelSlider)

public:
    void OpenPanel(bool immediately);
    void ClosePanel(bool immediately);
    void SlideTo(bool open, bool immediately) { open ? OpenPanel(immediately) : ClosePanel(immediately); }
    void Slide(bool immediately) { SlideTo(!m_isOpen, immediately); }
    void ForceReset(); // to where it started, at once

    bool IsOpen() const { return m_isOpen; }

    // These are raised when the slide begins.
    Event<> OnOpen;
    Event<> OnClose;

protected:
    void OnCreated() override;

private:
    void MoveTo(float x, bool immediately);

    bool m_startingClosed = true;
    float m_slideTime = 0.2F;
    motion::Ease m_easeType = motion::Ease::InQuad;
    bool m_isOpen = false;
    motion::Tween m_slide;
};

}
