/*
 * Turns the listed elements of the scene into textured meshes and paints them in real pixels. Draw
 * first lets Prepare fill m_visible, repeating passes while art is missing, then lets FindChanges
 * compare that list with m_presented, and finally paints either the changed rectangles or the
 * whole window. What a graphic has drawn stays in its m_drawn, so an unchanged one costs only its
 * bounds and its placing. m_generation and m_isStale are the shared switches: raising the first
 * makes graphics sketch themselves again, and setting the second repaints everything.
 */
#include "engine/ui/ScenePainter.h"

#include "engine/core/Background.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/render/Shapes.h"
#include "engine/render/Window.h"
#include "engine/scene/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/Emitter.h"
#include "engine/ui/ReleaseUnused.h"
#include "engine/ui/Sketch.h"

namespace engine::ui {

namespace {

constexpr render::Tint background{18, 13, 9, 255};
// Sprites are rasterised for an object's resting scale, not for each step of a scale animation.
constexpr int framesToSettle = 15;
constexpr float smallestScale = 0.02F;
constexpr float largestStretch = 1.6F;
// Larger meshes are texts: their triangles are small enough for perspective as they are.
constexpr size_t fewIndices = 60;
// A new screen is prepared in the rest of a frame, and then of the next ones. Each of them has this much more
// time, so that an animation on a slow machine is seen too.
constexpr std::chrono::milliseconds mostOfAFrame{12};
constexpr std::chrono::milliseconds leastPreparation{4};
// If more of the frame has changed, keeping the rest costs more than drawing it.
constexpr float largestPart = 0.5F;

bool IsTilted(const Matrix& matrix)
{
    return std::abs(matrix.x.z) > 1e-5F || std::abs(matrix.y.z) > 1e-5F;
}

// In perspective, a texture looks undistorted only on small triangles.
int TimesToRefine(const Rect& area)
{
    constexpr float smallTriangle = 130;
    int times = 1;
    // A size of 600 is halved to 300 and then to 150, which gives 3. The result lies between 1 and
    // 4.
    for (float size = std::max(area.width, area.height); size > smallTriangle * 2 && times < 4; size /= 2)
        ++times;
    return times;
}

// The factor by which perspective scales things at a depth: 1 at z = 0 and a half at z =
// eyeDistance. The lower limit keeps points at or behind the eye from dividing by zero or turning
// over.
float Nearness(float z)
{
    return Screen::eyeDistance / std::max(Screen::eyeDistance + z, 1.F);
}

// The longer axis counts, so a graphic squeezed in one direction stays sharp in the other. The
// lengths include z, so a tilt alone does not change the scale.
float ScaleOf(const Matrix& matrix)
{
    return std::max(matrix.x.Length(), matrix.y.Length()) * Nearness(matrix.place.z);
}

bool Overlap(const Rect& a, const Rect& b)
{
    return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
}

Rect Common(const Rect& a, const Rect& b)
{
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(std::min(a.Right(), b.Right()) - x, 0.F),
            std::max(std::min(a.Top(), b.Top()) - y, 0.F)};
}

// Multiplies the tints that the vertices already have. Half a unit is added before the cut to a
// whole number, so 255 at 0.5 becomes 128. The opacity comes from alpha, not from tint.
void Blend(std::span<render::Vertex> vertices, const Colour& tint, float alpha)
{
    const auto scaled = [](uint8_t channel, float by) {
        return uint8_t(float(channel) * std::clamp(by, 0.F, 1.F) + 0.5F);
    };
    for (render::Vertex& vertex : vertices)
        vertex.tint = {scaled(vertex.tint.r, tint.r), scaled(vertex.tint.g, tint.g),
                       scaled(vertex.tint.b, tint.b), scaled(vertex.tint.a, alpha)};
}

Rect Around(const Rect& area, const std::vector<Part>& parts)
{
    Vector2 low{area.x, area.y}, high{area.Right(), area.Top()};
    for (const Part& part : parts) {
        for (const render::Vertex& vertex : part.mesh.vertices) {
            low = {std::min(low.x, vertex.position.x), std::min(low.y, vertex.position.y)};
            high = {std::max(high.x, vertex.position.x), std::max(high.y, vertex.position.y)};
        }
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool Contains(const Rect& outer, const Rect& inner)
{
    return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() &&
           inner.Top() <= outer.Top();
}

}

ScenePainter::ScenePainter(render::Window& window, const std::filesystem::path& cache)
    : m_window(window), m_regions(window.GetPainter(), cache), m_glyphs(window.GetPainter())
{
    ClaimInstance();
    OnReleased().Add(this, [this] { m_releases = true; });
    // The system holds its own share of the time, so it can run even after this painter is gone.
    const auto startFrame = [start = m_frameStart] { *start = std::chrono::steady_clock::now(); };
    World::Current().AddSystem(Phase::Input, startFrame);
}

bool ScenePainter::Draw(Time deadline)
{
    if (m_regions.Follow(m_window.PixelsPerUnit()))
        RebuildAll();
    m_isStale = m_window.HasLostFrame() || m_isStale;
    // The exchange below stands first in its condition because it must run in each call. If the
    // preparation is not finished, m_isPrepared makes the next call go on.
    const uint64_t changes = World::Current().Changes();
    const bool hasChanged =
        std::exchange(m_drawnChanges, changes) != changes || m_isStale || m_unsettled || !m_isPrepared;
    const bool hasMadeArt = hasChanged && Prepare(deadline);
    // Deferred work waits until a frame needs no new art. It may mark the frame as stale or leave
    // it unprepared, so both flags are read again after it.
    if (m_isPrepared && !hasMadeArt)
        DoDeferredWork(deadline);
    m_framesKept = m_isPrepared ? 0 : m_framesKept + 1;
    if (!m_isPrepared)
        return false;
    // Cleared only once the frame is prepared, so that a full redraw is not forgotten while the
    // window waits.
    const bool isStale = std::exchange(m_isStale, false);
    if (!isStale && !hasChanged)
        return false;
    render::Painter& painter = m_window.GetPainter();
    const render::DirtyArea changed = isStale ? render::DirtyArea() : FindChanges();
    // What has changed may be transparent, masked or outside the screen.
    if (!isStale && changed.IsEmpty())
        return false;
    const bool isSmall =
        !isStale && float(changed.Size()) < largestPart * WindowArea().width * WindowArea().height;
    if (isSmall && painter.ContinueFrame()) {
        for (const render::PixelRect& part : changed.Rectangles()) {
            painter.SetClip(part);
            Paint({float(part.x), float(part.y), float(part.width), float(part.height)});
        }
        painter.SetClip({});
        painter.Present(changed.Rectangles());
    } else {
        painter.BeginFrame(isSmall);
        Paint(WindowArea());
        painter.Present();
    }
    m_presented = m_visible;
    m_presentedMasks = m_masks;
    // FindChanges uses these positions to find a graphic in m_presented without a search.
    for (size_t i = 0; i < m_presented.size(); ++i)
        m_presented[i].graphic->m_drawn.position = i;
    return true;
}

render::Pixels ScenePainter::Read()
{
    if (m_regions.Follow(m_window.PixelsPerUnit()) || m_regions.ReplaceAllPreviews())
        RebuildAll();
    m_reading = true;
    Prepare();
    m_reading = false;
    Paint(WindowArea());
    return m_window.GetPainter().Read();
}

void ScenePainter::RebuildAll()
{
    // The stored generations no longer match, so PrepareElement sketches each graphic again when
    // it is seen.
    ++m_generation;
    m_isStale = true;
}

void ScenePainter::ReleaseUnused()
{
    // Visible graphics must look up their texture regions before the release, to keep them, and again after
    // it, because some regions move.
    m_glyphs.Trim();
    RebuildAll();
    Prepare();
    m_regions.ReleaseUnused();
    RebuildAll();
}

// Does one piece of the work that can wait for a frame without new art.
void ScenePainter::DoDeferredWork(Time deadline)
{
    if (m_regions.ReplaceReadyPreview()) {
        RebuildAll();
        Prepare(deadline);
    } else if (std::exchange(m_releases, false)) {
        ReleaseUnused();
        Prepare(deadline);
    } else if (!m_window.GetPainter().ReserveFrame() && !m_regions.Reserve()) {
        m_glyphs.Reserve();
    }
}

// Returns where the new frame differs from the one that the window shows.
render::DirtyArea ScenePainter::FindChanges() const
{
    render::DirtyArea changes;
    const bool areMasksEqual = m_masks == m_presentedMasks;
    size_t next = 0; // the first presented element that has not been compared yet
    const auto isGone = [&](size_t end) {
        for (; next < end; ++next)
            AddSeen(changes, m_presented[next], m_presentedMasks);
    };
    // With A, B, C presented and A, C, B now visible, A matches, C passes over B and reports it as
    // gone, and B then lies before next and is reported as new. C itself adds nothing.
    for (const Visible& visible : m_visible) {
        // The position may be left from an earlier frame, so it counts only if m_presented has
        // this graphic there.
        const size_t position = visible.graphic->m_drawn.position;
        // An element that has moved below others in the drawing order counts as gone and as new.
        if (position >= next && position < m_presented.size() &&
            m_presented[position].graphic == visible.graphic) {
            isGone(position);
            // A mask is only an index. If the masks differ, the same index may mean another area,
            // so an element under a mask then counts as changed.
            if (visible == m_presented[position] && (areMasksEqual || visible.mask < 0)) {
                ++next;
                continue;
            }
            isGone(position + 1);
        }
        AddSeen(changes, visible, m_masks);
    }
    isGone(m_presented.size());
    return changes;
}

void ScenePainter::AddSeen(render::DirtyArea& area, const Visible& visible,
                           const std::vector<PixelMask>& masks) const
{
    Rect window = WindowArea();
    for (int mask = visible.mask; mask >= 0; mask = masks[size_t(mask)].outer)
        window = Common(window, masks[size_t(mask)].area);
    const std::span whole(&visible.bounds, 1);
    for (const Rect& each : visible.particles.empty() ? whole : std::span(visible.particles)) {
        const Rect seen = Common(each, window);
        if (seen.width > 0 && seen.height > 0)
            area.Add(seen);
    }
}

void ScenePainter::Paint(const Rect& area)
{
    m_window.GetPainter().Clear(background);
    for (const Visible& visible : m_visible)
        if (Overlap(visible.bounds, area))
            Place(visible);
}

// Tests and scripts have to be repeatable, so they wait for everything.
ScenePainter::Time ScenePainter::Deadline() const
{
    if (!IsBackgroundStarted())
        return Time::max();
    // If Draw is called 10 ms into the frame, the limit is 14 ms after its start. After three kept
    // frames it is 26 ms, so a long preparation gets more and more time.
    return std::max(*m_frameStart + mostOfAFrame,
                    std::chrono::steady_clock::now() + leastPreparation * (1 + m_framesKept));
}

// Lists what is visible and brings its meshes up to date. Returns whether it had to make art for that.
bool ScenePainter::Prepare(Time deadline)
{
    m_deadline = deadline;
    m_pixelsPerUnit = m_window.PixelsPerUnit();
    m_middle = Vector2{float(m_window.Width()), float(m_window.Height())} * 0.5F;
    m_masks.clear();
    const ElementList& elements = ElementList::Current();
    for (const MaskedArea& mask : elements.Masks()) {
        // Masks are in units from the lower edge, while pixels count down from the upper one. With
        // 2 pixels per unit and a height of 1000, a mask from 100 to 150 units starts at pixel
        // 700. In pixels, Top() is therefore the lower edge.
        const Rect area{mask.rect.x * m_pixelsPerUnit, m_middle.y * 2 - mask.rect.Top() * m_pixelsPerUnit,
                        mask.rect.width * m_pixelsPerUnit, mask.rect.height * m_pixelsPerUnit};
        const Vector2 soft = mask.softness * m_pixelsPerUnit;
        const float radius = mask.radius * m_pixelsPerUnit;
        // The arc of a corner with radius 30 passes 8.8 pixels from both edges at its middle, so a
        // rim of a third, here 10, keeps the full area clear of it.
        const Vector2 rim{std::max(soft.x, radius / 3), std::max(soft.y, radius / 3)}; // clears the corners
        // In a mask narrower than its two rims this width is negative. Contains then finds nothing
        // inside, so the mask is applied to whatever lies under it.
        const Rect full{area.x + rim.x, area.y + rim.y, area.width - 2 * rim.x, area.height - 2 * rim.y};
        m_masks.push_back({area, full, soft, radius, mask.outer});
    }

    using Large = render::RegionStore::Large;
    const Large large = m_reading ? Large::AtOnce : Large::PreviewFirst;
    int passes = 0;
    // One pass finds out which regions are missing, and the next sketches again with them. The
    // first runs even when it is late, so that m_visible is listed anew.
    for (bool missing = true; missing && (passes == 0 || !IsLate()); ++passes) {
        m_visible.clear();
        m_unsettled = false;
        m_isPrepared = true;
        elements.ForEach([this](const Element& element) { PrepareElement(element); });
        Guarded(nullptr, "drawing of art", [&] { missing = m_regions.DrawMissing(large, deadline); });
        m_isPrepared = m_isPrepared && !missing;
    }
    return passes > 1;
}

// The world's origin is the middle of the window, and its y points up. With the middle at (500,
// 250) and 2 pixels per unit, the point (10, 20, 0) lands at (520, 210).
Vector2 ScenePainter::ToPixels(Vector3 world) const
{
    const float factor = Nearness(world.z) * m_pixelsPerUnit;
    return {m_middle.x + world.x * factor, m_middle.y - world.y * factor};
}

// The bounds of an area of the object in real pixels.
Rect ScenePainter::BoundsOf(const Matrix& matrix, const Rect& area) const
{
    Vector2 low = ToPixels(matrix * Vector3(area.x, area.y));
    Vector2 high = low;
    for (Vector3 corner :
         {Vector3(area.Right(), area.y), Vector3(area.x, area.Top()), Vector3(area.Right(), area.Top())}) {
        const Vector2 point = ToPixels(matrix * corner);
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool ScenePainter::IsSeen(const Rect& bounds, int mask) const
{
    for (; mask >= 0; mask = m_masks[size_t(mask)].outer)
        if (!Overlap(bounds, m_masks[size_t(mask)].area))
            return false;
    return Overlap(bounds, WindowArea());
}

void ScenePainter::PrepareElement(const Element& element)
{
    const Graphic& graphic = *element.graphic;
    const float alpha =
        std::round(element.alpha * graphic.Alpha() * 255) / 255; // Finer steps cannot be seen.
    if (!(alpha > 0))
        return;
    const SceneObject& object = *graphic.Object();
    const Matrix& matrix = object.WorldMatrix();
    Graphic::Drawn& drawn = graphic.m_drawn;
    const bool changed =
        drawn.generation != m_generation || drawn.area != object.Rectangle() || drawn.grey != element.grey;
    // Only graphics that must be sketched again are put off. The flag then makes Draw keep the old
    // picture, as a frame without them would have gaps.
    if (changed && IsLate()) {
        m_isPrepared = false;
        return;
    }
    if (changed)
        Guarded(&typeid(graphic), "Extent", [&] { drawn.extent = graphic.Extent(); });
    Rect bounds = BoundsOf(matrix, drawn.extent);
    // A changed graphic out of view keeps its old generation, and so is sketched once it comes
    // into view.
    if (!IsSeen(bounds, element.mask))
        return;

    // UpdateScale comes first because it must run even if the graphic has changed: it sets the
    // scale for the sketch and counts the frames for settling.
    if (UpdateScale(drawn, ScaleOf(matrix)) || changed) {
        Sketch sketch(m_regions, m_glyphs, drawn.scale, m_pixelsPerUnit, element.grey);
        Guarded(&typeid(graphic), "Draw", [&] { graphic.Draw(sketch); });
        std::vector<Part> parts = sketch.TakeParts();
        // Equal parts keep their version, so a graphic that was sketched again without a
        // difference does not count as changed in FindChanges.
        if (parts != drawn.parts || drawn.version == 0)
            drawn.version = ++m_lastVersion;
        drawn.parts = std::move(parts);
        // A shadow or an outline may reach further than the graphic says.
        drawn.extent = Around(drawn.extent, drawn.parts);
        bounds = BoundsOf(matrix, drawn.extent);
        drawn.area = object.Rectangle();
        // m_generation starts at 0 and only rises, so -1 has an incomplete sketch made again in
        // the next pass.
        drawn.generation = sketch.IsComplete() ? m_generation : -1;
        drawn.refined = false;
        drawn.grey = element.grey;
    }
    m_visible.push_back({&graphic,
                         {matrix.x, matrix.y, matrix.place},
                         bounds,
                         alpha,
                         element.mask,
                         element.tint,
                         drawn.version,
                         BoundsOfParticles(graphic, matrix)});
}

// Particles are small and far from one another.
std::vector<Rect> ScenePainter::BoundsOfParticles(const Graphic& graphic, const Matrix& matrix) const
{
    std::vector<Rect> bounds;
    if (const auto* emitter = dynamic_cast<const Emitter*>(&graphic))
        for (const Emitter::Particle& particle : emitter->Particles())
            bounds.push_back(BoundsOf(matrix, particle.Extent()));
    return bounds;
}

// Chooses the scale at which a graphic is rasterised, and returns whether that has changed.
bool ScenePainter::UpdateScale(Graphic::Drawn& drawn, float scale)
{
    const float before = drawn.scale;
    if (before == 0) {
        // Most things that appear small grow to their full size. The others are rasterised again once they
        // have settled, for which a screenshot does not wait.
        drawn.scale = m_reading && scale >= smallestScale ? scale : std::max(scale, 1.F);
    } else if (scale < smallestScale || !text::Outgrown(before, scale)) {
        drawn.framesOff = 0;
    } else if (scale > before && (before < 1 || scale > before * largestStretch || m_reading)) {
        // Art made at a scale of 1 is replaced at once beyond 1.6. Below that it is stretched
        // until the scale has been off 16 times in a row.
        drawn.scale = std::max(scale, 1.F); // Waiting would show a blurred image.
    } else if (++drawn.framesOff > framesToSettle) {
        drawn.scale = scale;
    }
    if (drawn.scale != before)
        drawn.framesOff = 0;
    // Keeps Draw preparing although the world does not change, or the frames for settling would
    // not be counted.
    m_unsettled = m_unsettled || (scale >= smallestScale && text::Outgrown(drawn.scale, scale));
    return drawn.scale != before;
}

void ScenePainter::Place(const Visible& visible)
{
    const Matrix& matrix = visible.graphic->Object()->WorldMatrix();
    Graphic::Drawn& drawn = visible.graphic->m_drawn;
    const bool isTilted = IsTilted(matrix);
    if (isTilted && !std::exchange(drawn.refined, true))
        for (Part& part : drawn.parts)
            if (part.mesh.indices.size() <= fewIndices)
                render::Refine(part.mesh, TimesToRefine(drawn.area));

    // Without a tilt, one depth holds for the whole object, so its axes are projected once and
    // serve for all vertices.
    const float factor = Nearness(matrix.place.z) * m_pixelsPerUnit;
    const Vector2 x{matrix.x.x * factor, -matrix.x.y * factor};
    const Vector2 y{matrix.y.x * factor, -matrix.y.y * factor};
    const Vector2 origin = ToPixels(matrix.place);
    const auto place = [&](std::span<render::Vertex> vertices) {
        if (isTilted) {
            for (render::Vertex& vertex : vertices)
                vertex.position = ToPixels(matrix * Vector3(vertex.position));
        } else {
            for (render::Vertex& vertex : vertices)
                vertex.position = origin + x * vertex.position.x + y * vertex.position.y;
        }
        if (visible.alpha < 1 || visible.tint != Colour())
            Blend(vertices, visible.tint, visible.alpha);
    };
    render::Painter& painter = m_window.GetPainter();
    const bool isMasked = IsMasked(visible);
    for (const Part& part : drawn.parts) {
        // The short path changes the vertices that the painter returns. The other works on a copy,
        // because clipping alters the mesh, and drawn.parts must keep the object's own coordinates
        // for later frames.
        if (!isMasked && !painter.IsSoftware()) {
            place(painter.Add(part.texture.get(), part.mesh));
            continue;
        }
        m_placed = part.mesh;
        place(m_placed.vertices);
        for (int mask = isMasked ? visible.mask : -1; mask >= 0; mask = m_masks[size_t(mask)].outer) {
            const PixelMask& cut = m_masks[size_t(mask)];
            if (Contains(cut.full, visible.bounds))
                continue;
            render::Clip(m_placed, cut.area, cut.softness);
            if (cut.radius > 0)
                render::RoundCorners(m_placed, cut.area, cut.radius);
        }
        painter.Draw(part.texture.get(), m_placed);
    }
}

bool ScenePainter::IsMasked(const Visible& visible) const
{
    int mask = visible.mask;
    // Passes over masks that would cut nothing. One further out may still cut the element, so the
    // search goes on until the chain ends at a negative index.
    while (mask >= 0 && Contains(m_masks[size_t(mask)].full, visible.bounds))
        mask = m_masks[size_t(mask)].outer;
    return mask >= 0;
}

}
