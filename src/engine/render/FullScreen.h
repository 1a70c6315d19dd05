#pragma once

struct SDL_Window;

namespace engine::render {

// Whether the window in use fills the display. Returns `otherwise` if none is in use: the player is in
// another program, or there is no display.
bool IsFullScreen(bool otherwise = false);
void SetFullScreen(bool isFullScreen); // does nothing without a window in use

// While a window fills the display, these tell what it becomes afterwards.
bool IsMaximised(SDL_Window* window);
void Maximise(SDL_Window* window);
void SetFullScreen(SDL_Window* window, bool isFullScreen);

}
