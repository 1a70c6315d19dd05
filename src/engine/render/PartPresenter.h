#pragma once

#include "engine/render/Pixels.h"

#include <memory>
#include <span>

struct SDL_Renderer;

namespace engine::render {

// Shows single rectangles of the window's back buffer, and leaves the buffer as it is. Without a graphics
// card, showing a whole frame costs far more than drawing a small change.
class PartPresenter {
public:
    // Returns null unless OpenGL runs in software on X11. Other drivers only show whole frames, and a
    // graphics card does so at no cost.
    static std::unique_ptr<PartPresenter> Make(SDL_Renderer* renderer);

    // The rectangles are real pixels with y down, and may reach out of the window, which has this size.
    void Show(std::span<const PixelRect> parts, int width, int height) const;

private:
    // The types of the functions of GLX, without its headers.
    using Display = void*;
    using Drawable = unsigned long;
    using CopySubBuffer = void (*)(Display, Drawable, int x, int y, int width, int height);

    PartPresenter(Display display, Drawable window, CopySubBuffer copy)
        : m_display(display), m_window(window), m_copy(copy)
    {
    }

    Display m_display;
    Drawable m_window;
    CopySubBuffer m_copy;
};

}
