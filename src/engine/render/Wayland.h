#pragma once

#include <SDL_events.h>

#include <vector>

// Under Wayland, SDL tells neither when the mouse or a finger was pressed, nor that the compositor has taken
// a gesture over, as it does for its own. Without a desktop's screen saver service, it lets no screen sleep
// that it has once kept awake.
namespace engine::render::wayland {

// Is put into SDL's queue when a button or finger that is down will have no release.
constexpr uint32_t gestureTaken = SDL_USEREVENT;

// Listens to the mouse and the fingers. Does nothing under another window system.
void Listen(SDL_Window* window);

// Returns false if the compositor can't be told so, or under another window system. SDL has to do it then.
bool AllowScreenSleep(bool allowed);

// Returns the times of the presses since the last call, in milliseconds of the compositor's clock.
std::vector<unsigned> TakePressTimes();

}
