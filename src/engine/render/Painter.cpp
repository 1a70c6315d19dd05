#include "engine/render/Painter.h"

#include "engine/core/Error.h"
#include "engine/render/Shapes.h"

#include <SDL_render.h>

#include <algorithm>
#include <array>
#include <climits>
#include <cstddef>
#include <numeric>

namespace engine::render {

static_assert(sizeof(Vertex) == sizeof(SDL_Vertex) && offsetof(Vertex, tint) == offsetof(SDL_Vertex, color) &&
              offsetof(Vertex, texture) == offsetof(SDL_Vertex, tex_coord));

Painter::Painter(SDL_Renderer* renderer) : m_renderer(renderer), m_alive(std::make_shared<bool>(true))
{
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    m_isSoftware = (info.flags & SDL_RENDERER_SOFTWARE) != 0;
    m_largestTexture = info.max_texture_width > 0 ? info.max_texture_width : INT_MAX;
    m_parts = PartPresenter::Make(renderer);
}

Painter::~Painter() = default;

TexturePointer Painter::MakeTexture(const Pixels& pixels)
{
    auto texture = MakeTexture(pixels.width, pixels.height);
    Update(*texture, 0, 0, pixels);
    return texture;
}

TexturePointer Painter::MakeTexture(int width, int height)
{
    return Wrap(SDL_TEXTUREACCESS_STATIC, width, height);
}

TexturePointer Painter::Wrap(int access, int width, int height)
{
    auto* texture = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_RGBA32, access, width, height);
    if (!texture)
        throw Error("Cannot make a texture of " + std::to_string(width) + " x " + std::to_string(height) +
                    ": " + SDL_GetError());
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return std::make_shared<Texture>(m_alive, texture, width, height);
}

void Painter::Update(const Texture& texture, int x, int y, const Pixels& pixels)
{
    if (&texture == m_texture.get())
        Flush();
    SDL_Rect part{x, y, pixels.width, pixels.height};
    SDL_UpdateTexture(texture.Handle(), &part, pixels.bytes.data(), pixels.width * 4);
}

namespace {

// The software renderer multiplies a triangle's area by its texel coordinates in 32 bits, and reads outside
// the texture when that overflows. It copies upright rectangles by another method, so those stay whole.
enum class Upright { KeepWhole, Split };

// Tells whether two triangles are the halves of a rectangle that the software renderer copies. One upright
// triangle alone, as a mask leaves of a rotated image, is drawn like any other.
bool IsUprightRectangle(const Mesh& mesh, std::span<const int, 6> indices)
{
    const auto vertex = [&](int index) -> const Vertex& { return mesh.vertices[size_t(index)]; };
    const auto isInBoth = [&](int index) {
        return std::ranges::count(indices.first<3>(), vertex(index), vertex) == 1 &&
               std::ranges::count(indices.last<3>(), vertex(index), vertex) == 1;
    };
    std::array<Vector2, 6> shared, single;
    size_t sharedCount = 0, singleCount = 0;
    for (const int index : indices) {
        if (vertex(index).tint != vertex(indices[0]).tint)
            return false;
        (isInBoth(index) ? shared[sharedCount++] : single[singleCount++]) = vertex(index).position;
    }
    // The shared corners are the ends of the diagonal. In a mirrored image it rises, and the library draws
    // the triangles.
    const bool rises = (shared[0].x < shared[1].x) != (shared[0].y < shared[1].y);
    const Vector2 third{shared[0].x, shared[1].y}, fourth{shared[1].x, shared[0].y};
    return singleCount == 2 && !rises &&
           std::ranges::is_permutation(std::span(single).first(2), std::array{third, fourth});
}

int AddMidpoint(Mesh& mesh, int first, int second)
{
    const Vertex a = mesh.vertices[size_t(first)], b = mesh.vertices[size_t(second)];
    const Tint tint{std::midpoint(a.tint.r, b.tint.r), std::midpoint(a.tint.g, b.tint.g),
                    std::midpoint(a.tint.b, b.tint.b), std::midpoint(a.tint.a, b.tint.a)};
    mesh.vertices.push_back({(a.position + b.position) * 0.5F, tint, (a.texture + b.texture) * 0.5F});
    return int(mesh.vertices.size()) - 1;
}

// The software renderer can mistake two triangles with a common side for the halves of an upright rectangle,
// and then draws only one of them. It compares indices, so such a triangle gets vertices of its own.
void AppendTriangle(Mesh& mesh, std::array<int, 3> corners)
{
    const std::span<const int> indices = mesh.indices;
    const auto previous = indices.last(std::min<size_t>(indices.size(), 3));
    const auto isShared = [&](int corner) { return std::ranges::count(previous, corner) > 0; };
    if (std::ranges::count_if(corners, isShared) == 2)
        for (int& corner : corners) {
            mesh.vertices.push_back(Vertex(mesh.vertices[size_t(corner)]));
            corner = int(mesh.vertices.size()) - 1;
        }
    mesh.indices.insert(mesh.indices.end(), corners.begin(), corners.end());
}

// Halves the longest side until none is too long. A side is halved for its length alone, so the triangles on
// both sides of it share each midpoint, and leave no gap between them when that is rounded.
void AddTriangle(Mesh& mesh, int a, int b, int c)
{
    constexpr float longestSide = 256; // so that twice the area stays below 1 << 16
    const auto length = [&](int from, int to) {
        return (mesh.vertices[size_t(to)].position - mesh.vertices[size_t(from)].position).Length();
    };
    const float ab = length(a, b), bc = length(b, c), ca = length(c, a);
    if (std::max({ab, bc, ca}) <= longestSide)
        return AppendTriangle(mesh, {a, b, c});
    if (ab < std::max(bc, ca)) // Begin with the longest side.
        return AddTriangle(mesh, b, c, a);
    const int middle = AddMidpoint(mesh, a, b);
    AddTriangle(mesh, a, middle, c);
    AddTriangle(mesh, middle, b, c);
}

void SplitLargeTriangles(Mesh& mesh, Upright upright)
{
    const std::vector<int> indices = std::exchange(mesh.indices, {});
    mesh.indices.reserve(indices.size());
    for (std::span rest(indices); rest.size() >= 3;) {
        if (upright == Upright::KeepWhole && rest.size() >= 6 && IsUprightRectangle(mesh, rest.first<6>())) {
            mesh.indices.insert(mesh.indices.end(), rest.begin(), rest.begin() + 6);
            rest = rest.subspan(6);
        } else {
            AddTriangle(mesh, rest[0], rest[1], rest[2]);
            rest = rest.subspan(3);
        }
    }
}

// Ends an upright rectangle at the clip, along each axis on which less than one texel of it lies inside.
void EndAtClip(Vertex& topLeft, Vertex& bottomRight, const Texture& texture, const PixelRect& clip)
{
    const Vector2 clipBegin{float(clip.x), float(clip.y)};
    const Vector2 clipEnd{float(clip.x + clip.width), float(clip.y + clip.height)};
    const Vector2 size{float(texture.Width()), float(texture.Height())};
    for (const auto axis : {&Vector2::x, &Vector2::y}) {
        float &begin = topLeft.position.*axis, &end = bottomRight.position.*axis;
        float &textureBegin = topLeft.texture.*axis, &textureEnd = bottomRight.texture.*axis;
        const float seenBegin = std::max(begin, clipBegin.*axis), seenEnd = std::min(end, clipEnd.*axis);
        // The library truncates in the same way.
        const float firstTexel = std::trunc(textureBegin * size.*axis);
        const float texels = std::trunc(textureEnd * size.*axis - firstTexel);
        if (texels <= 0 || seenBegin >= seenEnd || (seenEnd - seenBegin) * texels >= end - begin)
            continue;
        const float middle = (std::midpoint(seenBegin, seenEnd) - begin) / (end - begin);
        const float texel = firstTexel + std::floor(middle * texels);
        begin = seenBegin;
        end = seenEnd;
        textureBegin = (texel + 0.5F) / size.*axis;
        textureEnd = (texel + 1.5F) / size.*axis;
    }
}

// The software renderer draws nothing of an enlarged image if less than half a texel lies within the clip.
// Such a rectangle ends at the clip. It gets corners of its own, because the cells of a panel share theirs.
void EndAtClip(Mesh& mesh, const Texture& texture, const PixelRect& clip)
{
    for (std::span<int> rest(mesh.indices); rest.size() >= 6;) {
        const auto corners = rest.first<6>();
        if (!IsUprightRectangle(mesh, corners)) {
            rest = rest.subspan(3);
            continue;
        }
        rest = rest.subspan(6);
        const auto [first, last] = std::ranges::minmax(corners, {}, [&](int index) {
            const Vector2 position = mesh.vertices[size_t(index)].position;
            return position.x + position.y;
        });
        Vertex a = mesh.vertices[size_t(first)], b = mesh.vertices[size_t(last)];
        EndAtClip(a, b, texture, clip);
        if (a == mesh.vertices[size_t(first)] && b == mesh.vertices[size_t(last)])
            continue;
        const int added = int(mesh.vertices.size());
        const Vertex topRight{{b.position.x, a.position.y}, a.tint, {b.texture.x, a.texture.y}};
        const Vertex bottomLeft{{a.position.x, b.position.y}, a.tint, {a.texture.x, b.texture.y}};
        mesh.vertices.insert(mesh.vertices.end(), {a, topRight, b, bottomLeft});
        std::ranges::copy(std::array{added, added + 1, added + 2, added, added + 2, added + 3},
                          corners.begin());
    }
}

// The library rounds position and width separately, which leaves gaps between neighbours.
void RoundPositions(Mesh& mesh)
{
    for (Vertex& vertex : mesh.vertices)
        vertex.position = {std::round(vertex.position.x), std::round(vertex.position.y)};
}

// A NaN position counts as outside.
bool IsWithin(std::span<const Vertex> vertices, float reach)
{
    return std::ranges::all_of(vertices, [reach](const Vertex& vertex) {
        return std::abs(vertex.position.x) <= reach && std::abs(vertex.position.y) <= reach;
    });
}

// The software renderer scales a texture to the whole size of its rectangle before it clips, so a mesh far
// larger than the viewport is cut down first. Returns nullopt if the mesh can be drawn as it is.
std::optional<Mesh> CutToViewport(SDL_Renderer* renderer, std::span<const Vertex> vertices,
                                  std::span<const int> indices)
{
    constexpr float largestExact = 1 << 24;
    SDL_Rect viewport{};
    SDL_RenderGetViewport(renderer, &viewport);
    if (IsWithin(vertices, 2 * float(std::max(viewport.w, viewport.h))))
        return std::nullopt;
    if (!IsWithin(vertices, largestExact))
        return Mesh();
    Mesh mesh{{vertices.begin(), vertices.end()}, {indices.begin(), indices.end()}};
    Clip(mesh, {0, 0, float(viewport.w), float(viewport.h)});
    SplitLargeTriangles(mesh, Upright::Split);
    return mesh;
}

}

void Painter::Draw(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices)
{
    const auto cut = m_isSoftware ? CutToViewport(m_renderer, vertices, indices) : std::nullopt;
    if (cut) {
        if (cut->indices.empty())
            return;
        vertices = cut->vertices;
        indices = cut->indices;
    }
    Append(texture, vertices, indices);
}

std::span<Vertex> Painter::Add(const Texture* texture, const Mesh& mesh)
{
    return Append(texture, mesh.vertices, mesh.indices);
}

std::span<Vertex> Painter::Append(const Texture* texture, std::span<const Vertex> vertices,
                                  std::span<const int> indices)
{
    if (texture != m_texture.get() || m_batch.vertices.size() > largestBatch) {
        Flush();
        m_texture = texture ? texture->shared_from_this() : nullptr;
    }
    const int first = int(m_batch.vertices.size());
    const auto added = m_batch.vertices.insert(m_batch.vertices.end(), vertices.begin(), vertices.end());
    const size_t firstIndex = m_batch.indices.size();
    m_batch.indices.resize(firstIndex + indices.size());
    std::ranges::transform(indices, m_batch.indices.begin() + ptrdiff_t(firstIndex),
                           [first](int index) { return index + first; });
    return {added, m_batch.vertices.end()};
}

void Painter::Flush()
{
    if (m_batch.indices.empty())
        return;
    if (m_isSoftware) {
        RoundPositions(m_batch);
        if (m_clip && m_texture)
            EndAtClip(m_batch, *m_texture, *m_clip);
        SplitLargeTriangles(m_batch, Upright::KeepWhole);
        RoundPositions(m_batch); // the new ones
    }
    auto send = [this] {
        return SDL_RenderGeometry(m_renderer, m_texture ? m_texture->Handle() : nullptr,
                                  reinterpret_cast<const SDL_Vertex*>(m_batch.vertices.data()),
                                  int(m_batch.vertices.size()), m_batch.indices.data(),
                                  int(m_batch.indices.size()));
    };
    // The library rejects the whole batch if one texture coordinate is slightly outside 0..1.
    if (send() != 0) {
        for (Vertex& vertex : m_batch.vertices)
            vertex.texture = {std::clamp(vertex.texture.x, 0.0F, 1.0F),
                              std::clamp(vertex.texture.y, 0.0F, 1.0F)};
        send();
    }
    m_batch.Clear();
    ++m_batches;
}

void Painter::SetClip(const std::optional<PixelRect>& clip)
{
    if (clip == m_clip)
        return;
    Flush();
    m_clip = clip;
    SDL_Rect rect{};
    if (clip)
        rect = {clip->x, clip->y, clip->width, clip->height};
    SDL_RenderSetClipRect(m_renderer, clip ? &rect : nullptr);
}

void Painter::SetTarget(const TexturePointer& target)
{
    SetClip({});
    Flush();
    m_target = target;
    SDL_SetRenderTarget(m_renderer, target ? target->Handle() : nullptr);
}

void Painter::BeginFrame(bool isKept)
{
    m_isFrameKept = false;
    m_isKeeping = FitsWindow() && isKept;
    if (!isKept || KeepsWindow())
        return SetTarget(nullptr);
    MakeFrame();
    m_isKeeping = bool(m_frame);
    SetTarget(m_frame);
}

// Does nothing after a change of the window's size, since more changes may follow.
bool Painter::ReserveFrame()
{
    if (m_frame || KeepsWindow())
        return false;
    MakeFrame();
    return bool(m_frame);
}

void Painter::MakeFrame()
{
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(m_renderer, &width, &height);
    if (m_frame && m_frame->Width() == width && m_frame->Height() == height)
        return;
    m_frame = nullptr;
    if (std::max(width, height) > m_largestTexture)
        return;
    m_frame = Wrap(SDL_TEXTUREACCESS_TARGET, width, height);
    SDL_SetTextureBlendMode(m_frame->Handle(), SDL_BLENDMODE_NONE);
    SDL_SetTextureScaleMode(m_frame->Handle(), SDL_ScaleModeNearest); // The copy is faster without a filter.
}

// Tells whether the window has the size that SDL knows. Only single rectangles need that.
bool Painter::FitsWindow()
{
    if (!m_parts)
        return true;
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(m_renderer, &width, &height);
    return m_parts->BeginFrame(width, height);
}

bool Painter::ContinueFrame()
{
    m_isFrameKept = m_isFrameKept && FitsWindow();
    if (m_isFrameKept && !KeepsWindow())
        SetTarget(m_frame);
    return m_isFrameKept;
}

void Painter::Clear(Tint colour)
{
    SDL_SetRenderDrawColor(m_renderer, colour.r, colour.g, colour.b, colour.a);
    if (m_clip) { // which the library's own function ignores
        Flush();
        SDL_RenderFillRect(m_renderer, nullptr);
        return;
    }
    m_batch.Clear();
    SDL_RenderClear(m_renderer);
    m_isFrameKept = m_isFrameKept && !KeepsWindow();
}

Pixels Painter::Read()
{
    Flush();
    int width = 0;
    int height = 0;
    SDL_GetRendererOutputSize(m_renderer, &width, &height);
    Pixels pixels(width, height);
    if (SDL_RenderReadPixels(m_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.bytes.data(), width * 4) !=
        0)
        throw Error(std::string("Cannot read the frame back: ") + SDL_GetError());
    for (size_t alpha = 3; alpha < pixels.bytes.size(); alpha += 4)
        pixels.bytes[alpha] = 255;
    return pixels;
}

void Painter::Present(std::span<const PixelRect> changes)
{
    Flush();
    if (m_parts && m_isKeeping)
        SDL_RenderFlush(m_renderer);
    if (m_parts && m_isKeeping && m_parts->CanShow()) {
        const PixelRect whole{0, 0, INT_MAX, INT_MAX};
        m_parts->Show(changes.empty() ? std::span(&whole, 1) : changes);
    } else {
        if (m_target) {
            SetTarget(nullptr);
            SDL_RenderCopy(m_renderer, m_frame->Handle(), nullptr, nullptr);
        }
        SDL_RenderPresent(m_renderer);
        if (m_parts) {
            m_parts->OnWholeFrameShown();
            m_isKeeping = false;
        }
    }
    m_isFrameKept = m_isSoftware || m_isKeeping;
    m_batches = 0;
}

}
