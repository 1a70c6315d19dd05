#pragma once

#include "engine/render/ArtCache.h"
#include "engine/render/Atlas.h"
#include "engine/render/Sprite.h"

#include <future>
#include <list>
#include <memory>
#include <unordered_map>

namespace engine::render {

// Where the renderer holds a picture: a part of a texture that others share. Around it lies a ring
// of clear pixels, which builders draw too, so that turned pictures have smooth edges.
struct Picture {
    TexturePointer texture;
    Vector2 topLeft; // texture coordinates without the ring
    Vector2 bottomRight{1, 1};
    Vector2 ring; // how much of the ring to draw, in parts of the picture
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
    PictureStore(const PictureStore&) = delete;
    PictureStore& operator=(const PictureStore&) = delete;

    // How many real pixels a unit of the canvas has; told every frame. While a window is being
    // resized its pictures stretch. True once they are to be drawn anew: the screen has changed.
    bool Follow(float pixelsPerUnit);

    // The picture of a sprite that is shown so many times as large as its own size (as Enlargement
    // says, times the scale of the thing). Things that grow or shrink for a moment ask for the size at
    // which they rest, or each step is drawn anew.
    const Picture* Find(const SpritePointer& sprite, float size = 1,
                        SpriteEffect effect = SpriteEffect::Plain);
    // How DrawMissing treats a large picture, such as a backdrop.
    enum class Large {
        AtOnce,
        PreviewFirst, // A coarse version stands in, while another thread makes the real one.
    };
    // True if there were any: what was drawn before is incomplete. Art that cannot be drawn is an
    // Error, once all others are there; it stays invisible and is not tried again.
    bool DrawMissing(Large large = Large::AtOnce);
    // Replaces one preview whose real picture is ready, or waits for all of them. True if a picture has
    // changed: meshes that show it have to be built again.
    bool ReplaceReadyPreview();
    bool ReplaceAllPreviews();
    // Creates one texture ahead for the next screen, if there are too few. Returns whether it has.
    bool Reserve() { return m_atlas.Reserve(2); }
    // White without an end, for plain colours: it lies among the small pictures.
    Picture Plain();

    // Frees the pictures of sprites that are gone, and those not shown since the last call.
    void ReleaseUnused();

private:
    struct Drawn;
    struct Job {
        SpritePointer sprite;
        Drawn* drawn;
        float scale;
        Vector2 size{}; // in pixels; parts of a pixel count
        Pixels pixels{};
        std::exception_ptr error{};

        float Area() const;
    };
    struct Drawn {
        int step;
        SpriteEffect effect;
        bool missing = true;
        bool shown = true;
        bool isPreview = false;
        Picture picture{};
        Atlas::Place place{};
    };
    struct Shown {
        std::weak_ptr<Sprite> sprite;
        std::list<Drawn> pictures; // callers hold pointers to them
    };

    static int StepOf(const Sprite& sprite, float size);
    float ScaleOf(const Sprite& sprite, int step) const;
    std::vector<Job> MissingJobs();
    void Draw(Job& job) const;
    void Place(Job& job);
    void ReplacePreview(std::list<std::future<Job>>::iterator pending);
    template <typename Test>
    void Forget(Test&& unused);

    Painter& m_painter;
    Atlas m_atlas;
    ArtCache m_cache;
    std::unordered_map<const Sprite*, Shown> m_sprites;
    std::list<std::future<Job>> m_pending; // the real pictures of the previews
    bool m_anyMissing = false;
    float m_pixelsPerUnit = 1;
    float m_nextPixelsPerUnit = 1;
    int m_settledFrames = 0;
};

}
