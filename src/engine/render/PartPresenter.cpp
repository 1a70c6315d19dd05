/*
 * Shows changed rectangles of the back buffer through GLX, for OpenGL that runs in software on
 * X11. Make checks the driver and binds the GLX functions to what is current at that moment. A
 * frame then runs through BeginFrame, the drawing, CanShow and, if that returned true, Show.
 * m_frame carries the size between these calls, and m_buffer the size that the back buffer is
 * known to have.
 */
#include "engine/render/PartPresenter.h"

#include <SDL_render.h>
#include <SDL_video.h>

#include <algorithm>
#include <string_view>

namespace engine::render {

namespace {

template <typename Function>
Function Find(const char* name)
{
    return reinterpret_cast<Function>(SDL_GL_GetProcAddress(name));
}

}

std::unique_ptr<PartPresenter> PartPresenter::Make(SDL_Renderer* renderer)
{
    using x11::Display;
    using x11::Drawable;
    SDL_RendererInfo info{};
    const char* const driver = SDL_GetCurrentVideoDriver();
    if (!driver || std::string_view(driver) != "x11" || SDL_GetRendererInfo(renderer, &info) != 0 ||
        !std::string_view(info.name).starts_with("opengl"))
        return nullptr;

    // There is no current display if the library has chosen EGL.
    const auto currentDisplay = Find<Display (*)()>("glXGetCurrentDisplay");
    const auto currentDrawable = Find<Drawable (*)()>("glXGetCurrentDrawable");
    const auto extensions = Find<const char* (*)(Display, int screen)>("glXQueryExtensionsString");
    const Display display = currentDisplay ? currentDisplay() : nullptr;
    const char* const list = display && currentDrawable && extensions ? extensions(display, 0) : nullptr;
    if (!list || std::string_view(list).find("GLX_MESA_copy_sub_buffer") == std::string_view::npos)
        return nullptr;

    constexpr int isAcceleratedAttribute = 0x8186; // GLX_RENDERER_ACCELERATED_MESA
    const auto query = Find<int (*)(int attribute, unsigned* value)>("glXQueryCurrentRendererIntegerMESA");
    const auto copy =
        Find<void (*)(Display, Drawable, int x, int y, int width, int height)>("glXCopySubBufferMESA");
    unsigned isAccelerated = 1;
    // A failed query counts like a graphics card: both return null, so the caller shows whole
    // frames.
    if (!query || !copy || !query(isAcceleratedAttribute, &isAccelerated) || isAccelerated)
        return nullptr;
    // The display, drawable and renderer are bound once, so the renderer's context must be current
    // during this call and the renderer must outlive the presenter.
    return std::make_unique<PartPresenter>(Functions{std::bind_front(x11::SizeOf, display, currentDrawable()),
                                                     std::bind_front(copy, display, currentDrawable()),
                                                     std::bind_front(SDL_RenderPresent, renderer)});
}

PartPresenter::PartPresenter(Functions functions) : m_functions(std::move(functions)) {}

bool PartPresenter::BeginFrame(int width, int height)
{
    m_frame = {width, height};
    if (m_buffer && m_buffer != m_frame) {
        m_functions.showAll(); // what the window shows anyway
        OnWholeFrameShown();
        return false;
    }
    // An unknown window size is nullopt, which equals no frame, so it gives false too.
    return m_functions.windowSize() == m_frame;
}

bool PartPresenter::CanShow()
{
    if (m_functions.windowSize() != m_frame)
        return false;
    m_buffer = m_frame;
    return true;
}

void PartPresenter::Show(std::span<const PixelRect> parts) const
{
    for (const PixelRect& part : parts) {
        const int left = std::max(part.x, 0), right = std::min(part.x + part.width, m_frame.width);
        const int top = std::max(part.y, 0), bottom = std::min(part.y + part.height, m_frame.height);
        // Parts that clipping leaves empty are skipped. In a frame 100 high, a part from top 10 to
        // bottom 30 is copied from y = 100 - 30 = 70 with a height of 20.
        if (left < right && top < bottom)
            m_functions.copy(left, m_frame.height - bottom, right - left, bottom - top);
    }
}

}
