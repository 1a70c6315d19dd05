#pragma once

#include "features/framework/views/EnterExitViews.h"

namespace features::framework {

// Comes in and leaves by turns.
class ToggledView final : public BaseEnterExitAnimatedView {
    COMPONENT(ToggledView)

public:
    Task<> ToggleAnimation(); // ends with the animation
};

}
