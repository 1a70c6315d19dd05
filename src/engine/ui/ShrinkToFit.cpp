/*
 * Multiplies nothing up: the scale is at most 1, and 200 x 50 in a 100 x 100 parent gets 0.5.
 */
#include "engine/ui/ShrinkToFit.h"

#include "engine/scene/Members.h"

namespace engine::ui {

REGISTER_COMPONENT(ShrinkToFit)

void ShrinkToFit::Arrange()
{
    const auto parent = Object()->Parent();
    const Vector2 size = Object()->Size();
    if (parent && size.x > 0 && size.y > 0)
        Object()->SetLocalScale(std::min({1.F, parent->Width() / size.x, parent->Height() / size.y}));
}

}
