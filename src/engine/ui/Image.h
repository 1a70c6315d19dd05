#pragma once

#include "engine/core/Enum.h"
#include "engine/render/Shapes.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Preferred.h"
#include "engine/ui/Theme.h"

namespace engine::render {
ENUM_NAMES(Fill, Horizontal, Vertical, Radial)
}

namespace engine::ui {

// Fills its object's rectangle with a sprite, or with its plain colour if it has none. A sprite with
// borders keeps its corners.
class Image final : public Graphic, public Preferred {
    COMPONENT(Image)

public:
    Image() : Graphic(true) {}

    const render::SpritePointer& Sprite() const { return m_sprite; }
    void SetSprite(render::SpritePointer sprite);
    void SetSprite(std::string_view name) { SetSprite(Theme::GetSprite(name)); }
    void SetSprite(std::nullptr_t) { SetSprite(render::SpritePointer()); }
    // Resizes the object to the sprite's native size.
    void SetNativeSize();

    // The visible fraction, 0..1, and the direction in which it grows.
    float Fill() const { return m_fill; }
    void SetFill(float fill);

    void SetKeepsAspect(bool keepsAspect);
    // Keeps the aspect ratio and covers the whole rectangle, overflowing it if necessary.
    void SetCovers(bool covers);
    void SetMirrored(bool horizontally, bool vertically);

    // For controls: draws another sprite over the image's own, with the opacity `part`, and tints the colour.
    // The sprite and colour that code has set are unchanged.
    void Cover(render::SpritePointer sprite, float part, Colour tint);

    Vector2 PreferredSize() const override;

    // Adds the image's triangles with a sprite effect, for components that draw over the image. Returns
    // null until the sprite is rasterised.
    render::Mesh* DrawAs(Sketch& sketch, render::SpriteEffect effect, Colour colour) const;

private:
    Rect Extent() const override;
    void Draw(Sketch& sketch) const override;
    Rect AreaOf(const render::Sprite& sprite) const; // without its margin
    Rect ExtentOf(const render::Sprite& sprite) const;
    render::Mesh* AddSprite(Sketch& sketch, const render::SpritePointer& sprite, render::SpriteEffect effect,
                            Colour colour) const;

    render::SpritePointer m_sprite;
    render::SpritePointer m_cover;
    float m_coverPart = 0;
    Colour m_coverTint;
    float m_fill = 1;
    render::Fill m_fillKind = render::Fill::Horizontal;
    bool m_fillReversed = false;
    bool m_keepAspect = false;
    bool m_covers = false;
    bool m_mirrorX = false;
    bool m_mirrorY = false;
};

}
