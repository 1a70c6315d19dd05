// Intercepts the painter's calls to the library. A benchmark includes this header once.
#pragma once

#include <SDL.h>

#include <cstring>
#include <ctime>
#include <dlfcn.h>
#include <vector>

namespace drawCalls {

struct Call {
    SDL_Texture* texture;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;

    bool operator==(const Call& other) const
    {
        return texture == other.texture && indices == other.indices &&
               vertices.size() == other.vertices.size() &&
               std::memcmp(vertices.data(), other.vertices.data(), vertices.size() * sizeof(SDL_Vertex)) == 0;
    }
};

// While this is false, no pixel is filled. That is the work of a graphics card, and on a machine without one
// it would hide everything else. Textures are still created and uploaded.
inline bool reachLibrary = true;
inline std::vector<Call>* recorded = nullptr;
inline SDL_Renderer* renderer = nullptr; // of the last call
// The CPU time that the driver has taken to create textures. Without a graphics card it clears fresh memory.
inline double secondsForTextures = 0;

inline double CpuSeconds(clockid_t clock = CLOCK_THREAD_CPUTIME_ID)
{
    timespec now{};
    clock_gettime(clock, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// Waits until the driver has drawn everything, as a real window does. Without a display nothing waits, and a
// software driver queues frames until they take gigabytes.
inline void FinishFrame()
{
    const SDL_Rect corner{0, 0, 1, 1};
    uint32_t pixel = 0;
    if (reachLibrary)
        SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
}

template <typename Function>
Function* Original(const char* name)
{
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

}

extern "C" SDL_Texture* SDL_CreateTexture(SDL_Renderer* renderer, uint32_t format, int access, int width,
                                          int height)
{
    static const auto original = drawCalls::Original<decltype(SDL_CreateTexture)>("SDL_CreateTexture");
    const double start = drawCalls::CpuSeconds();
    SDL_Texture* texture = original(renderer, format, access, width, height);
    drawCalls::secondsForTextures += drawCalls::CpuSeconds() - start;
    return texture;
}

extern "C" int SDL_RenderGeometry(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Vertex* vertices,
                                  int vertexCount, const int* indices, int indexCount)
{
    static const auto original = drawCalls::Original<decltype(SDL_RenderGeometry)>("SDL_RenderGeometry");
    drawCalls::renderer = renderer;
    if (drawCalls::recorded)
        drawCalls::recorded->push_back(
            {texture, {vertices, vertices + vertexCount}, {indices, indices + indexCount}});
    return drawCalls::reachLibrary ? original(renderer, texture, vertices, vertexCount, indices, indexCount)
                                   : 0;
}

extern "C" int SDL_RenderClear(SDL_Renderer* renderer)
{
    static const auto original = drawCalls::Original<decltype(SDL_RenderClear)>("SDL_RenderClear");
    return drawCalls::reachLibrary ? original(renderer) : 0;
}

extern "C" int SDL_RenderFillRect(SDL_Renderer* renderer, const SDL_Rect* area)
{
    static const auto original = drawCalls::Original<decltype(SDL_RenderFillRect)>("SDL_RenderFillRect");
    return drawCalls::reachLibrary ? original(renderer, area) : 0;
}

extern "C" int SDL_RenderCopy(SDL_Renderer* renderer, SDL_Texture* texture, const SDL_Rect* from,
                              const SDL_Rect* to)
{
    static const auto original = drawCalls::Original<decltype(SDL_RenderCopy)>("SDL_RenderCopy");
    return drawCalls::reachLibrary ? original(renderer, texture, from, to) : 0;
}

extern "C" void SDL_RenderPresent(SDL_Renderer* renderer)
{
    static const auto original = drawCalls::Original<decltype(SDL_RenderPresent)>("SDL_RenderPresent");
    if (drawCalls::reachLibrary)
        original(renderer);
}
