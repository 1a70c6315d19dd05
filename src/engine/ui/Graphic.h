#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/ui/Visual.h"

#include <optional>
#include <vector>

namespace engine::ui {

class Sketch;

// Triangles of one texture, in the object's own units with y up.
struct Part {
    render::TexturePointer texture;
    render::Mesh mesh;

    friend bool operator==(const Part&, const Part&) = default;
};

// The base of everything that is drawn: images, labels, particles. A graphic builds its triangles when it
// has changed. The renderer caches them and transforms them in each frame.
class Graphic : public Visual {
    COMPONENT(Graphic)

public:
    Graphic* AsGraphic() final { return this; }

    Colour GetColour() const { return m_colour.value_or(DefaultColour()); }
    void SetColour(Colour colour);
    float Alpha() const { return GetColour().a; }
    void SetAlpha(float alpha);

    // Whether hit tests find it. Its colour is irrelevant, so transparent images catch clicks.
    bool TakesHits() const { return m_hit; }
    void SetTakesHits(bool takesHits) { m_hit = takesHits; }

    // Requests a rebuild of its triangles.
    void Redraw();

    // Graphics with an order of their own leave the group of their canvas, as particles may.
    virtual std::optional<GroupOrder> OwnOrder() const { return std::nullopt; }

protected:
    explicit Graphic(bool takesHits) : m_hit(takesHits) {}

    // Called when the graphic first becomes visible, after Redraw, and when its object's rectangle has
    // changed. Alpha is applied later, so that fading costs nothing.
    virtual void Draw(Sketch& sketch) const = 0;
    // Returns its bounds in the object's local units, which are used to cull what is off the screen.
    virtual Rect Extent() const;
    virtual Colour DefaultColour() const { return {}; }

private:
    friend class ScenePainter;

    // The renderer's cached data.
    struct Drawn {
        std::vector<Part> parts;
        uint64_t version = 0; // of the parts; unique among all graphics
        size_t position = 0;  // in the list of what the last frame showed
        Rect extent;          // of the parts too, should they reach beyond what the graphic says
        Rect area;            // the object's rectangle when they were built
        float scale = 0;      // of the object, for which it was rasterised
        int framesOff = 0;    // frames for which it has been shown at a different scale
        int generation = -1;  // of the renderer's textures
        bool refined = false;
        bool grey = false;
    };

    std::optional<Colour> m_colour;
    bool m_hit;
    mutable Drawn m_drawn;
};

}
