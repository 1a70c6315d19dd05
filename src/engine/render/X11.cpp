#include "engine/render/X11.h"

#include "engine/core/Console.h"

#include <SDL_loadso.h>
#include <SDL_video.h>

#include <string>
#include <string_view>

namespace engine::render::x11 {

namespace {

struct ErrorEvent {
    int type;
    Display display;
    unsigned long resource;
    unsigned long serial;
    unsigned char error;
    unsigned char request;
    unsigned char minorRequest;
};

// SDL has loaded the library already, so this only finds it.
template <typename Function>
Function Find(const char* name)
{
    static void* const library = SDL_LoadObject("libX11.so.6");
    return library ? reinterpret_cast<Function>(SDL_LoadFunction(library, name)) : nullptr;
}

int LogError(Display display, ErrorEvent* event)
{
    char reason[128] = "";
    if (const auto describe = Find<int (*)(Display, int code, char* text, int size)>("XGetErrorText"))
        describe(display, event->error, reason, sizeof reason);
    console::Error("The X server refused request " + std::to_string(event->request) + "." +
                   std::to_string(event->minorRequest) + ": " + reason);
    return 0;
}

}

void SurviveErrors()
{
    const char* const driver = SDL_GetCurrentVideoDriver();
    if (!driver || std::string_view(driver) != "x11")
        return;
    using Handler = int (*)(Display, ErrorEvent*);
    if (const auto setHandler = Find<Handler (*)(Handler)>("XSetErrorHandler"))
        setHandler(LogError);
}

std::optional<Size> SizeOf(Display display, Drawable window)
{
    using GetGeometry = int (*)(Display, Drawable, Drawable * root, int* x, int* y, unsigned* width,
                                unsigned* height, unsigned* border, unsigned* depth);
    static const auto getGeometry = Find<GetGeometry>("XGetGeometry");
    Drawable root = 0;
    int x = 0, y = 0;
    unsigned width = 0, height = 0, border = 0, depth = 0;
    if (!getGeometry || !getGeometry(display, window, &root, &x, &y, &width, &height, &border, &depth))
        return std::nullopt;
    return Size{int(width), int(height)};
}

}
