#pragma once

namespace engine::render {

// Whether the window in use fills the display. Without a display these do nothing.
bool IsFullScreen();
void SetFullScreen(bool isFullScreen);

}
