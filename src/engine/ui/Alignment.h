// Alignment and padding, for both labels and layout groups.
#pragma once

#include "engine/core/Enum.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Fields.h"
#include "engine/text/TextLayout.h"

namespace engine::text {

inline const EnumTable<Horizontal>& NamesOf(Horizontal)
{
    static const EnumTable<Horizontal> table({Horizontal::Left, Horizontal::Centre, Horizontal::Right},
                                             "left, centre, right");
    return table;
}
inline const EnumTable<Vertical>& NamesOf(Vertical)
{
    static const EnumTable<Vertical> table({Vertical::Top, Vertical::Middle, Vertical::Bottom},
                                           "top, middle, bottom");
    return table;
}
inline const EnumTable<Overflow>& NamesOf(Overflow)
{
    static const EnumTable<Overflow> table({Overflow::Show, Overflow::Shrink, Overflow::Cut},
                                           "show, shrink, cut");
    return table;
}

}

namespace engine::ui {

// Returns the fraction of the free space that lies to the left of, or above, an aligned item.
inline float PartBefore(text::Horizontal align)
{
    return float(align) / 2;
}
inline float PartBefore(text::Vertical align)
{
    return float(align) / 2;
}

}

namespace engine {

// "12", or "left top right bottom".
template <>
struct FieldKind<render::Sides> {
    static render::Sides Read(const FieldSource& source);
};

}
