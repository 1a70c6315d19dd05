// Components with one small purpose, for templates and clips to put on any object.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace common {

// Covers the screen behind an open menu and takes the clicks beside it. Each of them logs the window's mode.
class FullScreenButton final : public ui::Button {
    COMPONENT(FullScreenButton)

public:
    void OnPointerDown(const ui::PointerEventPointer& event) override;
    void OnPointerClick(const ui::PointerEventPointer& event) override;
};

// Makes the object of a background at least as high as the screen: a narrow window is higher than the art.
class ReachesTop final : public Component {
    COMPONENT(ReachesTop)

protected:
    void OnFirstFrame() override;

private:
    void Fit();

    float m_height = 0; // in its template
};

// Arranges all its children on an arc whose middle is straight above its object.
class CurvedHorizontalLayout final : public Component {
    COMPONENT(CurvedHorizontalLayout)

public:
    float radius = 5;
    float angle = 90; // degrees, from the first child to the last

protected:
    void OnFrame() override;
};

}
