#pragma once

#include "engine/render/Painter.h"
#include "engine/render/Sprite.h"

#include <filesystem>
#include <memory>

namespace engine::render {

// Where the renderer holds a picture: a part of a texture that others share. Around it lies a ring
// of clear pixels, which builders draw too, so that turned pictures have smooth edges.
struct Picture {
    TexturePointer texture;
    Vector2 topLeft; // texture coordinates without the ring
    Vector2 bottomRight{1, 1};
    Vector2 ring; // width of the ring, in parts of the picture
};

// Ways to show a sprite. They are made once, as pictures of their own.
enum class Look {
    Plain,
    Grey,
    White, // its shape alone: light that runs over it, flashes
};

// Holds the pixels of sprites for the renderer, drawn at the size in which they are shown and again
// when that changes by more than a quarter. Art that was drawn once is kept on disk.
//
// A frame asks for each picture it draws. Those still to be made read as null, and DrawMissing makes
// them all at once, on all cores:
//     do {
//         painter.Clear(background);
//         ... // draws what Find gives
//     } while (pictures.DrawMissing());
class PictureStore {
public:
    // Without a folder nothing is kept on disk.
    PictureStore(Painter& painter, std::filesystem::path folder);
    ~PictureStore();

    // How many real pixels a unit of the canvas has: the window's.
    void SetPixelsPerUnit(float pixels);

    // The picture of a sprite that is shown so many times as large as its own size. Things that grow
    // or shrink for a moment ask for the size at which they rest, or each step is drawn anew.
    const Picture* Find(const SpritePointer& sprite, float size = 1, Look look = Look::Plain);
    // True if there were any: what was drawn before is incomplete.
    bool DrawMissing();
    // White without an end, for plain colours: they share the texture of small pictures.
    const Picture& Plain();

    // Frees the pictures of sprites that are gone, and sizes that were not shown lately.
    void ReleaseUnused();

private:
    struct Implementation;
    std::unique_ptr<Implementation> m_implementation;
};

}
