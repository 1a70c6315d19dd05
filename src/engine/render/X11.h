#pragma once

#include <optional>

struct SDL_SysWMmsg;
struct SDL_Window;

// The few functions of X11's own library that SDL doesn't offer. The library is looked up at run time, and
// its headers are not needed here.
namespace engine::render::x11 {

using Display = void*;
using Drawable = unsigned long;

// Makes the process log the errors that the X server reports. Without this, the first one ends it. Does
// nothing under another window system.
void SurviveErrors();

// Asks the window manager to show the window and its desktop, and to give it the focus. Returns false under
// another window system.
bool Activate(SDL_Window* window);

// Returns the time in milliseconds, of the server's clock, at which the mouse made the event that an
// SDL_SysWMmsg holds, or nullopt for others.
std::optional<unsigned> TimeOf(const SDL_SysWMmsg& message);

struct Size {
    int width = 0;
    int height = 0;
    bool operator==(const Size&) const = default;
};
// Returns the window's present size, of which SDL may not have heard yet.
std::optional<Size> SizeOf(Display display, Drawable window);
std::optional<Size> SizeOnScreen(SDL_Window* window); // or nullopt under another window system

}
