#pragma once

#include "engine/motion/Ease.h"

#include <string_view>

namespace engine::motion {

// How a change goes: so many seconds, or a name among the times in assets/style.xml, which also tell
// the ease.
struct Pace {
    Pace(double seconds) : seconds(seconds) {}
    template <size_t length>
    Pace(const char (&name)[length]) : Pace(Named(name))
    {
    }
    static Pace Named(std::string_view name);

    double seconds;
    Easing ease = Ease::OutQuad;
};

}
