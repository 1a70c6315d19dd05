#include "engine/render/FullScreen.h"

#include <SDL_keyboard.h>
#include <SDL_mouse.h>
#include <SDL_video.h>

namespace engine::render {

namespace {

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
        SDL_SetWindowFullscreen(window, isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

}
