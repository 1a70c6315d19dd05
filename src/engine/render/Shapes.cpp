/*
 * Builds triangle meshes and reshapes them. The Add functions append to a mesh that may already
 * hold other shapes, while the functions that cut, fade, mirror or refine rework a whole mesh in
 * place. Cutting rests on Line, a half-plane: triangles that cross it are split, and the new
 * corners get interpolated positions, tints and texture coordinates. Fades are written into the
 * alpha of the vertices, so a mesh has to be cut first wherever a fade starts or bends. Positions
 * grow upwards but texture rows start at the top, so rows run from an area's top to its bottom.
 */
#include "engine/render/Shapes.h"

#include "engine/render/RegionStore.h"

#include <numbers>

namespace engine::render {

namespace {

// The indices of `more` count from its own first vertex, so they are shifted by the number of
// vertices already here: after four vertices, index 2 becomes 6. `more` has to be a different
// mesh, because a vector must not insert its own range into itself.
void Append(Mesh& mesh, const Mesh& more)
{
    int first = int(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(), more.vertices.begin(), more.vertices.end());
    for (int index : more.indices)
        mesh.indices.push_back(first + index);
}

// A grid line on one axis: its position in units and its texture coordinate.
struct Stop {
    float place;
    float texture;
};

// Makes one vertex where a column crosses a row, and two triangles for each cell between them.
// Four by four stops give 16 vertices and 18 triangles; two by two give a plain quad.
void AddLattice(Mesh& mesh, std::span<const Stop> columns, std::span<const Stop> rows, Tint tint)
{
    int first = int(mesh.vertices.size());
    int width = int(columns.size());
    for (const Stop& row : rows) {
        for (const Stop& column : columns)
            mesh.vertices.push_back({{column.place, row.place}, tint, {column.texture, row.texture}});
    }
    for (int row = 0; row + 1 < int(rows.size()); ++row) {
        for (int column = 0; column + 1 < width; ++column) {
            // Vertices are stored row by row. With four columns in an empty mesh, row 1 and column
            // 2 give corner 6, and the cell becomes the triangles 6, 7, 11 and 6, 11, 10.
            int corner = first + row * width + column;
            for (int index :
                 {corner, corner + 1, corner + width + 1, corner, corner + width + 1, corner + width})
                mesh.indices.push_back(index);
        }
    }
}

// One axis of a sprite, from its near side to its far one.
struct Axis {
    float begin; // of the area, in units; may be greater than its end
    float end;
    float size; // the sprite's native size
    // Margins are drawn beyond the edges of the area. Borders lie inside it and hold the corners
    // that are not stretched.
    float nearMargin;
    float farMargin;
    float nearBorder;
    float farBorder;
    float textureBegin; // of the whole texture region
    float textureEnd;
    float ring;
};

// Returns the outer edge, the end of the near corner, the start of the far corner and the other outer edge.
std::array<Stop, 4> Stops(const Axis& axis, bool hasBorder)
{
    // Rows run from the top down, so their end is below their begin. Steps along the axis are
    // multiplied by this sign, so one formula serves columns and rows.
    float direction = axis.end < axis.begin ? -1.0F : 1.0F;
    float room = std::abs(axis.end - axis.begin);
    float corners = axis.nearBorder + axis.farBorder;
    // With a border, the art keeps its native scale unless the corners need more room than there
    // is: borders of 20 and 20 in a room of 30 give 0.75, and the two inner stops meet at 15.
    // Without a border the whole art stretches, so a size of 50 in a room of 100 gives 2.
    float scale = hasBorder ? std::min(1.0F, corners > 0 ? room / corners : 1) : room / axis.size;
    // The texture region covers the margins as well as the sprite, and the ring is a fraction of
    // that sum. Both the ring and the texture step are therefore derived from the full length.
    float full = axis.size + axis.nearMargin + axis.farMargin;
    float texture = (axis.textureEnd - axis.textureBegin) / full; // per unit
    float ring = axis.ring * full;
    // The corners of a capsule meet. If it is stretched, each gives a little of its art to the centre,
    // because the software renderer fills an empty centre with white.
    float given = hasBorder && axis.size - corners < 1 && room > corners ? 1.5F : 0;
    // The reduced border is used for the place and for the texture coordinate alike, so the art in
    // the corner keeps its scale and is only cut shorter.
    float nearBorder = std::max(0.0F, axis.nearBorder - given);
    float farBorder = std::max(0.0F, axis.farBorder - given);
    return {{
        {axis.begin - direction * scale * (axis.nearMargin + ring), axis.textureBegin - ring * texture},
        {axis.begin + direction * scale * nearBorder,
         axis.textureBegin + (axis.nearMargin + nearBorder) * texture},
        {axis.end - direction * scale * farBorder, axis.textureEnd - (axis.farMargin + farBorder) * texture},
        {axis.end + direction * scale * (axis.farMargin + ring), axis.textureEnd + ring * texture},
    }};
}

// A half-plane: the side of a line on which the distance is positive.
struct Line {
    // It need not have unit length. CutAlong uses only the sign and the ratio of distances, but
    // RoundCorners reads them as units and needs a length of 1.
    Vector2 normal;
    float offset;

    float Distance(Vector2 point) const { return point.x * normal.x + point.y * normal.y - offset; }
};

// The offset is chosen so that the point itself has the distance 0. The normal points to the side
// that a cut keeps.
Line Through(Vector2 point, Vector2 normal)
{
    return {normal, point.x * normal.x + point.y * normal.y};
}

// Colours are mixed as floats, because the difference may be negative, and are then rounded: 200
// towards 100 at 0.25 gives 175.
Vertex Between(const Vertex& a, const Vertex& b, float part)
{
    auto mix = [part](uint8_t from, uint8_t to) {
        return uint8_t(std::lround(float(from) + (float(to) - float(from)) * part));
    };
    return {
        a.position + (b.position - a.position) * part,
        {mix(a.tint.r, b.tint.r), mix(a.tint.g, b.tint.g), mix(a.tint.b, b.tint.b), mix(a.tint.a, b.tint.a)},
        a.texture + (b.texture - a.texture) * part};
}

// KeepBoth discards nothing. It only adds vertices along the line, so that a later fade has some
// where its slope changes.
enum class Cut { KeepInside, KeepBoth };

// Cuts triangles along a line. A triangle has at most one corner alone on its side of it.
void CutAlong(Mesh& mesh, const Line& line, Cut cut)
{
    // If no vertex lies outside, neither kind of cut has anything to do. Vertices that no index
    // uses are tested too, which at worst costs a needless pass.
    bool touched = false;
    for (const Vertex& vertex : mesh.vertices)
        touched = touched || line.Distance(vertex.position) < 0;
    if (!touched)
        return;

    std::vector<int> indices;
    indices.reserve(mesh.indices.size() + 12);
    auto add = [&](int a, int b, int c) { indices.insert(indices.end(), {a, b, c}); };
    // Adds the vertex where an edge meets the line. One end is inside and the other is not, so the
    // divisor is not 0, and the ratio works from either side: distances of 3 and -1 give 0.75, and
    // -1 and 3 give 0.25.
    auto crossing = [&](int from, int to) {
        float near = line.Distance(mesh.vertices[size_t(from)].position);
        float far = line.Distance(mesh.vertices[size_t(to)].position);
        mesh.vertices.push_back(
            Between(mesh.vertices[size_t(from)], mesh.vertices[size_t(to)], near / (near - far)));
        return int(mesh.vertices.size()) - 1;
    };
    for (size_t at = 0; at + 2 < mesh.indices.size(); at += 3) {
        std::array<int, 3> corners{mesh.indices[at], mesh.indices[at + 1], mesh.indices[at + 2]};
        auto inside = [&](size_t corner) {
            return line.Distance(mesh.vertices[size_t(corners[corner])].position) >= 0;
        };
        int count = int(inside(0)) + int(inside(1)) + int(inside(2));
        if (count == 0 || count == 3) {
            if (count == 3 || cut == Cut::KeepBoth)
                add(corners[0], corners[1], corners[2]);
            continue;
        }
        // With one corner inside, this finds that corner; with two inside, it finds the one
        // outside. The loop ends within the triangle, because exactly one corner differs from the
        // others.
        size_t alone = 0;
        while (inside(alone) != (count == 1))
            ++alone;
        int tip = corners[alone];
        int next = corners[(alone + 1) % 3];
        int last = corners[(alone + 2) % 3];
        int toNext = crossing(tip, next);
        int toLast = crossing(tip, last);
        // The line separates a triangle at the tip from a quad at the base. The tip is the inner
        // piece if the count is 1, and the quad is if it is 2. The pieces keep the winding of the
        // original triangle.
        if (count == 1 || cut == Cut::KeepBoth)
            add(tip, toNext, toLast);
        if (count == 2 || cut == Cut::KeepBoth) {
            add(toNext, next, last);
            add(toNext, last, toLast);
        }
    }
    // Only the indices are replaced. Vertices that were cut away stay in the mesh without an
    // index.
    mesh.indices = std::move(indices);
}

using Polygon = std::vector<Vertex>; // convex

// Walks around the polygon, keeps the corners inside and adds a vertex where an edge crosses the
// line. A convex polygon stays convex, and an empty one stays empty, so cuts can be chained
// without checks.
Polygon KeepInside(const Polygon& polygon, const Line& line)
{
    Polygon kept;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vertex& from = polygon[i];
        const Vertex& to = polygon[(i + 1) % polygon.size()];
        const float near = line.Distance(from.position);
        const float far = line.Distance(to.position);
        if (near >= 0)
            kept.push_back(from);
        if ((near >= 0) != (far >= 0))
            kept.push_back(Between(from, to, near / (near - far)));
    }
    return kept;
}

// The fan covers the polygon correctly only because it is convex. Fewer than three corners add no
// triangle.
void AddFan(Mesh& mesh, const Polygon& polygon)
{
    const int first = int(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(), polygon.begin(), polygon.end());
    for (int corner = 2; corner < int(polygon.size()); ++corner)
        mesh.indices.insert(mesh.indices.end(), {first, first + corner - 1, first + corner});
}

// Returns the four edges of an area, facing inwards.
std::array<Line, 4> Edges(const Rect& area)
{
    // The far edges negate both normal and offset: for a right edge at 10, a point at x = 8 has
    // the distance 2, and one at 11 has -1.
    return {Line{{1, 0}, area.x}, Line{{-1, 0}, -area.Right()}, Line{{0, 1}, area.y},
            Line{{0, -1}, -area.Top()}};
}

// Up to half a turn, a sector is the overlap of two half-planes. Beyond that it is no longer
// convex, so the first half is kept whole and the remainder is cut from a copy. Clockwise with a
// part of 0.75, the mesh keeps its right half and the copy its lower left quarter.
void KeepSector(Mesh& mesh, Vector2 centre, float part, bool reversed)
{
    float angle = part * 2 * std::numbers::pi_v<float>;
    float side = reversed ? -1.0F : 1.0F;
    Line firstHalf = Through(centre, {side, 0});
    // The half-plane that a clock hand has swept over.
    Line passed = Through(centre, {-std::cos(angle) * side, std::sin(angle)});

    if (part <= 0.5F) {
        CutAlong(mesh, firstHalf, Cut::KeepInside);
        CutAlong(mesh, passed, Cut::KeepInside);
        return;
    }
    // The copy has to be made before the first cut, which removes the half that the copy supplies.
    Mesh rest = mesh;
    CutAlong(mesh, firstHalf, Cut::KeepInside);
    CutAlong(rest, Through(centre, {-side, 0}), Cut::KeepInside);
    CutAlong(rest, passed, Cut::KeepInside);
    Append(mesh, rest);
}

// Multiplies the alpha instead of setting it, so the tint's own alpha and earlier fades are kept.
template <typename Factor>
void FadeBy(Mesh& mesh, Factor&& factor)
{
    for (Vertex& vertex : mesh.vertices)
        vertex.tint.a =
            uint8_t(std::lround(float(vertex.tint.a) * std::clamp(factor(vertex.position), 0.0F, 1.0F)));
}

}

// Stops works out each axis on its own. With a border, the four stops per axis form nine cells.
// Without one, the inner stops are dropped, and a single quad spans the sprite with its margin and
// ring.
void AddSprite(Mesh& mesh, const Sprite& sprite, const TextureRegion& region, const Rect& area, Tint tint)
{
    const SpriteFrame& frame = sprite.Frame();
    bool hasBorder = sprite.HasBorder();
    auto columns =
        Stops({area.x, area.Right(), frame.size.x, frame.margin.left, frame.margin.right, frame.border.left,
               frame.border.right, region.topLeft.x, region.bottomRight.x, region.ring.x},
              hasBorder);
    auto rows =
        Stops({area.Top(), area.y, frame.size.y, frame.margin.top, frame.margin.bottom, frame.border.top,
               frame.border.bottom, region.topLeft.y, region.bottomRight.y, region.ring.y},
              hasBorder);
    if (hasBorder)
        AddLattice(mesh, columns, rows, tint);
    else
        AddLattice(mesh, std::array{columns.front(), columns.back()}, std::array{rows.front(), rows.back()},
                   tint);
}

// Both stops of an axis share one texture coordinate, so the rectangle samples a single point of
// the region, however large the area is.
void AddPlain(Mesh& mesh, const TextureRegion& plain, const Rect& area, Tint tint)
{
    AddLattice(mesh, std::array{Stop{area.x, plain.topLeft.x}, Stop{area.Right(), plain.topLeft.x}},
               std::array{Stop{area.Top(), plain.topLeft.y}, Stop{area.y, plain.topLeft.y}}, tint);
}

void AddLayerWithHole(Mesh& mesh, const TextureRegion& plain, const Rect& layer, const Rect& hole,
                      float radius, float softness, Tint tint)
{
    constexpr int stepsOfCorner = 12;
    // Beyond half the shorter side the arcs would overlap. At exactly half, the hole becomes a
    // capsule or a circle.
    radius = std::clamp(radius, 0.0F, std::min(hole.width, hole.height) / 2);
    float reach = radius + softness;
    Rect outer{hole.x - softness, hole.y - softness, hole.width + 2 * softness, hole.height + 2 * softness};
    // The hole's edge has the layer's colour with an alpha of 0, so only the opacity changes
    // across the soft edge.
    Tint clear = tint;
    clear.a = 0;

    Mesh result;
    auto add = [&](Vector2 position, const Tint& colour) {
        result.vertices.push_back({position, colour, plain.topLeft});
        return int(result.vertices.size()) - 1;
    };
    auto join = [&](int a, int b, int c) { result.indices.insert(result.indices.end(), {a, b, c}); };

    // Four strips surround the hole's bounding box and reach the layer's edges.
    Rect all{std::min(layer.x, outer.x), std::min(layer.y, outer.y), 0, 0};
    // The hole may reach beyond the layer. Spanning both rectangles keeps the strips from getting
    // a negative size, and the final clip removes the surplus.
    all.width = std::max(layer.Right(), outer.Right()) - all.x;
    all.height = std::max(layer.Top(), outer.Top()) - all.y;
    for (const Rect& strip : {Rect{all.x, all.y, all.width, outer.y - all.y},
                              Rect{all.x, outer.Top(), all.width, all.Top() - outer.Top()},
                              Rect{all.x, outer.y, outer.x - all.x, outer.height},
                              Rect{outer.Right(), outer.y, all.Right() - outer.Right(), outer.height}})
        AddPlain(result, plain, strip, tint);

    // Inside the box, the soft edge runs around the hole, and each corner is filled up to that edge.
    int firstInner = -1;
    int firstOuter = -1;
    int lastInner = -1;
    int lastOuter = -1;
    for (int corner = 0; corner < 4; ++corner) {
        // The corners go counterclockwise from the top right, in step with the angle, which starts
        // at 0 on the right.
        Vector2 side{corner == 0 || corner == 3 ? 1.0F : -1.0F, corner < 2 ? 1.0F : -1.0F};
        // This is the centre of the corner's arc. For a hole of 100 by 60 with a radius of 10 and
        // a softness of 5, it lies 40 and 20 from the hole's centre, and the box corner lies 55
        // and 35 from it.
        Vector2 middle = hole.Centre() + side * (hole.Size() * 0.5F - Vector2{radius, radius});
        int boxCorner = add(middle + side * reach, tint);
        for (int step = 0; step <= stepsOfCorner; ++step) {
            float angle = (float(corner) + float(step) / stepsOfCorner) * std::numbers::pi_v<float> / 2;
            Vector2 direction{std::cos(angle), std::sin(angle)};
            int inner = add(middle + direction * radius, clear);
            int outside = add(middle + direction * reach, tint);
            if (step > 0)
                join(boxCorner, lastOuter, outside);
            // The last pair of points is carried over to the next corner, so these triangles also
            // form the straight sides of the soft edge.
            if (lastInner >= 0) {
                join(lastInner, lastOuter, outside);
                join(lastInner, outside, inner);
            } else {
                firstInner = inner;
                firstOuter = outside;
            }
            lastInner = inner;
            lastOuter = outside;
        }
    }
    // Closes the ring along the right side, from the end of the bottom right corner to the start
    // of the top right one.
    join(lastInner, lastOuter, firstOuter);
    join(lastInner, firstOuter, firstInner);

    // Clips the new shape alone, because `mesh` may hold others that reach beyond this layer.
    Clip(result, layer);
    Append(mesh, result);
}

Rect KeepAspect(const Rect& area, Vector2 size, bool covers)
{
    // A size of zero, below zero or NaN has no usable ratio. Returning the area also avoids a
    // division by zero.
    if (!(size.x > 0 && size.y > 0))
        return area;
    // An area of 200 by 100 and a size of 50 by 50 give the ratios 4 and 2. Fitting uses 2 for a
    // square of 100, set in by 50 on the left; covering uses 4 for a square of 200 that starts 50
    // below the area. The braced list makes minmax return values, not references to temporaries.
    const auto [smaller, larger] = std::minmax({area.width / size.x, area.height / size.y});
    const float scale = covers ? larger : smaller;
    Vector2 fitted = size * scale;
    return {area.x + (area.width - fitted.x) / 2, area.y + (area.height - fitted.y) / 2, fitted.x, fitted.y};
}

// The straight fills cut only at the growing edge. For an area from 10 to 210 and a part of 0.25,
// a horizontal fill keeps what is left of 60, and a reversed one what is right of 160. A margin on
// the starting side therefore shows as soon as the part is above 0.
void KeepPart(Mesh& mesh, const Rect& area, Fill fill, float part, bool reversed)
{
    if (part >= 1)
        return;
    if (!(part > 0)) {
        mesh.Clear();
        return;
    }
    switch (fill) {
    case Fill::Horizontal:
        CutAlong(mesh,
                 reversed ? Line{{1, 0}, area.Right() - area.width * part}
                          : Line{{-1, 0}, -(area.x + area.width * part)},
                 Cut::KeepInside);
        break;
    case Fill::Vertical:
        CutAlong(mesh,
                 reversed ? Line{{0, 1}, area.Top() - area.height * part}
                          : Line{{0, -1}, -(area.y + area.height * part)},
                 Cut::KeepInside);
        break;
    case Fill::Radial:
        KeepSector(mesh, area.Centre(), part, reversed);
        break;
    }
}

// Texture coordinates stay with their vertices, which flips the image. The indices do not change,
// so mirroring just one axis reverses the winding of the triangles.
void Mirror(Mesh& mesh, const Rect& area, bool horizontally, bool vertically)
{
    Vector2 centre = area.Centre();
    for (Vertex& vertex : mesh.vertices) {
        if (horizontally)
            vertex.position.x = 2 * centre.x - vertex.position.x;
        if (vertically)
            vertex.position.y = 2 * centre.y - vertex.position.y;
    }
}

void KeepBand(Mesh& mesh, const Rect& area, float place, float width)
{
    constexpr float lean = 0.35F; // to the right, for each unit upwards
    float half = width / 2;
    // These are places of the band's middle on the area's top edge. The slant lengthens the way:
    // for x from 0 to 100, a height of 100 and a width of 20, the middle moves from -10 to 145.
    float start = area.x - half;
    float end = area.Right() + lean * area.height + half;
    float middle = start + (end - start) * place;
    // The distance across the band, measured along the lower edge.
    auto across = [&](Vector2 point) { return point.x + lean * (area.Top() - point.y) - middle; };
    // The normal is not of unit length, so that its distance equals `across`, which is measured
    // horizontally. That is why half the width can be applied to the offset directly.
    Line centre = Through({middle, area.Top()}, {1, -lean});
    CutAlong(mesh, {centre.normal, centre.offset - half}, Cut::KeepInside);
    CutAlong(mesh, {centre.normal * -1, -centre.offset - half}, Cut::KeepInside);
    // The alpha peaks in the middle. Without vertices there, a triangle that spans the band would
    // have an alpha of 0 at its corners and vanish.
    CutAlong(mesh, centre, Cut::KeepBoth);
    FadeBy(mesh, [&](Vector2 point) { return 1 - std::abs(across(point)) / half; });
}

void Clip(Mesh& mesh, const Rect& area, Vector2 softness)
{
    for (const Line& edge : Edges(area))
        CutAlong(mesh, edge, Cut::KeepInside);
    if (softness.x <= 0 && softness.y <= 0)
        return;

    // Each fade gets at most half the area, or `full` would turn inside out.
    softness = {std::clamp(softness.x, 0.0F, area.width / 2), std::clamp(softness.y, 0.0F, area.height / 2)};
    Rect full{area.x + softness.x, area.y + softness.y, area.width - 2 * softness.x,
              area.height - 2 * softness.y};
    // Adds vertices where the fades end. A single quad would otherwise have corners only on the
    // outer edges, where the alpha is 0.
    for (const Line& edge : Edges(full))
        CutAlong(mesh, edge, Cut::KeepBoth);
    // For an area from 0 to 100 and a softness of 20, a place of 5 gives 0.25 and one of 50 gives
    // 1. A width of 0 leaves its axis unfaded.
    auto fade = [](float place, float begin, float end, float width) {
        return width > 0 ? std::clamp(std::min(place - begin, end - place) / width, 0.0F, 1.0F) : 1.0F;
    };
    FadeBy(mesh, [&](Vector2 point) {
        return fade(point.x, area.x, area.Right(), softness.x) *
               fade(point.y, area.y, area.Top(), softness.y);
    });
}

void RoundCorners(Mesh& mesh, const Rect& area, float radius)
{
    // Each arc is a fan of tangents, enough of them to stay within a quarter of a unit of the circle.
    const int steps = std::clamp(int(std::ceil(1.2F * std::sqrt(radius))), 2, 24);
    const Vector2 reach{area.width / 2 - radius, area.height / 2 - radius};
    std::vector<Line> tangents;
    for (int step = 0; step < 4 * steps; ++step) {
        // The half step keeps the directions off the axes, so that their signs pick one corner. A
        // radius of 16 gives 5 steps per corner, at 9, 27, 45, 63 and 81 degrees.
        const float angle = (float(step) + 0.5F) / float(steps) * std::numbers::pi_v<float> / 2;
        const Vector2 outwards{std::cos(angle), std::sin(angle)};
        const Vector2 centre =
            area.Centre() + Vector2{std::copysign(reach.x, outwards.x), std::copysign(reach.y, outwards.y)};
        // The normals point inwards and have unit length, so the distances are in units, as the
        // fade over one unit requires.
        tangents.push_back(Through(centre + outwards * radius, outwards * -1.0F));
    }

    // Each triangle is split into a core and one strip along each tangent, in which the alpha fades.
    Mesh rounded;
    for (size_t at = 0; at + 2 < mesh.indices.size(); at += 3) {
        Polygon triangle;
        for (size_t corner = at; corner < at + 3; ++corner)
            triangle.push_back(mesh.vertices[size_t(mesh.indices[corner])]);
        Polygon core = triangle;
        for (size_t i = 0; i < tangents.size(); ++i) {
            const Line& tangent = tangents[i];
            // The core lies at least one unit inside the tangents, where the alpha is not reduced.
            core = KeepInside(core, {tangent.normal, tangent.offset + 1});
            Polygon strip = KeepInside(triangle, {tangent.normal * -1.0F, -tangent.offset - 1});
            // The count is added before 1 is taken away, because an unsigned index of 0 would wrap
            // around.
            for (const size_t neighbour : {i + 1, i + tangents.size() - 1}) {
                const Line& other = tangents[neighbour % tangents.size()];
                // The difference of two lines is the half-plane in which the other tangent is at
                // least as far away as this one. Strips therefore do not overlap, and within a
                // strip the alpha follows one tangent and is linear.
                strip = KeepInside(strip, {other.normal - tangent.normal, other.offset - tangent.offset});
            }
            AddFan(rounded, KeepInside(strip, tangent));
        }
        AddFan(rounded, core);
    }
    mesh = std::move(rounded);
    FadeBy(mesh, [&](Vector2 point) {
        float inside = 1;
        for (const Line& tangent : tangents)
            inside = std::min(inside, tangent.Distance(point));
        return inside;
    });
}

// The number of triangles grows fourfold with each pass: two triangles refined twice become 32. A
// count of zero or less changes nothing.
void Refine(Mesh& mesh, int times)
{
    for (; times > 0; --times) {
        std::vector<int> indices;
        indices.reserve(mesh.indices.size() * 4);
        auto between = [&](int a, int b) {
            mesh.vertices.push_back(Between(mesh.vertices[size_t(a)], mesh.vertices[size_t(b)], 0.5F));
            return int(mesh.vertices.size()) - 1;
        };
        for (size_t at = 0; at + 2 < mesh.indices.size(); at += 3) {
            // Corners are held as indices, because adding a midpoint may move the vertices in
            // memory.
            int a = mesh.indices[at];
            int b = mesh.indices[at + 1];
            int c = mesh.indices[at + 2];
            int ab = between(a, b);
            int bc = between(b, c);
            int ca = between(c, a);
            for (int index : {a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca})
                indices.push_back(index);
        }
        mesh.indices = std::move(indices);
    }
}

}
