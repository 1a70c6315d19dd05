#pragma once

#include "engine/render/SpriteStore.h"
#include "engine/scene/Fields.h"
#include "engine/text/Style.h"

#include <filesystem>

namespace engine::ui {

// The sprites and styles that templates name, read once, before the first of them.
class Theme {
public:
    // The folder that holds style.xml and art.
    static void Load(const std::filesystem::path& assets);

    static render::SpriteStore& Sprites();
    static const text::Style& Texts();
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
