#pragma once

#include "engine/render/SpriteStore.h"
#include "engine/scene/Fields.h"
#include "engine/text/Style.h"

namespace engine::ui {

// The shipped sprites and the styles of style.xml, which are loaded on first use. Templates and code refer to
// them by name.
class Theme {
public:
    static render::SpriteStore& Sprites();
    static const text::Style& Texts();
    static void ReleaseUnused(); // frees unreferenced sprites

    // These throw an Error for an unknown name.
    static render::SpritePointer GetSprite(std::string_view name);
    static const text::TextStyle* GetTextStyle(std::string_view name);
    static Colour GetColour(std::string_view name);
    static float GetLength(std::string_view name);
};

}

namespace engine {

template <>
struct FieldKind<render::SpritePointer> {
    static render::SpritePointer Read(const FieldSource& source);
};
template <>
struct FieldKind<const text::TextStyle*> {
    static const text::TextStyle* Read(const FieldSource& source);
};

}
