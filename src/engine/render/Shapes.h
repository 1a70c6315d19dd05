// Builders of meshes: what images, bars, masks and lights are made of.
#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Sprite.h"

namespace engine::render {

struct Picture;

// A sprite that fills the area; its margin lies outside. With a border it has nine parts: the corners
// keep their size, the edges grow along one axis and the centre along both. An area smaller than the
// corners makes these smaller.
void AddSprite(Mesh& mesh, const Sprite& sprite, const Picture& picture, const Rect& area, Tint tint = {});
// A plain colour, with PictureStore::Plain.
void AddPlain(Mesh& mesh, const Picture& plain, const Rect& area, Tint tint);
// A dark layer with a hole that has round corners and a soft edge, which lies outside the hole.
void AddLayerWithHole(Mesh& mesh, const Picture& plain, const Rect& layer, const Rect& hole, float radius,
                      float softness, Tint tint);

// The largest area of the picture's shape that fits into the given one, in its middle; or the
// smallest one that covers it.
Rect KeepAspect(const Rect& area, Vector2 size, bool covers = false);

// These change a whole mesh.

// From the left, the bottom, or clockwise from the top; reversed from the other side.
enum class Fill { Horizontal, Vertical, Radial };
// Keeps a part of 0..1 of what stands in the area; not a number is 0.
void KeepPart(Mesh& mesh, const Rect& area, Fill fill, float part, bool reversed = false);
void Mirror(Mesh& mesh, const Rect& area, bool horizontally, bool vertically);
// Keeps a slanted band of light: at 0 it lies just left of the area, at 1 just right of it.
void KeepBand(Mesh& mesh, const Rect& area, float place, float width);
// Cuts off what lies outside the area, and lets it fade within the softness inside its edges.
void Clip(Mesh& mesh, const Rect& area, Vector2 softness = {});
// Rounds the corners of a mesh that is already clipped to the area. The new edges fade over one unit.
void RoundCorners(Mesh& mesh, const Rect& area, float radius);
// Cuts each triangle into four, so many times: a picture in perspective needs it to lie straight.
void Refine(Mesh& mesh, int times);

}
