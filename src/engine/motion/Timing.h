#pragma once

#include "engine/motion/Ease.h"

#include <string_view>

namespace engine::motion {

// The duration and easing of a tween: a number of seconds, or the name of a time in assets/style.xml.
struct Timing {
    Timing(double seconds) : seconds(seconds) {}
    template <size_t length>
    Timing(const char (&name)[length]) : Timing(Named(name))
    {
    }
    static Timing Named(std::string_view name);

    double seconds;
    Easing ease = Ease::OutQuad;
};

}
