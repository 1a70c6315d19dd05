#pragma once

#include "engine/render/Pixels.h"
#include "engine/render/X11.h"

#include <functional>
#include <memory>
#include <span>

struct SDL_Renderer;

namespace engine::render {

// Shows single rectangles of the window's back buffer, and leaves the buffer as it is. Without a graphics
// card, showing a whole frame costs far more than drawing a small change.
//
// The buffer gets the window's present size with the first drawing after a whole frame was shown in the usual
// way, and OpenGL counts the rectangles from its lower edge. SDL may know another size at that moment,
// because the window manager is slow or because the window is being dragged. A rectangle can then reach out
// of the buffer, which the X server refuses.
class PartPresenter {
public:
    struct Functions {
        std::function<std::optional<x11::Size>()> windowSize;
        std::function<void(int x, int y, int width, int height)> copy; // y counts from the lower edge
        std::function<void()> showAll;                                 // in the usual way
    };

    // Returns null unless OpenGL runs in software on X11. Other drivers only show whole frames, and a
    // graphics card does so at no cost.
    static std::unique_ptr<PartPresenter> Make(SDL_Renderer* renderer);

    explicit PartPresenter(Functions functions);

    // Call this before the first drawing into a frame of this size, whether it is new or continued. Returns
    // false if the buffer has another one. It then gives up that buffer, which would cut a new frame off.
    bool BeginFrame(int width, int height);
    // Call this after the last drawing. If it returns false, the frame has to be shown in the usual way.
    bool CanShow();
    void OnWholeFrameShown() { m_buffer.reset(); }

    // The rectangles are real pixels with y down, and may reach out of the window.
    void Show(std::span<const PixelRect> parts) const;

private:
    Functions m_functions;
    x11::Size m_frame;
    std::optional<x11::Size> m_buffer; // nullopt until the next drawing
};

}
