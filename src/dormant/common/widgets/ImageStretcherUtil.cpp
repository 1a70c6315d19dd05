/*
 * Sets the object's size once, on creation, from a table of aspect ratios; a screen that matches
 * no entry leaves the size alone.
 */
#include "dormant/common/widgets/ImageStretcherUtil.h"

#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"

#include <cmath>

namespace common {

REGISTER_COMPONENT(ImageStretcherUtil)

void ImageStretcherUtil::OnCreated()
{
    struct Shape {
        float aspect;
        Vector2 size;
    };
    constexpr Shape shapes[] = {
        {1.7777778F, {1920, 1080}},
        {1.6F, {1920, 1200}},
        {1.3333334F, {1920, 1440}},
        {2.1666667F, {2340, 1277}},
    };
    constexpr float threshold = 0.02F;
    const Vector2 screen = engine::Screen::Size();
    // A 2340 x 1080 screen has a ratio of 2.167 and gets 2340 x 1277. At 2400 x 1080 the ratio is
    // 2.222, 0.056 off, so nothing is set.
    for (const Shape& shape : shapes)
        if (std::abs(screen.x / screen.y - shape.aspect) <= threshold)
            return Object()->SetSize(shape.size);
}

}
