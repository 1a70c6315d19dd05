#pragma once

#include "engine/render/ArtCache.h"
#include "engine/render/Atlas.h"
#include "engine/render/Sprite.h"

#include <chrono>
#include <future>
#include <list>
#include <memory>
#include <unordered_map>

namespace engine::render {

// The texture region of a rasterised sprite. A ring of transparent pixels surrounds it. Meshes include that
// ring, so that rotated sprites have smooth edges.
struct TextureRegion {
    TexturePointer texture;
    Vector2 topLeft; // texture coordinates without the ring
    Vector2 bottomRight{1, 1};
    Vector2 ring; // how much of the ring to draw, as a fraction of the region
};

// Rasterises sprites into textures at the size at which they are shown, and again when that size changes by
// more than a quarter. Rasterised art is cached on disk. New art takes the place of destroyed sprites.
//
// Each frame calls Find for every sprite that it draws. Those that are not rasterised yet read as null, and
// DrawMissing rasterises them together, on all cores:
//     do {
//         painter.Clear(background);
//         ... // draws what Find gives
//     } while (regions.DrawMissing());
class RegionStore {
public:
    // Without a folder nothing is cached on disk.
    RegionStore(Painter& painter, std::filesystem::path folder);
    ~RegionStore();
    RegionStore(const RegionStore&) = delete;
    RegionStore& operator=(const RegionStore&) = delete;

    // Call this every frame with the real pixels per canvas unit. While the window is being resized, the
    // textures are stretched. Returns true once the new scale is adopted and sprites must be looked up again.
    bool Follow(float pixelsPerUnit);

    // Returns the texture region of a sprite that is shown at `size` times its native size (its Enlargement
    // times the object's scale). During a scale animation pass the resting size, or every step is rasterised.
    const TextureRegion* Find(const SpritePointer& sprite, float size = 1,
                              SpriteEffect effect = SpriteEffect::Plain);
    // How DrawMissing treats a large sprite, such as a backdrop.
    enum class Large {
        AtOnce,
        PreviewFirst, // A coarse version stands in, while another thread makes the real one.
    };
    using Time = std::chrono::steady_clock::time_point;
    // Returns true if anything was missing, which means that the frame must be drawn again. What is not ready
    // at the deadline goes on being made, and the next call takes it. Invalid art throws an Error after all
    // other sprites are done; it stays invisible and is not tried again.
    bool DrawMissing(Large large = Large::AtOnce, Time deadline = Time::max());
    // Replaces one preview whose full image is ready, or waits for all of them. Returns true if a region has
    // changed: meshes that show it have to be built again.
    bool ReplaceReadyPreview();
    bool ReplaceAllPreviews();
    // Creates one texture ahead for the next screen, if there are too few. Returns whether it has.
    bool Reserve() { return m_atlas.Reserve(2); }
    // Returns a solid white region in the atlas, for plain colours.
    TextureRegion Plain();

    // Frees the regions of destroyed sprites, and of those not shown since the last call.
    void ReleaseUnused();

private:
    struct Drawn;
    struct Job {
        SpritePointer sprite;
        Drawn* drawn;
        float scale;
        Vector2 size{}; // in pixels, possibly fractional
        Pixels pixels{};
        std::exception_ptr error{};

        float Area() const;
    };
    struct Drawn {
        int step;
        SpriteEffect effect;
        bool missing = true;
        bool shown = true;
        int jobs = 0; // that point to it
        TextureRegion region{};
        Atlas::Place place{};
    };
    struct Shown {
        std::weak_ptr<Sprite> sprite;
        std::list<Drawn> regions; // callers hold pointers to them
    };

    static int StepOf(const Sprite& sprite, float size);
    float ScaleOf(const Sprite& sprite, int step) const;
    std::vector<Job> MissingJobs();
    void BeginMissing(Large large);
    void TakeMade(Time deadline);
    void DropJobs();
    void Draw(Job& job) const;
    void Place(Job& job);
    void ReplacePreview(std::list<std::future<Job>>::iterator pending);
    template <typename Test>
    void Forget(Test&& unused); // and all regions of destroyed sprites

    Painter& m_painter;
    Atlas m_atlas;
    ArtCache m_cache;
    std::unordered_map<const Sprite*, Shown> m_sprites;
    std::list<std::future<Job>> m_making;  // what the next frame waits for
    std::vector<Job> m_made;               // of these, what has no texture yet
    std::exception_ptr m_error;            // of invalid art among them
    std::list<std::future<Job>> m_pending; // the full images of the previews
    bool m_anyMissing = false;
    float m_pixelsPerUnit = 1;
    float m_nextPixelsPerUnit = 1;
    int m_settledFrames = 0;
};

}
