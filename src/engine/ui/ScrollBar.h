#pragma once

#include "engine/ui/Slider.h"

namespace engine::ui {

// Shows which part of a list is seen, and moves it: from 0 to 1 like the list's own position. It is
// empty while there is nothing to scroll.
class ScrollBar final : public Slider {
    COMPONENT(ScrollBar)

public:
    void SetPart(float part); // how much of the list is seen

private:
    float KnobPart() const override { return m_part; }

    float m_part = 1;
};

}
