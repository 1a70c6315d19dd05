#pragma once

#include "engine/ui/Slider.h"

namespace engine::ui {

// Shows which part of a list is visible, and scrolls it. Its value ranges from 0 to 1 like the list's
// position. It is invisible while there is nothing to scroll.
class ScrollBar final : public Slider {
    COMPONENT(ScrollBar)

public:
    void SetPart(float part); // the visible fraction of the list

private:
    float KnobPart() const override { return m_part; }

    float m_part = 1;
};

}
