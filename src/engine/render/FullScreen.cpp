/*
 * Switches SDL windows in and out of full screen, and carries the maximised state across the
 * switch as window data.
 */
#include "engine/render/FullScreen.h"

#include <SDL_keyboard.h>
#include <SDL_mouse.h>
#include <SDL_video.h>

namespace engine::render {

namespace {

constexpr const char* isMaximisedLater = "isMaximisedLater"; // a mark on the window

SDL_Window* WindowInUse()
{
    SDL_Window* window = SDL_GetKeyboardFocus();
    return window ? window : SDL_GetMouseFocus();
}

}

bool IsFullScreen(bool otherwise)
{
    SDL_Window* window = WindowInUse();
    return window ? (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN) != 0 : otherwise;
}

void SetFullScreen(bool isFullScreen)
{
    if (SDL_Window* window = WindowInUse())
        SetFullScreen(window, isFullScreen);
}

bool IsMaximised(SDL_Window* window)
{
    const Uint32 flags = SDL_GetWindowFlags(window);
    return (flags & SDL_WINDOW_FULLSCREEN) ? SDL_GetWindowData(window, isMaximisedLater) != nullptr
                                           : (flags & SDL_WINDOW_MAXIMIZED) != 0;
}

void Maximise(SDL_Window* window)
{
    // Only null or not matters to IsMaximised, so the window's own pointer serves as the mark.
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN)
        SDL_SetWindowData(window, isMaximisedLater, window);
    else
        SDL_MaximizeWindow(window);
}

void SetFullScreen(SDL_Window* window, bool isFullScreen)
{
    // Read before the switch, because the full-screen flag decides whether the mark or SDL's flag
    // counts.
    const bool isMaximised = IsMaximised(window);
    SDL_SetWindowFullscreen(window, isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    // Leaving full screen must not keep an old mark. On entering, Maximise sets it again if
    // needed.
    SDL_SetWindowData(window, isMaximisedLater, nullptr);
    if (isMaximised)
        Maximise(window);
}

}
