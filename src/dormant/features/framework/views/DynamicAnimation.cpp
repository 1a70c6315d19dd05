/*
 * Shows the sprites in turn, endlessly, with a fixed pause after each.
 */
#include "dormant/features/framework/views/DynamicAnimation.h"

namespace features::framework {

REGISTER_COMPONENT(DynamicAnimation, m_sprites, m_frameDuration)

Routine DynamicAnimation::Cycle()
{
    for (size_t frame = 0;; ++frame) {
        if (!m_sprites.empty())
            Get<ui::Image>()->SetSprite(m_sprites[frame % m_sprites.size()]);
        // Waits for an empty list too, or the loop would never yield.
        co_await Seconds(m_frameDuration);
    }
}

}
