#pragma once

#include "engine/scene/Component.h"

#include <functional>

namespace foundation {

// Lets the player hurry what a screen plays by itself: from a press on it until it takes input again, game
// time runs faster.
class FastForward final : public Component {
    COMPONENT(FastForward)

public:
    // The predicate tells whether the screen plays something that takes no input.
    void Watch(std::function<bool()> isPlaying) { m_isPlaying = std::move(isPlaying); }

protected:
    void OnLateFrame() override;
    void OnDisabled() override { SetFast(false); }

private:
    bool IsPressed() const;
    void SetFast(bool isFast);

    std::function<bool()> m_isPlaying;
    bool m_wasPlaying = false; // in the last frame; a click does not hurry what it starts
    bool m_isFast = false;
};

}
