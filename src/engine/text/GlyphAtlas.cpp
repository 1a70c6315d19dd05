/*
 * Turns laid-out text into textured meshes and keeps each glyph image in an atlas for the next
 * time. For each letter Draw asks Find, which looks the glyph up by its key or draws it and lets
 * Store put it into the atlas. An entry holds its place in the texture and an area for size 1,
 * which Draw scales and moves to the pen. Entries are valid only as long as the atlas they point
 * into, so both are cleared together.
 */
#include "engine/text/GlyphAtlas.h"

#include "engine/render/Atlas.h"
#include "engine/text/GlyphImage.h"

#include <tuple>

namespace engine::text {

namespace {

// Glyphs are oversampled, so that they stay sharp at fractional positions. Large ones don't need that. These
// sizes are in real pixels.
constexpr float fineness = 2;
constexpr float largestFine = 120;
constexpr float largest = 400; // larger glyphs are stretched
// The most pixels per unit of a material. A tiny letter would otherwise get a huge glow and outline.
constexpr float finestMaterial = 8;
// With more pages than this the atlas is cleared, because sizes that are no longer shown have filled it.
constexpr int mostPages = 12;
constexpr int mostPagesAfterTrim = 4;

const Gradient noGradient;

struct Entry {
    render::TexturePointer texture; // null for spaces
    Rect part;                      // of the texture, y down
    Rect area;                      // from the pen, for size 1 and y up
};

}

// Keys compare fonts and materials by address, so these must stay alive and unchanged until the
// next Clear.
struct GlyphAtlas::Implementation {
    // The font, the letter, the size in pixels, the material if it is visible, and the material's scale in
    // 1/16 pixels per unit.
    using Key = std::tuple<const Font*, char32_t, int, const Material*, int>;

    explicit Implementation(render::Painter& painter) : painter(painter) {}

    render::Painter& painter;
    std::optional<render::Atlas> atlas{std::in_place, painter};
    std::map<Key, Entry> entries;

    // 30 shown pixels give 60, and 100 give 120, the limit for oversampling. 300 stay 300, and 500
    // become 400.
    static int PixelSize(float shown)
    {
        const float size = std::min(shown * fineness, std::max(shown, largestFine));
        return int(std::lround(std::clamp(size, 1.0F, largest)));
    }

    // The result is valid until the next call, which may clear the entries.
    const Entry& Find(const PlacedLetter& letter, float scale, bool isBacking)
    {
        const int pixelSize = PixelSize(letter.size * scale);
        // A face without a gradient looks the same with any material, so it shares the entry of
        // the plain letter.
        const bool hasMaterial = isBacking || (letter.material && !letter.material->gradient.empty());
        // A letter of size 20 drawn with 60 pixels has 3 pixels per unit; one of size 2 would have
        // 30 and gets 8.
        const float unit = std::min(float(pixelSize) / letter.size, finestMaterial);
        // The added 1 keeps the scale of a backing from being 0, which stands for a face.
        const Key key{letter.font, letter.letter, pixelSize, hasMaterial ? letter.material : nullptr,
                      isBacking ? int(std::lround(unit * 16)) + 1 : 0};
        const auto known = entries.find(key);
        if (known != entries.end())
            return known->second;
        const GlyphImage image =
            isBacking ? DrawBacking(*letter.font, letter.letter, pixelSize, *letter.material, unit)
                      : DrawFace(*letter.font, letter.letter, pixelSize,
                                 hasMaterial ? letter.material->gradient : noGradient);
        // Store runs before the entry is created, so it may clear the map without losing the new
        // one.
        return entries[key] = Store(image, pixelSize);
    }

    Entry Store(const GlyphImage& image, int pixelSize)
    {
        // The empty entry is remembered too, so a space is not drawn again each time.
        if (image.pixels.IsEmpty())
            return {};
        if (atlas->PageCount() > mostPages)
            Clear();
        const auto place = atlas->Add(image.pixels);
        const Vector2 pixel{1 / float(place.texture->Width()), 1 / float(place.texture->Height())};
        const auto& [x, y, width, height] = place.part;
        const float unit = 1 / float(pixelSize);
        // The area starts at its lower edge: with a top of 45, a height of 50 and 60 pixels per
        // size, that is 5/60 below the base line.
        return {place.texture,
                {float(x) * pixel.x, float(y) * pixel.y, float(width) * pixel.x, float(height) * pixel.y},
                {float(image.left) * unit, float(image.top - height) * unit, float(width) * unit,
                 float(height) * unit}};
    }

    void Clear()
    {
        entries.clear();
        atlas.emplace(painter);
    }
};

GlyphAtlas::GlyphAtlas(render::Painter& painter) : m_implementation(std::make_unique<Implementation>(painter))
{
}

GlyphAtlas::~GlyphAtlas() = default;

void GlyphAtlas::Clear()
{
    m_implementation->Clear();
}

void GlyphAtlas::Trim()
{
    // Glyphs that are still in use are drawn anew by the next Draw.
    if (m_implementation->atlas->PageCount() > mostPagesAfterTrim)
        Clear();
}

void GlyphAtlas::Reserve()
{
    m_implementation->atlas->Reserve(1);
}

// `scale` is the number of real pixels per unit of the layout. It decides how finely glyphs are
// drawn, while the vertices stay in layout units.
std::vector<TextMesh> GlyphAtlas::Draw(const TextLayout& layout, const Colour& colour, float scale, bool flat)
{
    std::vector<TextMesh> meshes;
    // All backings come before all faces, so that the glow of one letter doesn't cover its
    // neighbour.
    for (const bool isBacking : {true, false}) {
        // The search for a mesh with the same texture starts here, or faces would end up among the
        // backings.
        const size_t begin = meshes.size();
        // This is a copy, so a flat text can drop the material without changing the layout.
        for (PlacedLetter letter : layout.Letters()) {
            if (flat && !isBacking)
                letter.material = nullptr;
            if (isBacking && !(letter.material && letter.material->HasBacking()))
                continue;
            const Entry& entry = m_implementation->Find(letter, scale, isBacking);
            if (!entry.texture)
                continue;
            auto same = std::find_if(meshes.begin() + ptrdiff_t(begin), meshes.end(),
                                     [&](const TextMesh& mesh) { return mesh.texture == entry.texture; });
            if (same == meshes.end())
                same = meshes.insert(same, {entry.texture, {}});

            Colour tint = letter.colour ? *letter.colour * Colour{1, 1, 1, colour.a} : colour;
            // These images contain their own colours, so the tint only passes on the opacity.
            if (isBacking || (letter.material && !letter.material->gradient.empty()))
                tint = {1, 1, 1, tint.a};
            const Rect area{letter.pen.x + entry.area.x * letter.size,
                            letter.pen.y + entry.area.y * letter.size, entry.area.width * letter.size,
                            entry.area.height * letter.size};
            const Rect& part = entry.part;
            auto& [vertices, indices] = same->mesh;
            const int first = int(vertices.size());
            const render::Tint corner = render::ToTint(tint);
            // The area has y up and the part y down, so the upper edge of one goes with `part.y`,
            // and `part.Top()` is the lower edge in the texture.
            vertices.push_back({{area.x, area.Top()}, corner, {part.x, part.y}});
            vertices.push_back({{area.Right(), area.Top()}, corner, {part.Right(), part.y}});
            vertices.push_back({{area.Right(), area.y}, corner, {part.Right(), part.Top()}});
            vertices.push_back({{area.x, area.y}, corner, {part.x, part.Top()}});
            for (const int index : {0, 1, 2, 0, 2, 3})
                indices.push_back(first + index);
        }
    }
    return meshes;
}

}
