/*
 * Finds the marked button that the back key should press and clicks it, once for each time that it
 * appears.
 */
#include "foundation/BackKeyButton.h"

#include "engine/ui/Button.h"

#include <ranges>

namespace foundation {

REGISTER_COMPONENT(BackKeyButton)

bool BackKeyButton::Press(const SceneObject& screen)
{
    const auto marked = screen.GetAllBelow<BackKeyButton>();
    // The last one found counts as the one in front.
    for (const auto& each : marked | std::views::reverse) {
        const auto button = each->Need<ui::Button>("");
        if (each->m_wasPressed || !button->IsUsable())
            continue;
        // Set before the click, so that the next press passes this button over even if the click
        // has no effect.
        each->m_wasPressed = true;
        button->Click();
        return true;
    }
    return false;
}

}
