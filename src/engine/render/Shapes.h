// Functions that build the meshes of images, bars, masks and highlights.
#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Sprite.h"

namespace engine::render {

struct TextureRegion;

// Adds a sprite that fills the area, with its margin outside. With a border it is a nine-slice sprite: the
// corners keep their size, the edges stretch along one axis and the centre along both. The corners shrink if
// the area is too small for them.
void AddSprite(Mesh& mesh, const Sprite& sprite, const TextureRegion& region, const Rect& area,
               Tint tint = {});
// Adds a rectangle of plain colour. `plain` comes from RegionStore::Plain.
void AddPlain(Mesh& mesh, const TextureRegion& plain, const Rect& area, Tint tint);
// Adds a layer with a hole that has round corners. The soft edge lies outside the hole.
void AddLayerWithHole(Mesh& mesh, const TextureRegion& plain, const Rect& layer, const Rect& hole,
                      float radius, float softness, Tint tint);

// Returns the largest centred rectangle with the aspect ratio of `size` that fits into the area, or with
// `covers` the smallest one that covers it.
Rect KeepAspect(const Rect& area, Vector2 size, bool covers = false);

// These modify a whole mesh.

// A fill grows from the left, from the bottom, or clockwise from the top. A reversed one grows the other way.
enum class Fill { Horizontal, Vertical, Radial };
// Keeps the fraction `part`, 0..1, of the mesh in the area. NaN counts as 0.
void KeepPart(Mesh& mesh, const Rect& area, Fill fill, float part, bool reversed = false);
void Mirror(Mesh& mesh, const Rect& area, bool horizontally, bool vertically);
// Keeps a slanted band, for a shine effect. At 0 it lies just left of the area, and at 1 just right of it.
void KeepBand(Mesh& mesh, const Rect& area, float place, float width);
// Clips the mesh to the area, and fades it out over `softness` inside the edges.
void Clip(Mesh& mesh, const Rect& area, Vector2 softness = {});
// Rounds the corners of a mesh that is already clipped to the area. The new edges fade over one unit.
void RoundCorners(Mesh& mesh, const Rect& area, float radius);
// Subdivides each triangle into four, `times` times. This keeps a texture from warping in perspective.
void Refine(Mesh& mesh, int times);

}
