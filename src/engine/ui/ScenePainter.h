#pragma once

#include "engine/render/DirtyArea.h"
#include "engine/render/RegionStore.h"
#include "engine/scene/Instance.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/ui/ElementList.h"

#include <chrono>
#include <filesystem>

namespace engine::render {
class Window;
}

namespace engine::ui {

// Draws the scenes into a window. It compares each frame with the one that the window shows, and draws only
// the rectangles that differ.
class ScenePainter : public Owner, public SingleInstance<ScenePainter> {
public:
    // Rasterised art is cached in the folder. Without one it is rasterised at each start.
    ScenePainter(render::Window& window, const std::filesystem::path& cache);

    using Time = std::chrono::steady_clock::time_point;

    // Draws and presents the current frame. Returns false, and draws nothing, if nothing visible has changed,
    // or if a new screen cannot be prepared before the deadline. The window then keeps what it shows, and the
    // next calls go on. Without a deadline, a frame lasts about as long as it is shown.
    bool Draw() { return Draw(Deadline()); }
    bool Draw(Time deadline);
    int FramesKept() const { return m_framesKept; } // since the window waits for a new screen
    // Draws the current frame and returns its pixels. Call it at the end of a frame, after the layout.
    render::Pixels Read();

private:
    void ReleaseUnused();
    struct Visible {
        const Graphic* graphic;
        std::array<Vector3, 3> axesAndOrigin;
        Rect bounds;
        float alpha;
        int mask;
        Colour tint;
        uint64_t version;            // of its parts
        std::vector<Rect> particles; // where it is drawn within its bounds; empty if that is everywhere

        bool operator==(const Visible&) const = default;
    };
    struct PixelMask {
        Rect area;
        Rect full; // inside the soft edges
        Vector2 softness;
        float radius;
        int outer;

        bool operator==(const PixelMask&) const = default;
    };

    void RebuildAll();
    render::DirtyArea FindChanges() const;
    void AddSeen(render::DirtyArea& area, const Visible& visible, const std::vector<PixelMask>& masks) const;
    void Paint(const Rect& area);
    Rect WindowArea() const { return {0, 0, m_middle.x * 2, m_middle.y * 2}; }
    Time Deadline() const;
    bool IsLate() const { return m_deadline != Time::max() && std::chrono::steady_clock::now() > m_deadline; }
    bool Prepare(Time deadline = Time::max());
    void DoDeferredWork(Time deadline);
    void PrepareElement(const Element& element);
    std::vector<Rect> BoundsOfParticles(const Graphic& graphic, const Matrix& matrix) const;
    bool UpdateScale(Graphic::Drawn& drawn, float scale);
    void Place(const Visible& visible);
    bool IsSeen(const Rect& bounds, int mask) const;
    bool IsMasked(const Visible& visible) const; // whether a mask cuts it
    Vector2 ToPixels(Vector3 world) const;
    Rect BoundsOf(const Matrix& matrix, const Rect& area) const;

    render::Window& m_window;
    render::RegionStore m_regions;
    text::GlyphAtlas m_glyphs;
    std::vector<Visible> m_visible;
    std::vector<PixelMask> m_masks;
    std::vector<Visible> m_presented; // what the window shows
    std::vector<PixelMask> m_presentedMasks;
    render::Mesh m_placed;
    Vector2 m_middle; // of the window, in real pixels
    float m_pixelsPerUnit = 1;
    uint64_t m_drawnChanges = ~uint64_t(0);
    int m_generation = 0;
    bool m_unsettled = false;
    uint64_t m_lastVersion = 0;
    bool m_isStale = true;   // the whole frame must be drawn again
    bool m_reading = false;  // a screenshot is being taken
    bool m_releases = false; // in the next frame that has time for it
    std::shared_ptr<Time> m_frameStart = std::make_shared<Time>();
    Time m_deadline = Time::max(); // of the running preparation
    bool m_isPrepared = true;      // everything that is visible was prepared before the deadline
    int m_framesKept = 0;
};

}
